import type { UnconfirmedDanger } from '../../src/api/service/hidden-danger.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { dangerById, dangers, recordOf, type Unconfirmed, unconfirmed } from '../dangers.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { openTasksOf, taskItemOf } from '../workflow.ts'

const paged = <Row>(rows: Row[], { pageNo, pageSize }: { pageNo: number; pageSize: number }) => ({
  data: pageOf(rows, pageNo, pageSize), count: rows.length,
})

/** A filter that is empty or missing leaves every row. */
const holds = (wanted = '', value: string) => !wanted || wanted.split(',').includes(value)
const contains = (wanted = '', ...texts: string[]) => texts.some(text => text.includes(wanted.trim()))
const isWithin = ({ startTime = '', endTime = '' }: Record<string, string>, time: string) =>
  time >= startTime && (!endTime || time <= endTime)

const awaiting = ({
  id,
  type,
  taskId,
  fillUserName,
  rectifyUnitName,
  riskDescribe,
  rectifyDeadlineTime,
  merchantName,
  addressCodeName,
}: Unconfirmed): UnconfirmedDanger => ({
  id,
  type,
  taskId,
  fillUserName,
  rectifyUnitName,
  ...(type === '商户提交隐患'
    ? { riskDescribe, rectifyDeadlineTime, merchantName }
    : {
        describe: riskDescribe,
        rectifyDate: rectifyDeadlineTime,
        pointName: addressCodeName,
      }),
})

service('/api/api-security-duty-app/securityDuty/app/danger/riskFill', {
  'POST getRiskTodo': ({ user, body }: Call<{ pageNo: number; pageSize: number; riskDescribe: string }>) =>
    paged(openTasksOf(user).flatMap(task => {
      const item = taskItemOf(task)
      const danger = dangerById(item.pkId ?? '')
      return danger && contains(body.riskDescribe, danger.riskDescribe) ? [{
        ...recordOf(danger), ...item, id: danger.id,
      }] : []
    }).sort((one, other) => other.createTime.localeCompare(one.createTime)), body),
  'POST getAppSubRiskList': ({ body }: Call<PageQuery>) => {
    const { params } = body
    return paged(
      dangers
        .map(recordOf)
        .filter(
          danger =>
            (['rectifyUser', 'fillUser', 'riskLevel', 'lightStatus', 'riskStatus', 'rectifyUnit'] as const).every(key =>
              holds(params[key], danger[key]),
            )
            && contains(params.riskResume, danger.riskResume, danger.riskDescribe)
            && isWithin(params, danger.rectifyDeadlineTime),
        ),
      body,
    )
  },
  'POST getAppUnconfirmedRiskList': ({ user, body }: Call<PageQuery>) => {
    const { params } = body
    return paged(
      unconfirmed
        .filter(
          danger =>
            danger.state === 'waiting'
            && danger.belongUnit === user.unitId
            && danger.type === params.type
            && holds(params.fillUser, danger.fillUser)
            && contains(params.riskDescribe, danger.riskDescribe)
            && isWithin(params, danger.rectifyDeadlineTime),
        )
        .map(awaiting),
      body,
    )
  },
})
