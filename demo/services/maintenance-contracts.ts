/*
 * Answers requests about maintenance contracts from the shared contracts list, which the handlers
 * read and change in place. Listing, lookup and update go through contractsOf, so they reach only
 * contracts of the user's own buildings. Whether a contract is still being made is stored nowhere:
 * isBeingMade works it out from createTime, and both judgeContract and addWbContract rely on it.
 */
import type { MaintenanceContract, StoredContract } from '../../src/api/service/maintenance.ts'
import { buildingsOf } from '../buildings.ts'
import { contracts, making, wbTeams } from '../contracts.ts'
import type { Account } from '../people.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { hoursAgo, millisecondsOf } from '../time.ts'

type ListQuery = { pageNo: number; pageSize: number; params: { buildName: string; isExpire: string } }

const contractsOf = (user: Account) => {
  const own = new Set(buildingsOf(user).map(({ buildingId }) => buildingId))
  return contracts.filter(({ buildId }) => own.has(buildId))
}
/**
 * Looks for a contract of the same building that is younger than making.seconds. If that were 60,
 * one created 59 seconds ago would count and one created exactly 60 seconds ago would not.
 */
const isBeingMade = ({ buildId }: MaintenanceContract) => contracts.some(contract =>
  contract.buildId === buildId && Date.now() - millisecondsOf(contract.createTime) < making.seconds * 1000)
const mayWrite = (user: Account) => demand(user, 'maintenanceContracAdd')

service('/api/api-xf-fire', {
  'POST wb-contract/contractList'({ user, body: { pageNo, pageSize, params } }: Call<ListQuery>) {
    const now = hoursAgo()
    // Times compare as text. isExpire '1' keeps contracts whose endTime has passed and another
    // value keeps the rest, so one query never mixes the two.
    const found = contractsOf(user).filter(({ buildName, endTime }) =>
      buildName.includes(params.buildName) && (endTime < now) === (params.isExpire === '1'))
      .sort((one, other) => other.createTime.localeCompare(one.createTime))
    return { data: pageOf(found, pageNo, pageSize), total: found.length }
  },
  'POST wb-contract/getContractInfoById': ({ user, body }: Call<{ id: string }>) =>
    contractsOf(user).find(({ id }) => id === body.id),
  'GET wb-contract/relateInfoNew': ({ user }) =>
    buildingsOf(user).map(({ buildingId: id, buildingName }) => ({ id, buildingName })),
  'POST wb-team/queryWbTeamList': () => wbTeams,

  'POST wb-contract/judgeContract': ({ body }: Call<MaintenanceContract>) => (isBeingMade(body) ? 2 : 1),
  'POST wb-contract/addWbContract'({ user, body }: Call<MaintenanceContract>) {
    mayWrite(user)
    if (isBeingMade(body)) throw refuse('已有维保合同正在生成中，请勿重复提交')
    // id and createTime stand after the spread so that values in the body cannot replace them;
    // createTime starts the period isBeingMade checks.
    contracts.push({ ...body, id: newId(), createTime: hoursAgo() })
  },
  'POST wb-contract/update'({ user, body }: Call<StoredContract>) {
    mayWrite(user)
    const contract = contractsOf(user).find(({ id }) => id === body.id)
    if (!contract) throw refuse('该合同不存在或已被删除')
    Object.assign(contract, body)
  },
})
