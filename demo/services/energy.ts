/*
 * Serves the energy pages with project and item trees, usage and temperature curves, current
 * sensor readings and the list of temperature rules. Most handlers first pass the user and project
 * to plazasIn, then feed the resulting plazas into the calculations of energy.ts, once per time
 * slot for a curve. The end of the file grants the right to the module and registers its entry in
 * the menu.
 */
import {
  allPlazas, degreesIn, degreesOutside, type EnergyProject, nameOf, passed, plannedIn, plazasIn, pointsNow, projectsOf,
  slotsOf, spanOf, treeOf, usedIn, wholeProject,
} from '../energy.ts'
import { defineModules } from '../modules.ts'
import { unitById } from '../organisation.ts'
import { grant } from '../rights.ts'
import { type Call, service } from '../service.ts'
import { timeText } from '../time.ts'

interface Period {
  timeFrom: string
  timeTo: string
  density: number
}
type OfProject = { orgId: string }

/** Whose items everybody may read: they are asked for before a project is chosen. */
const openProject = 'PG_154135799'

interface BuildNode {
  id: string
  name: string
  parentId: string
  isNode: boolean
  localId: string
  children: BuildNode[]
}
/**
 * Turns a project and everything below it into the shape the building tree uses. Each call hands
 * its own id down as parentId, so the top node is the one with an empty parent.
 */
const buildNode = (project: EnergyProject, parentId = ''): BuildNode => ({
  id: project.projectId, name: project.projectName, parentId, isNode: project.isNode, localId: project.projectId,
  children: (project.children ?? []).map(child => buildNode(child, project.projectId)),
})

/**
 * Makes a handler for one kind of item tree. The tree is the same for every project; the project
 * in the request only serves the check.
 */
const treeFor = (above: string) => ({ user, body }: Call<OfProject>) => {
  plazasIn(user, body.orgId)
  return treeOf(above)
}

/**
 * Names the parts of each row: ['gt', 28, 30] becomes ruleLogical 'gt', tempData 28 and
 * temDuration 30. A rule may have several rows or none at all.
 */
const conditions = (...rows: [ruleLogical: string, tempData: number, temDuration: number][]) =>
  rows.map(([ruleLogical, tempData, temDuration]) => ({ ruleLogical, tempData, temDuration }))
/**
 * invalid comes last because nearly all rules leave it at 1; the list below passes 0 just once.
 */
const rule = (
  type: number, highOrLow: number, floorType: number, alarmLevel: number, ruleDetailVoList: object[], invalid = 1,
) => ({ type, highOrLow, floorType, alarmLevel, invalid, ruleDetailVoList })
const rules = [
  rule(1, 1, 1, 1, conditions(['gt', 26, 30])),
  rule(1, 1, 1, 2, conditions(['gt', 28, 30], ['egt', 30, 10])),
  rule(1, 2, 1, 2, conditions(['lt', 16, 60])),
  rule(1, 1, 2, 1, conditions(['gt', 27, 45])),
  rule(2, 2, 1, 1, conditions(['lt', 18, 30])),
  rule(2, 2, 3, 2, conditions(['elt', 15, 20])),
  rule(2, 1, 1, 2, conditions(['gt', 27, 60]), 0),
  rule(3, 1, 3, 1, []),
]

service('/api/energy-app-manage/app', {
  'GET userOrgRole/getOrgTreeByUsername': ({ user }) => projectsOf(user),
  'POST orgTree/getUserGroupBuildTree': ({ user, body }: Call<OfProject>) => {
    plazasIn(user, body.orgId)
    const whole = wholeProject()
    // Searches depth first and gives undefined for a leaf that does not match, which find(Boolean)
    // then skips in favour of a branch that does.
    const find = (project: EnergyProject): EnergyProject | undefined =>
      project.projectId === body.orgId ? project : project.children?.map(find).find(Boolean)
    // allPlazas is not looked up but stands for the whole tree. For other ids the assertion holds
    // only as long as plazasIn has turned away those that are not in the tree.
    return [buildNode(body.orgId === allPlazas ? whole : find(whole)!)]
  },
  'POST orgTree/getEnergyItemTree': ({ user, body }: Call<OfProject & { modelType: string }>) => {
    // The one exempt project skips the check. The answer depends on modelType alone: '2' gives the
    // tree under 'W', everything else the one under 'E'.
    if (body.orgId !== openProject) plazasIn(user, body.orgId)
    return treeOf(body.modelType === '2' ? 'W' : 'E')
  },
  'POST energyAnalysis/getItemEnergy': (
    { user, body }: Call<Period & OfProject & { itemId: string; checkInner: boolean; checkOut: boolean }>,
  ) => {
    const places = plazasIn(user, body.orgId)
    const whole = spanOf(body.timeFrom, body.timeTo)
    // Usage stops at the present while the plan covers the whole period, so the total ratio grows
    // towards its final value as the period runs.
    const totalEnergy = usedIn(places, body.itemId, passed(whole))
    const planEnergy = plannedIn(places, body.itemId, whole)
    // null marks what was not asked for or cannot be worked out: a temperature whose box is
    // unchecked, or the ratio when there is no plan. With 150 used of 200 planned the ratio is 75.
    return {
      datasForChart: slotsOf(body.timeFrom, body.timeTo, body.density).map(slot => ({
        time: slot.time, realEnergy: usedIn(places, body.itemId, slot),
        innerTemp: body.checkInner ? degreesIn(places, 'T', slot) : null,
        outTemp: body.checkOut ? degreesOutside(slot) : null,
      })),
      datasForTotal: {
        planEnergy, totalEnergy, totalToPlanRatio: planEnergy ? (totalEnergy / planEnergy) * 100 : null,
      },
    }
  },
  'POST energyCompare/getBranchTree': treeFor('B'),
  'POST energyCompare/getLowPressureTree': treeFor('M'),
  'POST energyCompare/getTempTree': treeFor('T'),
  'POST energyCompare/getItemOrBranchEnergy': (
    { user, body }: Call<Period & { orgIds: string[]; itemIds: string[] }>,
  ) => body.orgIds.flatMap(orgId => {
    // Gives one series for each pair of project and item, grouped by project: two projects with
    // three items make six. A project id that is no unit takes the name of the whole project.
    const places = plazasIn(user, orgId)
    return body.itemIds.map(id => ({
      projectName: unitById(orgId)?.name ?? wholeProject().projectName, itemName: nameOf(id),
      datas: slotsOf(body.timeFrom, body.timeTo, body.density)
        .map(slot => ({ time: slot.time, data: usedIn(places, id, slot) })),
    }))
  }),
  'POST energyCompare/getTemperature': ({ user, body }: Call<Period & OfProject & { signs: string[] }>) => {
    // Each sign is an item id of its own, standing where getItemEnergy passes the fixed 'T', so
    // every sign gets a separate curve.
    const places = plazasIn(user, body.orgId)
    return body.signs.map(id => ({
      name: nameOf(id),
      datas: slotsOf(body.timeFrom, body.timeTo, body.density)
        .map(slot => ({ time: slot.time, data: degreesIn(places, id, slot) })),
    }))
  },
  'POST temperature/getTemperatureList': ({ user, body }: Call<{ plazaId: string }>) => {
    const tempList = pointsNow(plazasIn(user, body.plazaId))
    const count = (...statuses: number[]) => tempList.filter(({ alarmStatus }) => statuses.includes(alarmStatus)).length
    // A sensor without a reading carries the text 'NaN', not the number, so a plain comparison
    // finds it.
    const errorSensorNum = tempList.filter(({ realTempValue }) => realTempValue === 'NaN').length
    // Status 6 covers failed sensors as well, so these are taken off: with eight at 6 and three of
    // them 'NaN', five remain as noCheckSensorNum. This needs every 'NaN' sensor to have status 6.
    // noDoneSensorNum goes by the location text and overlaps the other groups.
    return {
      sensorNum: tempList.length, redSensorNum: count(1, 2, 3), yellowSensorNum: count(4), greenSensorNum: count(5),
      errorSensorNum, noCheckSensorNum: count(6) - errorSensorNum,
      noDoneSensorNum: tempList.filter(({ location }) => location.includes('未描点')).length, tempList,
      updateTime: timeText(),
    }
  },
  'POST temperatureRuleConfig/queryTempRuleList': () => ({ ruleList: rules }),
})

// The name granted here has to match the PERMISSION_KEY_ of the module entry below.
grant(['energyManage'], 'manager', 'worker')
defineModules('ny-gzl', [[
  '智慧能源管理', '能耗对标、对比与温度监测', 'iot-energy/energy', '/pages/subsystem/iot-energy/index/index',
  { PERMISSION_KEY_: 'energyManage' },
]])
