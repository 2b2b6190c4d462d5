/*
 * Serves a plaza's merchants and their staff, and changes a merchant's state. A merchant's data is
 * spread over the merchant itself, its lease and the staff list; recordOf joins them and replaces
 * codes with names from the dictionaries. Requests for a single merchant pass through mine, which
 * ties him to the user's plazas, while the page is limited by plazaOfProject. Changes also demand
 * a right first.
 */
import type {
  Merchant, MerchantDetail, MerchantFilter, MerchantStaff, StaffFilter,
} from '../../src/api/service/merchant.ts'
import { dictionaries, nameOf } from '../dictionaries.ts'
import { change, leaseOf, shopStaff } from '../leases.ts'
import { plazaOfProject, plazaProjectsOf, projectOf, unitById } from '../organisation.ts'
import type { Account } from '../people.ts'
import { merchantById, merchants } from '../places.ts'
import { demand } from '../rights.ts'
import { refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'

/** Nobody reaches the merchants of a plaza that is not his. */
function mine(user: Account, id = '') {
  // The merchant's piazzaId leads to a unit and that to a project, which must be among the user's
  // plaza projects. A missing merchant is refused with the same words as one from another plaza,
  // and the check for it comes first, so plaza is set wherever it is read.
  const merchant = merchantById(id)
  const plaza = merchant && projectOf(unitById(merchant.piazzaId)!)
  if (!merchant || !plazaProjectsOf(user).some(({ projectId }) => projectId === plaza!.projectId))
    throw refuse('该商户不存在')
  return merchant
}

/**
 * Checks no rights and expects an existing id, so callers must first get the id through mine or
 * from a list already limited to the user's plaza.
 */
function recordOf(id: string): Merchant {
  const { merchantName, shopNo, kind, deleted, piazzaId } = merchantById(id)!
  const { businessStatus, zlContractStatus, leaseBunkId, zlMerchantId, contractId, merchantSource } = leaseOf(id)
  return {
    id, merchantName, merchantCode: `SH${shopNo}`, deleted, merchantTypeName: kind, zlContractStatus, leaseBunkId,
    zlMerchantId, contractId, merchantSource, ...projectOf(unitById(piazzaId)!),
    businessStatusName: nameOf('merchant_business_status', businessStatus),
    zlContractStatusName: nameOf('zlContractStatus', zlContractStatus),
    nanKoUserCount: shopStaff.filter(one => one.merchantId === id && one.deleted === '0').length,
  }
}
/**
 * An empty filter lets any value through.
 */
const fits = (wanted: string, value: string) => !wanted || wanted === value

interface Page<Params> {
  pageNo: number
  pageSize: number
  params: Params
}
interface Call<Body> {
  user: Account
  body: Body
}
/**
 * The order counts: first the right, then the merchant's plaza, and only then the change itself.
 * When change reports that it did nothing, the user is told to refresh, since the page he acted on
 * no longer matches the stored state.
 */
const changed = (user: Account, id: string, kind: Parameters<typeof change>[1]) => {
  demand(user, 'tenant-effected')
  if (!change(mine(user, id).id, kind)) throw refuse('该商户的状态已变化，请刷新后重试')
}

service('/api/api-construction/construction/core/merchant', {
  'POST getMerchantPage'({ user, body: { pageNo, pageSize, params } }: Call<Page<MerchantFilter>>) {
    const plaza = plazaOfProject(user, params.projectId)
    // deleted is compared directly, unlike the filters that go through fits, so the request has to
    // state it. merchantType arrives as a code, while kind holds the name, hence the lookup before
    // comparing. The keyword may match the name or the shop number.
    const found = merchants.filter(({ id, piazzaId, deleted, kind, merchantName, shopNo }) => {
      const { businessStatus, zlContractStatus } = leaseOf(id)
      return piazzaId === plaza.id && deleted === params.deleted
        && fits(nameOf('merchantType', params.merchantType), kind) && fits(params.businessStatus, businessStatus)
        && fits(params.zlContractStatus, zlContractStatus) && `${merchantName} ${shopNo}`.includes(params.keyWord)
    })
    return { data: pageOf(found, pageNo, pageSize).map(({ id }) => recordOf(id)), totalCount: found.length }
  },
  'GET getMerchantById'({ user, query }): MerchantDetail {
    const { id } = mine(user, query.id)
    const { buildArea, contractTime } = leaseOf(id)
    // Without a contractTime the space is null as a whole, even if the lease has a buildArea.
    return { ...recordOf(id), merchantSpaceDTO: contractTime ? { buildArea, contractTime } : null }
  },
  'POST getMerchantStaffPage'({ user, body: { pageNo, pageSize, params } }: Call<Page<StaffFilter>>) {
    const { id } = mine(user, params.merchantId)
    const found = shopStaff.filter(one => one.merchantId === id && fits(params.deleted, one.deleted)
      && fits(params.position, one.position) && fits(params.userType, one.userType)
      && one.fullName.includes(params.fullName))
    // position and userType are taken out of the row and sent as names instead of codes; the other
    // staff fields pass through unchanged.
    return {
      data: pageOf(found, pageNo, pageSize).map(({ position, userType, ...one }): MerchantStaff => ({
        ...one, positionName: nameOf('zwlx', position),
        userTypeName: nameOf('construction_external_people_usertype', userType),
      })),
      totalCount: found.length,
    }
  },
  'POST inactiveMerchantById': ({ user, body }: Call<{ id: string }>) => changed(user, body.id, 'end'),
  'POST activeMerchantById': ({ user, body }: Call<{ id: string }>) => changed(user, body.id, 'begin'),
  'POST updateDelMerchantById': ({ user, body }: Call<{ merchantId: string; deleted: string }>) =>
    changed(user, body.merchantId, body.deleted === '1' ? 'delete' : 'restore'),
  'POST save'({ user, body }: Call<{ id: string; businessStatus: string }>) {
    demand(user, 'tenant-effected')
    const { id, deleted } = mine(user, body.id)
    // Only a merchant with deleted '0' can be edited; activeMerchantById and the others change
    // that kind of state through change.
    if (deleted !== '0') throw refuse('该商户未生效，不能修改')
    // The value must be one of the dictionary's, as recordOf later looks up its name there. The
    // check precedes the assignment, so a refused value leaves the lease as it was.
    if (!dictionaries.merchant_business_status!.some(({ value }) => value === body.businessStatus))
      throw refuse('请选择营业状态')
    leaseOf(id).businessStatus = body.businessStatus
  },
})
