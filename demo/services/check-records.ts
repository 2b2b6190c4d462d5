/*
 * Serves the carrying out of a safety check plan: the places to visit, the contents to mark, the
 * dangers found, sign-ins and fire-alarm tests. Handlers that add to a plan go through openPlan
 * first, while photos for an existing record skip it. Places are tied to marks and dangers by
 * their text from placeText, and dangers to contents by checkContentId. Marks saved here feed back
 * into the floor list, where they decide which places are locked, and may finish the plan.
 */
import type {
  AlarmTest, CheckFloor, ContentMark, DangerPhotos, OtherItem, PlanDanger, SignIn,
} from '../../src/api/service/security-check.ts'
import { fireTypes } from '../../src/catalogue/fire-codes.ts'
import { alarms } from '../fire-alarms.ts'
import { buildings } from '../buildings.ts'
import { dangerClasses, standardOf } from '../check-contents.ts'
import { finishWhenDone } from '../check-results.ts'
import { memberById, unitById } from '../organisation.ts'
import type { Account } from '../people.ts'
import { type PlacedPosition, positionByCode, positions } from '../places.ts'
import {
  checkDangers, checkPlanById, type CheckPlan, contents, contentsOf, coverageOf, dangersOf, floorOf, foundDanger,
  markOf,
  merchantAt, placesOf, placeText, planTypeById, progressOf, recordsOf, signIns, takesPart, typeName,
} from '../security-checks.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf, table } from '../store.ts'
import { hoursAgo } from '../time.ts'

/**
 * Three service calls below register under this one path, grouped by subject.
 */
const plan = '/api/api-security-duty-app/securityDuty/app/securityCheck/safetyCheckPlanGenerate'

/** Whoever carries the plan out may add to it, as long as it is open. */
function openPlan(id: string, { userId }: Account): CheckPlan {
  // The checks run from existence through participation to state, so the message names the first
  // obstacle. An empty id is refused as an unknown plan, which saveList relies on.
  const found = checkPlanById(id)
  if (!found) throw refuse('该检查计划不存在')
  if (!takesPart(found, userId)) throw refuse('您未参与该检查计划，无法操作')
  if (found.executeCheckStatus === 'ywc' || found.executeCheckStatus === 'ycx') throw refuse('该检查计划已结束，无法操作')
  return found
}

// ---- positions -------------------------------------------------------------------------------------------

const merchantOf = (position: PlacedPosition) => {
  const merchant = merchantAt(position)
  // A place without a merchant gives empty strings, so callers can spread the result without
  // testing it.
  return { merchantId: merchant?.id ?? '', merchantName: merchant?.merchantName ?? '' }
}

/**
 * Builds the floor list of a plan type by type. Places of different types on the same floor end up
 * in one entry, and the floors keep the order in which they were first met.
 */
function floorsOf(row: CheckPlan, spaceType = '', checkItem = ''): CheckFloor[] {
  const floors = new Map<string, CheckFloor>()
  // An empty spaceType takes all types of the plan.
  for (const code of row.types.filter(type => !spaceType || type === spaceType)) {
    const planned = contentsOf(row.id, typeName(code))
    const places = placesOf(row, code)
    const marks = places.map(place => markOf(planned, placeText(place)))
    // A round covers the places of one type. With marks 1, 0, 1 the first and third place are
    // locked and the second is open; once it is marked too, the round is over and none is locked.
    const isRoundOver = marks.every(mark => mark === '1')
    places.forEach((place, index) => {
      const floorName = floorOf(place)
      // The floor's type comes from the first place found on it; later places only join its list.
      const floor = floors.get(floorName) ?? {
        floorId: floorName, floorName, type: coverageOf(place), locationList: [],
      }
      floors.set(floorName, floor)
      // This text is what marks and danger addresses are matched by, so a change in its wording
      // breaks the link to records already saved.
      const name = placeText(place)
      // checkedMark narrows to one item when checkItem is given, but lockMark keeps using the
      // marks over all planned contents. A place can therefore show the item as done and still be
      // unlocked.
      floor.locationList!.push({
        id: place.id, name, floorName, ...merchantOf(place), spacePositionTypeCode: code,
        checkedMark: checkItem ? markOf(contentsOf(row.id, typeName(code), checkItem), name) : marks[index],
        lockMark: marks[index] === '1' && !isRoundOver ? '1' : '0',
        // A danger of an earlier check is looked at again.
        reviewedRecordMark: checkDangers.some(({ refId, riskAddressCode, checkedUnit }) =>
          refId !== row.id && checkedUnit === row.plaza && riskAddressCode === name) ? '1' : '0',
      })
    })
  }
  return [...floors.values()]
}

service(plan, {
  'GET getSpaceTypeListV3'({ query }) {
    const row = checkPlanById(query.planId!)
    return row ? floorsOf(row, query.spaceType, query.checkItem) : []
  },
  'GET getLocationDetail'({ query }) {
    const position = positionByCode(query.code!)
    // An unknown code gives an empty list, and a known one a list with a single entry.
    return position ? [{
      id: position.id, name: placeText(position), type: coverageOf(position), spaceType: position.controlArea,
      spaceTypeName: position.controlAreaName, ...merchantOf(position), infos: {
        projectId: `PG_${position.unitId}`, fullcodePath: `${unitById(position.unitId)!.name}/${placeText(position)}`,
      },
    }] : []
  },
  'POST getBlueToothSpaceV3'({ body: { orgId, data } }: Call<{ orgId: string; data: string[] }>) {
    // The app sends the beacons it hears as 'major-minor', for example '10-7'. The unit must match
    // as well, so the same pair at another unit is ignored.
    const near = positions.filter(({ unitId, btMajor, btMinor }) =>
      unitId === orgId && data.includes(`${btMajor}-${btMinor}`))
    // The reply is keyed by the beacon pair. If two places share a pair, the later one takes the
    // key.
    return Object.fromEntries(near.map(position => [`${position.btMajor}-${position.btMinor}`, [{
      id: position.id, name: placeText(position), ...merchantOf(position), btMajor: position.btMajor,
      btMinor: position.btMinor,
    }]]))
  },
  'GET getHistoryLocation'({ query }) {
    // The value '1' is not used as an item name; it is passed on as an empty one.
    const item = query.checkItem === '1' ? '' : query.checkItem
    const checked = contentsOf(query.planId!, query.positionType, item).flatMap(recordsOf)
    return [...new Set(checked.map(({ location }) => location))]
  },
  'GET getLatestRecord'({ query }) {
    // spaceType is a code here and needs typeName, whereas getHistoryLocation receives
    // positionType ready for use. Sorting the times as text in descending order puts the newest
    // first; without a record the result is undefined, and the return below passes that on.
    const latest = contentsOf(query.planId!, typeName(query.spaceType!)).flatMap(recordsOf)
      .filter(({ location }) => location === query.positionPath).sort((a, b) => b.time.localeCompare(a.time))[0]
    // Everything from the first bracket of useName is cut off, so 'A(B)' becomes 'A'.
    return latest && {
      checkTime: latest.time, inspectedByName: latest.useName.split('(')[0], userNo: memberById(latest.useId)?.userNo,
      checkTypeName: planTypeById(checkPlanById(query.planId!)!.inspectedType)?.checkType,
    }
  },
  'GET getHistoryRisk': ({ query }) =>
    checkDangers
      .filter(({ checkedUnit, riskAddressCode }) => checkedUnit === query.planId && riskAddressCode === query.location)
      .map(({ fillUserName, checkTime, riskDescribe, refId }) => ({
        fillUserName, checkTime, riskDescribe,
        checkTypeName: planTypeById(checkPlanById(refId)?.inspectedType ?? '')?.checkType,
      })),
  'POST inspectorsSign/save'({ user, body }: Call<SignIn | { id: string; photo: string }>) {
    // A body with a photo completes an earlier sign-in. It is handled before openPlan, so the
    // photo can still arrive after the plan has ended.
    if ('photo' in body) return Object.assign(signIns.find(({ id }) => id === body.id) ?? {}, body)
    openPlan(body.checkPlan, user)
    // The id and time follow the body in the literal, so the values made here win.
    signIns.push({ ...body, id: newId(), time: hoursAgo() })
    return signIns.at(-1)
  },
})

// ---- contents and dangers ----------------------------------------------------------------------------------

/** Photos follow their record, also when the plan has ended meanwhile. */
function saveDanger({ user, body }: Call<PlanDanger | DangerPhotos>) {
  // The presence of refId tells a new danger from photos for a saved one, so the photo body must
  // not carry it.
  if (!('refId' in body)) {
    const saved = checkDangers.find(({ id }) => id === body.id)
    if (!saved) throw refuse('该隐患不存在')
    return Object.assign(saved, body)
  }
  openPlan(body.refId, user)
  const { userId: fillUser, fullName: fillUserName } = user
  // Author and time come from the signed-in user and the clock, overriding the body. The new
  // danger goes to the front, which is why the first element is returned.
  checkDangers.unshift({ ...body, id: newId(), fillUser, fillUserName, checkTime: hoursAgo() })
  return checkDangers[0]
}

service(plan, {
  'GET getCheckItemByPosition'({ query }) {
    const planned = contentsOf(query.planId!, query.positionType)
    // Items appear in the order in which the planned contents first name them, each with its own
    // progress and the dangers whose checkContentId points to one of its contents.
    const items = [...new Set(planned.map(({ checkItem }) => checkItem))].map(checkItem => {
      const own = planned.filter(content => content.checkItem === checkItem)
      const found = dangersOf(query.planId!).filter(danger => own.some(({ id }) => id === danger.checkContentId))
      return { checkItem, checkProcess: progressOf(own).join('/'), children: found.map(foundDanger) }
    })
    // Contents named '其他' are added during the check by saveOtherItemList. They are gathered apart
    // from the planned ones and get a single row without progress, shown only once a danger has
    // been recorded under them.
    const others = contents.filter(({ planId, positionType, checkItem }) =>
      planId === query.planId && positionType === query.positionType && checkItem === '其他')
    const found = dangersOf(query.planId!).filter(danger => others.some(({ id }) => id === danger.checkContentId))
    return [...items, ...(found.length ? [{
      checkItem: '其他', checkProcess: '', children: found.map(foundDanger),
    }] : [])].map(item => ({ positionType: query.positionType, checkContentColor: '', ...item }))
  },
  'GET getItemByPosition': ({ query }) => contentsOf(query.planId!, query.positionType, query.checkItem),
  'GET hiddenDangerClass': ({ query }) =>
    dangerClasses().filter(({ hiddenDangerClassify }) => hiddenDangerClassify.includes(query.className ?? '')),
  'GET getRiskJudgeContent': ({ query }) => standardOf(query.hiddenDangerNo!)?.remark,

  'POST safetyCheckPlanDanger/save': saveDanger,
  'POST safetyCheckPlanDanger/saveOtherItem': saveDanger,
  'POST safetyCheckContent/saveList'({ user, body }: Call<ContentMark[]>) {
    // Three passes keep the save whole: look up, check, then write. If one mark belongs to a
    // closed or unknown plan, openPlan throws before any content is changed.
    const marked = body.map(mark => contents.find(({ id }) => id === mark.id))
    marked.forEach(content => openPlan(content?.planId ?? '', user))
    marked.forEach((content, index) => Object.assign(content!, body[index]))
    // This comes last so that the new marks are in place. Only the first mark's plan is passed on,
    // so a request should hold marks of one plan.
    finishWhenDone(marked[0]?.planId ?? '')
  },
  'POST safetyCheckContent/saveOtherItemList'({ user, body: [item] }: Call<[OtherItem]>) {
    const { refId: planId, positionType, positionTypeCode, checkItem, checkLocationRecords } = item
    openPlan(planId, user)
    // The location record arrives as the text of one entry, and the brackets turn it into the text
    // of a list: {"a":1} becomes [{"a":1}].
    contents.push({
      id: newId(), planId, positionType, positionTypeCode, checkItem, checkProcess: '',
      checkLocationRecords: `[${checkLocationRecords}]`,
    })
    return contents.at(-1)
  },
})

// ---- fire-alarm tests -----------------------------------------------------------------------------------------

const tests = table<AlarmTest & { id: string }>(() => [])

service(plan, {
  'POST getFireAlarms'({ body }: Call<{ pageNo: number; pageSize: number; fireStatus: string; midddleId: string }>) {
    // Alarms know their building but the request names a plaza, so the two are joined through the
    // list of buildings.
    const own = alarms.filter(({ buildingId }) =>
      buildings.some(building => building.buildingId === buildingId && building.plazaId === body.midddleId))
    const done = own.filter(({ handling }) => handling === 'done')
    // fireStatus '1' asks for handled alarms and other values for the rest. completed counts the
    // handled ones whichever list is shown.
    const listed = body.fireStatus === '1' ? done : own.filter(({ handling }) => handling !== 'done')
    // Pages are counted over the chosen list and rounded up: 21 alarms at 10 a page make 3, and an
    // empty list makes 0.
    return {
      pageParam: { totalPages: Math.ceil(listed.length / body.pageSize) }, completed: done.length,
      tableData: pageOf(listed, body.pageNo, body.pageSize).map(alarm => ({
        id: alarm.id, buildingName: alarm.buildingName, infoType: alarm.infoType,
        fireTypeVal: fireTypes[alarm.fireType] ?? '',
        pointCode: alarm.pointCode, pointDesc: alarm.pointDesc, devTypeName: alarm.devTypeName,
        lastTime: alarm.lastTime || alarm.firstTime, pointId: `${alarm.id}-point`, vekPointId: `${alarm.id}-vek`,
      })),
    }
  },
  'POST checkForFireAlarm/queryList': (
    { body: { params } }: Call<{ params: Record<string, string> }>,
  ) => tests.filter(({ piazza, inspectedBy, refId }) =>
    piazza === params.Q_PIAZZA__S_EQ && inspectedBy === params.Q_INSPECTED_BY__S_EQ && refId === params.Q_REF_ID__S_EQ),
  'POST checkForFireAlarm/save'({ user, body }: Call<AlarmTest>) {
    openPlan(body.refId, user)
    // A known id overwrites the earlier test; otherwise a new one goes to the front, its fresh id
    // replacing what the body sent.
    const former = tests.find(({ id }) => id === body.id)
    if (former) Object.assign(former, body)
    else tests.unshift({ ...body, id: newId() })
  },
})

// lockText is declared further down. That works because the handler reads it only when a request
// comes in, after the module has loaded.
service('/api/api-construction/construction/core/constantManage', {
  'GET getConstantManageByKey': ({ query }) => (query.key === 'LZXT-CFJCSM' ? { content: lockText } : null),
})
/**
 * Explains to users the rule that floorsOf applies through isRoundOver and lockMark, so the two
 * must change together.
 */
const lockText = `<h3>为什么点位会被锁定？</h3>
<p>一个部位类型的全部点位检查完一遍，称为一轮。本轮中检查内容已全部完成的点位会被锁定，避免重复检查、遗漏其他点位。</p>
<ol><li>锁定的点位前有红色锁形标志，点击可查看检查人员与时间。</li><li>该部位类型的点位全部检查后，锁定自动解除，可以继续检查。</li></ol>`
