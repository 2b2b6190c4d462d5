/*
 * Serves a plaza's building services as a tree that is read by paths of names, along with its
 * systems, their alarms and the weather. nodeAt walks a path: first the plaza-wide ends, then a
 * machine's id, then a reader chosen by the last name and given the system found on the way. Live
 * and ended alarms share one function for filtering, sorting and paging. Requests that name a
 * project resolve it for the user before any data is read. The last lines grant the right and
 * register the module that requires it.
 */
import type {
  AlarmQuery, Device, NumberedSystem, OverviewEntry, OverviewModule, Path, StateCounts, Subsystem, UnitAlarms,
} from '../../src/api/service/mechatronics.ts'
import { floorsOf } from '../archive.ts'
import { buildings } from '../buildings.ts'
import { chance, seedOf } from '../chance.ts'
import { degreesNow } from '../energy.ts'
import { alarmById, alarmRecordOf, endedAlarms, liveAlarms, liveCountOf, sceneOf } from '../machine-alarms.ts'
import { type BusinessUnit, systemKinds } from '../machine-kinds.ts'
import {
  floorId, type Machine, machineById, machines, machinesIn, pointsOf, pointsOfType, recordOf, statisticsOf, type System,
  systemNamed, systemsOf, typesOf, valueNamed, valuesOfSystem,
} from '../machines.ts'
import { defineModules } from '../modules.ts'
import { plazaOfProject, plazaProjectsOf, plazas, projectOf, type Unit } from '../organisation.ts'
import type { Account } from '../people.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service, whole } from '../service.ts'
import { pageOf } from '../store.ts'
import { timeText } from '../time.ts'
import { projectInfoOf } from './machine-overview.ts'

const gateway = '/iot-mechatronicssd/new/gateway'
type OfProject = { projectId: string }

// ---- the model of a plaza's building services ------------------------------------------------------------------

const rowOf = (machine: Machine): Device => {
  const count = liveCountOf(machine)
  // The same count goes out under two names.
  return { id: machine.id, localName: machine.localName, 报警数量: count, alarm: count }
}
/**
 * Floor ids are made by the same floorId that is applied to machines, because a list is later
 * narrowed by comparing the two. Both have to change together.
 */
const buildingsAt = (plaza: Unit) => buildings.filter(({ plazaId }) => plazaId === plaza.id).map(building => ({
  localName: building.buildingName,
  楼层: floorsOf(building.buildingId).map(floor => ({ id: floorId({ ...building, floor }), localName: floor })),
}))
/**
 * Alarms are matched to the system by identity, so sceneOf has to return the very object that the
 * system lists hold and not a copy.
 */
const valuesOf = (system: System) => valuesOfSystem(
  system, liveAlarms(system.plazaId).filter(alarm => sceneOf(alarm) === system).length,
)

function parkingOf(system: System) {
  // Takes the first two values by position, as total and free spaces, so the order of the points
  // in the system's kind matters.
  const [all, free] = system.kind.points.map((_, at) => Number(Object.values(valuesOf(system))[at]))
  // The load is the occupied share in percent: 200 spaces with 50 free give 75.
  return { 总车位数: all, 剩余车位数: free, 车位负载率: ((all! - free!) * 100) / all! }
}

/** What stands at the end of a path says what is asked for. */
const ends: Record<string, ((system: System, path: Path, floor?: string) => unknown) | undefined> = {
  运行参数点位: (system, path) => {
    // With a device type in the path, the name right after it selects the points of that type;
    // otherwise the system's own points are meant.
    const at = path.indexOf('设备类型')
    return pointsOf(at < 0 ? system.kind.points : pointsOfType(system, path[at + 1] ?? ''))
  },
  系统: valuesOf,
  设备类型: typesOf,
  子系统概览: typesOf,
  清单(system, path, floor) {
    const at = path.indexOf('楼层数据')
    // A floor in the path goes before the one passed separately by postPage. With neither,
    // machines of all floors are listed.
    const wanted = at < 0 ? floor : path[at + 1]
    // The type is the name just before the end, as in 变压器 followed by 清单.
    return machinesIn(system, path.at(-2) ?? '').filter(machine => !wanted || floorId(machine) === wanted).map(rowOf)
  },
  客流统计: valuesOf,
  // Multiplying by ten, rounding and dividing leaves one decimal: 63.27 becomes 63.3. A
  // transformer without a value shows 0.
  变压器: system => ({
    清单: machinesIn(system, '变压器').map(machine =>
      ({ localName: machine.localName, lULoadRate: Math.round(Number(valueNamed(machine, '负载率') ?? 0) * 10) / 10 })),
  }),
  防盗控制台: system => ({ 统计: statisticsOf(machinesIn(system)) }),
  统计: system => statisticsOf(machinesIn(system)),
  车位统计: parkingOf,
}

/**
 * The order matters: the plaza-wide ends and single machines need no system in the path, so they
 * are settled before one is looked for.
 */
function nodeAt(plaza: Unit, path: Path, floor?: string): unknown {
  const end = path.at(-1) ?? ''
  if (end === '楼栋数据') return buildingsAt(plaza)
  if (end === '项目') return projectInfoOf(plaza)
  const machine = machineById(end)
  // A machine of another plaza is not returned; the path goes on to the search for a system and
  // its reader instead.
  if (machine?.plazaId === plaza.id) return recordOf(machine)
  // Skips the first name and takes the first of the rest that names a system of this plaza; empty
  // names are passed over.
  const system = path.slice(1).map(name => name && systemNamed(plaza.id, name)).find(Boolean)
  const read = ends[end]
  if (!system || !read) throw refuse('没有找到该系统的数据')
  return read(system, path, floor)
}

service('/iot-mechatronicssd/:projectId/api/pathApi', {
  'POST post': ({ user, params, body }: Call<{ path: Path }>) =>
    nodeAt(plazaOfProject(user, params.projectId), body.path),
  'POST postPage'({ user, params, body }: Call<{ path: Path; pageSize: number; params: Record<string, string> }>) {
    const plaza = plazaOfProject(user, params.projectId)
    // The cast holds for paths that end in a list of machines, which is what this route is meant
    // to be asked for.
    const rows = nodeAt(plaza, body.path, body.params['所在楼层-id']) as Device[]
    // The list is cut to its first pageSize rows; no page number is read.
    return whole({ code: 200, content: rows.slice(0, body.pageSize) })
  },
})

// ---- the systems of a plaza ------------------------------------------------------------------------------------

const soIdOf = (plaza: Unit, classCode: string) => `${projectOf(plaza).projectId}-${classCode}`

service('/api/api-construction-jidian/constructionJidian/core', {
  'POST subsystemOverview/queryList'({ user, body }: Call<{ params: { Q_PROJECT_ID__S_EQ: string } }>) {
    const plaza = plazaOfProject(user, body.params.Q_PROJECT_ID__S_EQ)
    return systemKinds.map(({ classCode, name, component }): OverviewEntry =>
      ({ id: soIdOf(plaza, classCode), name, className: component, classCode }))
  },
  'GET subsystemOverviewModule/listBySoId'({ user, query }): OverviewModule[] {
    // Takes apart what soIdOf put together, project id and class code. Neither may contain a
    // hyphen, since the split would then cut in the wrong place.
    const [projectId, classCode] = (query.soId ?? '').split('-')
    // Called for its check alone: the project comes out of an id sent by the client and has to
    // belong to the user.
    plazaOfProject(user, projectId)
    const kind = systemKinds.find(one => one.classCode === classCode)
    if (!kind) throw refuse('该系统不存在')
    // People are counted by the system itself, cameras together.
    if (classCode === 'WEPM') return pointsOf(kind.points).slice(0, 3)
      .map(({ name, code }) => ({ show: 1, className: name, classCode: code }))
    if (classCode === 'SPVS') return [{ show: 1, className: '摄像机', classCode: 'OCAM' }]
    return kind.types.map(type => ({ show: 1, className: type.name, classCode: type.classCode }))
  },
  'POST basicSystem/queryNoParam'({ user, body }: Call<{ params: OfProject & { classCode: string } }>) {
    const { projectId, classCode } = body.params
    // A plaza may have several systems of one class, so the answer is a list with an id for each.
    const data = systemsOf(plazaOfProject(user, projectId).id).filter(({ kind }) => kind.classCode === classCode)
      .map(({ id, name }): NumberedSystem => ({ localId: id, localName: name }))
    return whole({ code: 200, data })
  },
})

service(`${gateway}/api-ibms-config/config/core`, {
  'POST configSysModule/list': ({ user, body }: Call<OfProject>) => systemsOf(plazaOfProject(user, body.projectId).id)
    .map(({ sceneName, sceneCode, id }): Subsystem => ({ sceneName, sceneCode, classAbbrCode: id })),
})

service(`${gateway}/api-ibms-monitor/monitor/core`, {
  'POST userRole/getUserInfoByToken': ({ user }) => ({ projectList: plazaProjectsOf(user) }),
  'POST staticFiles/queryWeather'({ user, body }: Call<OfProject>) {
    const today = timeText().slice(0, 10)
    const { id } = plazaOfProject(user, body.projectId)
    // The seed is made of plaza and date, so requests on the same day use the same one. A chance
    // of 0.6 times 4 is 2.4, which picks index 2, 阴.
    return {
      condition: ['晴', '多云', '阴', '小雨'][Math.floor(chance(seedOf(id + today), 1) * 4)], temp: degreesNow(),
      value: { sunRise: `${today} 07:12`, sunSet: `${today} 16:58` },
    }
  },
})

// ---- alarms ----------------------------------------------------------------------------------------------------

type LiveAlarm = ReturnType<typeof liveAlarms>[number]

/** Phones write days with slashes. */
const timeOf = (text = '') => text.replaceAll('/', '-')
function pageOfAlarms(rows: LiveAlarm[], query: AlarmQuery) {
  // concern, the scene and the times are skipped when empty, but realState, level and dealType
  // when undefined, so that 0 can be asked for.
  const { realState, concern, level, ibmsSceneCode, startTime, endTime, dealType, orders, current, size } = query
  // The client counts states from 0 and the alarms from 1, so realState 0 finds treatState 1.
  // Times are compared as text, both ends included, which is why slashes have to become hyphens
  // first.
  const found = rows.filter(alarm =>
    (realState === undefined || alarm.treatState === realState + 1) && (!concern || alarm.concern === 1)
    && (level === undefined || alarm.level === level) && (dealType === undefined || alarm.dealType === dealType)
    && (!ibmsSceneCode || sceneOf(alarm).sceneCode === ibmsSceneCode)
    && (!startTime || alarm.triggerTime >= timeOf(startTime)) && (!endTime || alarm.triggerTime <= timeOf(endTime)),
  ).sort((one, other) => one.triggerTime.localeCompare(other.triggerTime))
  // Sorted from old to new above, then turned round unless ascending order is asked for, so the
  // newest come first without any order. filter() made a new array, so the caller's rows keep
  // theirs.
  if (!orders[0]?.asc) found.reverse()
  return { list: pageOf(found, current, size).map(alarmRecordOf) }
}
/** Also one that has ended since a list was loaded. */
function alarmFor({ user, query }: Call) {
  const alarm = alarmById(query.id ?? '')
  // An unknown id is answered with null, not with a refusal.
  if (!alarm) return null
  // The alarm knows its plaza but the check wants a project, so the plaza's project is looked up
  // and put through plazaOfProject. This has to come before the record is returned.
  plazaOfProject(user, projectOf(plazas().find(({ id }) => id === alarm.plazaId)!).projectId)
  return alarmRecordOf(alarm)
}
const liveFor = (user: Account, { projectId }: OfProject) => liveAlarms(plazaOfProject(user, projectId).id)
const countOf = (alarms: LiveAlarm[], state: number) => alarms.filter(({ treatState }) => treatState === state).length

service(`${gateway}/nrvn-ibms-alarm/alarm/mobile`, {
  'POST realTimeAlarmRecord': ({ user, body }: Call<AlarmQuery>) => pageOfAlarms(liveFor(user, body), body),
  'POST historyAlarmRecord': ({ user, body }: Call<AlarmQuery>) =>
    pageOfAlarms(endedAlarms(plazaOfProject(user, body.projectId).id), body),
  'GET realTimeAlarmRecordDetail': alarmFor,
  'GET historyAlarmRecordDetail': alarmFor,
  'POST recordCount'({ user, body }: Call<OfProject>): StateCounts {
    const alarms = liveFor(user, body)
    // The states are listed in the order of the three names on the left; changing one side alone
    // would swap the counts.
    const [untreatedCount, processingCount, restoredCount] = [1, 2, 3].map(state => countOf(alarms, state))
    return { untreatedCount, processingCount, restoredCount }
  },
  'POST queryAlarmNumberByBusinessUnit'({ user, body }: Call<OfProject>) {
    const alarms = liveFor(user, body)
    const of = (unit: BusinessUnit): UnitAlarms => {
      // An alarm has no unit of its own; it comes from the kind of system the alarm belongs to.
      const mine = alarms.filter(alarm => sceneOf(alarm).kind.unit === unit)
      return { untreated: countOf(mine, 1), processing: countOf(mine, 2), selfRecovery: countOf(mine, 3) }
    }
    return { Equipment: of('device'), Safety: of('safe'), Quality: of('quality'), Operation: of('operation') }
  },
  'POST realTimeAlarmRecordByName'({ user, body }: Call<OfProject & { localName: string }>) {
    const alarms = liveFor(user, body)
    const plaza = plazaOfProject(user, body.projectId)
    // Any part of the name matches, and an empty text lists all machines of the plaza. Machines
    // without a live alarm stay in the list with a count of 0.
    return machines.filter(({ plazaId, localName }) => plazaId === plaza.id && localName.includes(body.localName))
      .map(({ id, localName }) =>
        ({ id, localName, alarmCount: alarms.filter(({ machineId }) => machineId === id).length }))
  },
})

// The name granted here has to equal the module's PERMISSION_KEY_ below, or the two roles hold a
// right that the module does not ask for.
grant(['mechatronics'], 'manager', 'worker')
defineModules('QZX', [[
  '智慧机电系统', '设备运行、报警与交接班', 'iot-facility/index/device2', '/pages/subsystem/iot-mechatronicssd/index/index',
  { PERMISSION_KEY_: 'mechatronics' },
]])
