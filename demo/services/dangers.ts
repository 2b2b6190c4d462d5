import type {
  DangerDetail, DangerSubmission, MerchantDangerConfirmation, RiskStandardChoice,
} from '../../src/api/service/hidden-danger.ts'
import { dangerSteps, startRectification } from '../danger-processes.ts'
import {
  checkTypeRecords, checkTypes, type Danger, dangerById, dangers, duplicateChecks, fileReport, jobsOf, recentChoices,
  recordOf, riskStandards, statuses, type Unconfirmed, unconfirmedById, unitKinds,
} from '../dangers.ts'
import { dictionaries, nameOf } from '../dictionaries.ts'
import { memberById, plazas, unitAbove, unitById, units, unitsOf } from '../organisation.ts'
import type { Account } from '../people.ts'
import { merchantsOf, type PlacedPosition, positions, positionText, positionTypes } from '../places.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { timeText } from '../time.ts'
import { endProcess } from '../workflow.ts'
import { storedFiles } from './files.ts'

const fill = '/api/api-security-duty-app/securityDuty/app/danger/riskFill'
const found = <T>(value: T | undefined, text = '该隐患不存在或已被处理'): T => {
  if (!value) throw refuse(text)
  return value
}
const paged = <Row>(rows: Row[], { pageNo, pageSize }: { pageNo: number; pageSize: number }) => ({
  data: pageOf(rows, pageNo, pageSize), count: rows.length,
})

// ---- dictionaries ----------------------------------------------------------------------------------

service('/api/api-system/system/core', {
  'GET sysDic/treeByKey': ({ query }) => dictionaries[query.key!] ?? [],
  'GET sysMenu/getMenusByAppKey': ({ user: { userId, fullName } }) => ({ user: { userId, fullName } }),
})

service(fill, {
  'POST queryBatchDict': ({ body }: Call<{ dictKeys: string[] }>) => {
    const lists = { ...dictionaries, yh_square_unit: plazas().map(({ id, name }) => ({ value: id, name })) }
    return Object.fromEntries(Object.entries(lists).filter(([key]) => body.dictKeys.includes(key)))
  },
  'POST taskTmpDict': () => ({
    thirdYh: riskStandards.map(({ id, gradePath }) => ({ id, gradePath })), controlPart: positionTypes,
  }),
  'POST queryUnitTypeSub': ({ body }: Call<{ parentId: string | number }>) => unitKinds(String(body.parentId), units),
  'GET getCheckTypeDict': () => checkTypes,
  'GET getCheckTypeDetail'({ query }) {
    const code = checkTypeRecords[query.checkTypeId!]
    return code && { code, content: checkTypes.find(({ checkTypeId }) => checkTypeId === code)!.checkTypePath }
  },
})

// ---- what a report starts with -----------------------------------------------------------------------

service(fill, {
  'GET getUserInfo': ({ user }) => jobsOf(user),
  'POST queryFillUnit': ({ user }) => ({ org: user.unitId, orgName: user.unitName }),
})
service('/api/api-security-duty-core', {
  'GET securityDuty/danger/riskFill/getSuperRectifyUnit': ({ query }) =>
    ({ city: (unitAbove(query.RectifyUnit!, 2) ?? unitById(query.RectifyUnit!))?.id }),
  'GET securityDuty/danger/riskFill/getSuperUnitId': ({ query }) =>
    ({ superUnitId: unitAbove(dangerById(query.riskId!)?.rectifyUnit ?? '', 2)?.id }),
  'GET restApi/user/queryKDUserInfo'({ user, query }) {
    const member = memberById(query.userId ?? '') ?? user
    return unitsOf(member).map(({ id, name, level }) => ({
      level, org: id, orgName: name, positionName: member.positionName, userName: member.fullName,
    }))
  },
  'POST restApi/space/getProjectPage': () => plazas().map(({ id, name }) => ({ id, name })),
})

// ---- positions and classifications ---------------------------------------------------------------------

const byCode = (code = '') => positions.find(position => position.code === code)
const infoOf = (position: PlacedPosition) => ({
  piazza: position.unitId, piazzaName: unitById(position.unitId)?.name, addressCodeName: positionText(position),
  controlArea: position.controlArea, controlAreaName: position.controlAreaName, btMinor: position.btMinor,
})

service(fill, {
  'POST compartmentsByProjectId': ({ body }: Call<{ projectId: string }>) =>
    positions.filter(({ unitId }) => `PG_${unitId}` === body.projectId)
      .map(({ id, name, localId }) => ({ id, name, localId })),
  'GET getPositionType'({ query }) {
    const position = positions.find(({ id }) => id === query.addressCode)
    return position && { controlArea: position.controlArea, controlAreaName: position.controlAreaName }
  },
  'GET getMerchantPositionByQRCode'({ query }) {
    const position = found(byCode(query.code), '未识别到该点位码')
    const projectName = unitById(position.unitId)!.name
    return [{
      id: position.id,
      infos: {
        projectOrgId: position.unitId, projectName, projectId: `PG_${position.unitId}`,
        fullcodePath: `${projectName}/${positionText(position)}`,
      },
    }]
  },
  'GET getCodeInfoByCodeNum': ({ query }) => infoOf(found(byCode(query.codeNum), '未识别到该点位码')),
  'POST getPositionAndType': ({ body: { orgId, data } }: Call<{ orgId: string; data: string[] }>) =>
    positions.filter(({ unitId, btMajor, btMinor }) => unitId === orgId && data.includes(`${btMajor}-${btMinor}`))
      .map(infoOf),

  'POST getRiskStandardList': ({ body }: Call<{ pageNo: number; pageSize: number; id: string; gradePath: string }>) =>
    paged(
      riskStandards
        .filter(({ id, gradePath }) => (!body.id || id === body.id) && gradePath.includes(body.gradePath))
        .map(standard => ({ ...standard, riskType: nameOf('yh_risk_type', standard.riskType) })),
      body,
    ),
  'GET getRiskTypeByThree': ({ query }) => riskStandards.find(({ id }) => id === query.id),
  'POST getSelectedRiskStandard': ({ body }: Call<{ pageNo: number; pageSize: number; params: { user: string } }>) =>
    paged(recentChoices.filter(({ user }) => user === body.params.user), body),
  'POST saveSelectedRiskStandard'({ user, body }: Call<RiskStandardChoice>) {
    const before =
      recentChoices.findIndex(choice => choice.user === user.userId && choice.recordValue === body.recordValue)
    if (before >= 0) recentChoices.splice(before, 1)
    recentChoices.unshift({ ...body, user: user.userId })
  },
})

// ---- duplicates ------------------------------------------------------------------------------------------

const fileIds = (images: string) => (JSON.parse(images || '[]') as { fileId: string }[]).map(({ fileId }) => fileId)
/** The same photo has the same content, however often it was uploaded. */
async function contentOf(fileId: string) {
  const file = storedFiles.find(stored => stored.fileId === fileId)?.file
  return file ? new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer())).join() : fileId
}
async function withSamePhotos(images: string, unitId: string) {
  const contents = new Set(await Promise.all(fileIds(images).map(contentOf)))
  const earlier = dangers.filter(({ belongUnit }) => belongUnit === unitId)
  const same =
    await Promise.all(
      earlier.map(
        async danger =>
          (await Promise.all(fileIds(danger.images).map(contentOf))).some(content => contents.has(content)),
      ),
    )
  return earlier.filter((_, index) => same[index]).map(({ id }) => id)
}

service(fill, {
  'POST aiCheck': ({ body }: Call<DangerSubmission>) => ({
    subList: body.subList.map(danger => {
      const id = newId()
      duplicateChecks.value.set(id, { danger, unitId: body.belongUnit, asked: 0 })
      const repeats =
        dangers.filter(
          ({ belongUnit, riskDescribe }) =>
            belongUnit === body.belongUnit && riskDescribe === danger.riskDescribe.trim(),
        )
      return { id, addressCode: danger.addressCode, descRepeatIds: repeats.map(repeat => repeat.id).join(',') }
    }),
  }),
  'POST getAiCheckRes': ({ body }: Call<{ id: string }[]>) => Promise.all(body.map(async ({ id }) => {
    const check = found(duplicateChecks.value.get(id), '校验已失效，请重新提交')
    const { addressCode, images } = check.danger
    // The comparison takes its time.
    if (!check.asked++) return { riskId: id, addressCode, photoIsRepeat: '' }
    const repeats = await withSamePhotos(images, check.unitId)
    return { riskId: id, addressCode, photoIsRepeat: repeats.length ? '1' : '0', repeatRiskIds: repeats.join(',') }
  })),
  'POST getRiskByIds': ({ body }: Call<string[]>) => dangers.filter(({ id }) => body.includes(id)).map(recordOf),
})

// ---- filing, confirming, correcting --------------------------------------------------------------------------

const detailOf = (danger: Danger | Unconfirmed, more: DangerDetail = {}): DangerDetail => ({
  ...danger, ...more, subList: [{ ...danger }],
})
const waiting = (id = '') => {
  const danger = found(unconfirmedById(id))
  if (danger.state !== 'waiting') throw refuse('该隐患已被处理')
  return danger
}
const unconfirmedDetail = (id?: string) => {
  const danger = found(unconfirmedById(id ?? ''))
  return detailOf(danger, {
    unConfirmId: danger.id, unConfirmType: danger.type, cityName: unitAbove(danger.belongUnit, 2)?.name,
    fillMerchantName: danger.fillMerchantName,
  })
}
function file(report: DangerSubmission, user: Account, isApproved: boolean) {
  const filed = fileReport(report, user, isApproved ? statuses.rectifying : statuses.approving)
  for (const danger of filed) startRectification(danger, user, isApproved ? dangerSteps.rectify : dangerSteps.approve)
  return filed.map(({ id }) => id)
}
const outcomes = { confirmed: '通过', rejected: '驳回', closed: '作废' }
/** Its task ends with it, whoever completes it. */
function settle(id: string | undefined, state: keyof typeof outcomes, user: Account) {
  const danger = waiting(id)
  danger.state = state
  endProcess(danger.instId, user, '', outcomes[state])
  return danger
}
function confirmReport(report: DangerSubmission, user: Account) {
  settle(report.unConfirmId, 'confirmed', user)
  return file(report, user, true)
}

service(fill, {
  'POST saveMainSubRisk': ({ user, body }: Call<DangerSubmission>) => file(body, user, body.subList[0]?.isFast === 1),
  'GET getRiskDetailById': ({ query }) => recordOf(found(dangerById(query.id!))),
  'GET getMainSubDetail': ({ query }) => detailOf(found(dangerById(query.subId!))),
  'POST updateMainSubRisk'({ body }: Call<DangerSubmission>) {
    const { subList: [place], ...main } = body
    Object.assign(found(dangerById(body.id ?? '')), main, place, { id: body.id })
  },

  'GET getBusManageRiskDetail': ({ query }) => unconfirmedDetail(query.id),
  'GET getUnconfirmRiskDetail': ({ query }) => unconfirmedDetail(query.id),
  'POST saveMainSubRiskByBusiness': ({ user, body }: Call<DangerSubmission>) => confirmReport(body, user),
  'POST saveMainSubRiskByMerchant': ({ user, body }: Call<DangerSubmission>) => confirmReport(body, user),
  'POST confirmMerchantRisk'({ user, body }: Call<MerchantDangerConfirmation>) {
    const { id, rectifyTime, comment: _, ...judged } = body
    const { state: _state, type: _type, ...fields } = settle(id, 'confirmed', user)
    const danger: Danger = {
      ...fields,
      ...judged,
      id: newId(),
      riskStatus: statuses.rectifying,
      riskBelong: 'merchantRisk',
      riskBelongName: '商户隐患',
      rectifyDeadlineTime: `${rectifyTime} 23:59:59`,
      curApproveUser: fields.rectifyUserName,
      rectifyStartTime: timeText(),
      actualTime: '',
      afterImages: '[]',
      afterFiles: '[]',
    }
    dangers.unshift(danger)
    startRectification(danger, user, dangerSteps.rectify)
  },
  'POST reject': ({ user, body }: Call<{ id: string; rejectReason: string }>) =>
    void (settle(body.id, 'rejected', user).rejectReason = body.rejectReason),
  'GET getRejectReason': () => [
    { id: '1', reason: '照片不清晰，无法判断隐患情况，请**重新上传。' }, { id: '2', reason: '该问题不属于安全隐患。' }, { id: '3', reason: '重复提报。' },
  ],
  'GET riskClose': ({ user, query }) => void settle(query.unConfirmId, 'closed', user),
})

service('/api/api-security-duty-app/securityDuty/app/danger/riskTodo', {
  'POST getMerchantPage': ({
    body: { page, pageSize, params },
  }: Call<{ page: number; pageSize: number; params: { piazzaId: string; merchantName: string } }>) =>
    paged(
      merchantsOf(params.piazzaId).filter(({ merchantName }) => merchantName.includes(params.merchantName)),
      { pageNo: page, pageSize },
    ),
})
