import {
  byClass, byPosition, dangerTable, missedDanger, type Neglect, neglectedDangers, neglects, punishedCheck, reportOf,
  results, signResult,
} from '../check-results.ts'
import { dangersOf, planTypes } from '../security-checks.ts'
import { type Call, refuse, service } from '../service.ts'

const app = '/api/api-security-duty-app/securityDuty/app/securityCheck'

const neglectWith = (id = ''): Neglect => {
  const found = neglects.find(neglect => neglect.id === id)
  if (!found) throw refuse('该处罚记录不存在')
  return found
}
type Filter<Key extends string> = Call<{ params: Record<Key, string> }>

service(`${app}/checkPlanExecuteReport`, {
  'GET queryExecutePlanId': ({ query }) => {
    const found = results.find(({ id }) => id === query.pkId)
    return found && { refId: found.planId }
  },
  'POST query': ({ body }: Filter<'Q_ID__S_EQ'>) =>
    ({ data: results.filter(({ id }) => id === body.params.Q_ID__S_EQ).map(reportOf) }),
  'POST queryExecute': ({ body }: Call<{ refId: string }>) => {
    const found = results.find(({ planId }) => planId === body.refId)
    return found && reportOf(found)
  },
})

service(`${app}/safetyCheckPlanGenerate`, {
  'GET getCheckListByRisk': ({ query }) => byClass(dangersOf(query.planId!)),
  'GET getCheckListByPlanId': ({ query }) => byPosition(dangersOf(query.planId!)),
  'POST queryDangerPage': ({ body }: Filter<'Q_REF_ID__S_EQ'>) =>
    ({ records: dangerTable(body.params.Q_REF_ID__S_EQ) }),
  'POST saveSignPic': ({ user, body: { params } }: Call<{ params: { id: string; confirmFile: string } }>) =>
    signResult(params.id, user.userId, params.confirmFile),

  'GET getBaseInfo': ({ query }) => punishedCheck(neglectWith(query.dangerId)),
  'GET getCheckListByDangerId': ({ query }) => byPosition(neglectedDangers(neglectWith(query.dangerId))),
  'GET getConfirmBaseInfo': ({ query }) => punishedCheck(neglectWith(query.dangerId)),
  'GET safetyCheckItemConfirm/get': ({ query }) => missedDanger(neglectWith(query.pkId)),

  'GET getCheckTypeCluster': () =>
    planTypes.map(({ checkType, checkTypeClusterName, checkTypeCluster }) =>
      ({ checkType, checkTypeClusterName, checkTypeCluster })),
})
service('/api/api-security-duty-core/securityDuty/core/securityCheck/safetyCheckTypeAssociation', {
  'POST queryList': ({ body }: Filter<'Q_CHECK_TYPE_CLUSTER__S_EQ'>) =>
    planTypes.filter(({ checkTypeCluster }) => checkTypeCluster === body.params.Q_CHECK_TYPE_CLUSTER__S_EQ)
      .map(({ checkTypeId, checkType }) => ({ checkTypeId, checkType })),
})
