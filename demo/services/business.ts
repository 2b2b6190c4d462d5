/*
 * Runs the business side of projects: customers, their projects, the follow-up notes, and the
 * dictionaries and region lists that the forms need. Customer and project records live in shared
 * arrays that the handlers read and change in place, with new entries at the front. A saved
 * project starts unapproved, is approved by a delayed step and then quoted by another; updates are
 * possible only until the approval. Almost all customer and project handlers call enterBusiness
 * before they touch a record.
 */
import { areaList } from '@vant/area-data'
import {
  businessDictionaries, type BusinessProject, businessProjectById, businessProjects, businessRight, customerById,
  customers, enterBusiness, mayChange, nextCustomerNo, refuseMissing, reviewName, wordOf,
} from '../business.ts'
import type { CustomerBody } from '../../src/api/service/business.ts'
import { defineModules } from '../modules.ts'
import { childrenOf, unitById, units } from '../organisation.ts'
import { grant } from '../rights.ts'
import { quote } from '../sales.ts'
import { type Call, refuse, service } from '../service.ts'
import { soon } from '../soon.ts'
import { newId, pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

interface Page {
  pageNumber: number
  pageSize: number
}


service('/api/api-project-app/project/app/customerControl', {
  'POST getMCustomerList'({ user, body }: Call<Page & { CUS_NAME_?: string }>) {
    enterBusiness(user)
    const found = customers.filter(({ CUS_NAME_ }) => CUS_NAME_.includes(body.CUS_NAME_ ?? ''))
    // Rows are shaped after paging, so names are looked up only for the page shown. isEdit does
    // double duty: '0' means the user may change the customer, and other text is the reason why
    // not.
    const list = pageOf(found, body.pageNumber, body.pageSize).map(customer => ({
      ID_: customer.ID_, CUS_NAME_: customer.CUS_NAME_, CUS_TYPE_NAME_: wordOf('M_CusType', customer.CUS_TYPE_),
      INDUSTRY_TYPE_NAME_: wordOf('M_IndustryType', customer.INDUSTRY_TYPE_), CUS_ADDRESS_: customer.CUS_ADDRESS_,
      CREATE_TIME_: customer.CREATE_TIME_, CREATE_DEP_ID_NAME_: unitById(customer.unitId)?.name,
      isEdit: mayChange(user, customer) ? '0' : `该客户由${unitById(customer.unitId)?.name}创建，您不能修改`,
    }))
    return { list, total: found.length }
  },
  'POST getDetailInfo'({ user, body }: Call<{ ID_: string }>) {
    enterBusiness(user)
    return customerById(body.ID_) ?? refuseMissing('客户')
  },
  'POST getFlowNo': () => ({ CUS_NO_: nextCustomerNo() }),
  'POST saveCus'({ user, body }: Call<CustomerBody>) {
    enterBusiness(user)
    // Taking out ID_ and CUS_NO_ keeps them from being written by the edit below. The number is
    // stored only at creation, under the name CUSTOMER_NO_.
    const { ID_, CUS_NO_, ...values } = body
    const { CUS_NAME_ } = values
    // The customer's own ID_ is excluded so that saving without renaming passes. A new customer
    // has no ID_ and is compared with the whole list.
    if (customers.some(one => one.CUS_NAME_ === CUS_NAME_ && one.ID_ !== ID_)) throw refuse(`客户“${CUS_NAME_}”已存在`)
    if (ID_) {
      const customer = customerById(ID_) ?? refuseMissing('客户')
      // The same rule that fills isEdit in the list is applied again here, since a request can
      // arrive without the list having been consulted.
      if (!mayChange(user, customer)) throw refuse(`该客户由${unitById(customer.unitId)?.name}创建，您不能修改`)
      Object.assign(customer, values)
      return { CUS_ID_: ID_ }
    }
    // Order matters in this literal: CREATE_TIME_ and unitId come after the body's values, so the
    // body cannot override them. The unit is the user's own and is later named as the creator in
    // refusals.
    const added = { ID_: newId(), CUSTOMER_NO_: CUS_NO_, ...values, CREATE_TIME_: hoursAgo(), unitId: user.unitId }
    customers.unshift(added)
    return { CUS_ID_: added.ID_ }
  },
})

/**
 * Shared by the project list and the follow-up page, so both show the same head. A customer that
 * is gone leaves only the type name to wordOf's handling of undefined.
 */
const headOf = (project: BusinessProject) => ({
  PROJECT_NAME_: project.PROJECT_NAME_, CONTACTS_: project.CONTACTS_, PHONE_: project.PHONE_,
  CUS_TYPE_NAME_: wordOf('M_CusType', customerById(project.CUSTOMER_ID_)?.CUS_TYPE_),
  CONTACT_DATE_: project.CONTACT_DATE_, STATUS_NAME_: project.STATUS_NAME_,
})

/** A plaza has each name once. */
function checkName(body: Record<string, unknown>, ownId?: unknown) {
  // On creation ownId is undefined and the comparison covers all projects; on update the project's
  // own entry is passed over. The same name in another plaza is allowed.
  const twin = businessProjects.find(({ ID_, PLAZA_, PROJECT_NAME_ }) =>
    ID_ !== ownId && PLAZA_ === body.PLAZA_ && PROJECT_NAME_ === body.PROJECT_NAME_)
  if (twin) throw refuse(`${unitById(twin.PLAZA_)?.name}已有名为“${twin.PROJECT_NAME_}”的项目`)
}

service('/api/api-project-app/project/app/projectControl', {
  'POST getProjectList'({ user, body }: Call<Page & { PROJECT_NAME_?: string }>) {
    enterBusiness(user)
    const found = businessProjects.filter(({ PROJECT_NAME_ }) => PROJECT_NAME_.includes(body.PROJECT_NAME_ ?? ''))
    const list = pageOf(found, body.pageNumber, body.pageSize).map(project => ({
      ID_: project.ID_, ...headOf(project), EXAMINE_STATUS_: project.EXAMINE_STATUS_,
      EXAMINE_STATUS_NAME_: reviewName(project),
    }))
    return { list, total: found.length }
  },
  'POST getProjectDetail'({ user, body }: Call<{ PROJECT_ID_: string }>) {
    enterBusiness(user)
    // The raw records and the CUSTOMER_ID_ key are left out of the reply; the id goes out again as
    // CUS_ID_, together with the customer's name.
    const { CUSTOMER_ID_, records: _records, ...project } = businessProjectById(body.PROJECT_ID_) ?? refuseMissing('项目')
    return { ...project, CUS_ID_: CUSTOMER_ID_, CUS_NAME_: customerById(CUSTOMER_ID_)?.CUS_NAME_ }
  },
  'POST saveProject'({ user, body }: Call<Record<string, unknown>>) {
    enterBusiness(user)
    // There is no throw here because refuseMissing ends the request itself, which its uses after
    // ?? also rely on.
    if (!customerById(body.CUSTOMER_ID_)) refuseMissing('客户')
    checkName(body)
    const id = newId()
    // The fixed fields follow the body, so a request cannot bring its own id, review status or
    // notes.
    businessProjects.unshift({
      ...body as BusinessProject, ID_: id, STATUS_NAME_: '跟进中', EXAMINE_STATUS_: '1', records: [],
    })
    // A correction takes the record's place.
    soon(() => {
      // The project is looked up by id again in both steps because updateProject puts a new object
      // in the array; a reference kept from creation would change the replaced one. Status '2' is
      // set before the quote, and from then on updateProject refuses.
      businessProjectById(id)!.EXAMINE_STATUS_ = '2'
      soon(() => quote(businessProjectById(id)!))
    })
    return null
  },
  'POST updateProject'({ user, body }: Call<Record<string, unknown>>) {
    enterBusiness(user)
    const { PROJECT_ID_, ...values } = body
    // The position is needed because the entry is replaced below. An unknown id gives -1,
    // businessProjects[-1] is undefined, and refuseMissing takes over.
    const at = businessProjects.findIndex(({ ID_ }) => ID_ === PROJECT_ID_)
    const { ID_, STATUS_NAME_, EXAMINE_STATUS_, records } = businessProjects[at] ?? refuseMissing('项目')
    if (EXAMINE_STATUS_ === '2') throw refuse('审批通过的合同不支持修改')
    checkName(body, PROJECT_ID_)
    // This replaces rather than merges: a field the body omits is lost, unlike in saveCus. Id,
    // both statuses and the notes are carried over from the old entry, after the body's values so
    // that they win.
    businessProjects[at] = { ...values as BusinessProject, ID_, STATUS_NAME_, EXAMINE_STATUS_, records }
    return null
  },
  'POST getProjectTrackRecordDetail'({ user, body }: Call<{ PROJECT_ID_: string }>) {
    enterBusiness(user)
    const project = businessProjectById(body.PROJECT_ID_) ?? refuseMissing('项目')
    return { PROJECT_ID_: project.ID_, ...headOf(project), recordList: project.records }
  },
  'POST addProjectTrackRecordDetail'({ user, body }: Call<{ PROJECT_ID_: string; UPDATE_SCHEDULE_: string }>) {
    enterBusiness(user)
    const project = businessProjectById(body.PROJECT_ID_) ?? refuseMissing('项目')
    // Notes go to the front, so recordList reads newest first.
    project.records.unshift({
      EDIT_TIME_: hoursAgo(), EDIT_BY_: user.fullName, UPDATE_SCHEDULE_: body.UPDATE_SCHEDULE_,
    })
    return null
  },
})

// Region, city and plaza are three steps down the same organisation tree: level 3 units first,
// then the children of the chosen code. An unknown dictionary key gives an empty object.
service('/api/api-project-app/project/app/common', {
  'POST dict': ({ body }: Call<{ dictKey: string }>) => businessDictionaries[body.dictKey] ?? {},
  'POST listRegion': () =>
    ({ list: units.filter(({ level }) => level === 3).map(({ id, name }) => ({ areaCode: id, areaValue: name })) }),
  'POST listCity': ({ body }: Call<{ areaCode: string }>) =>
    ({ list: childrenOf(body.areaCode).map(({ id, name }) => ({ cityCode: id, cityValue: name })) }),
  'POST listPlaza': ({ body }: Call<{ cityCode: string }>) =>
    ({ list: childrenOf(body.cityCode).map(({ id, name }) => ({ plazaCode: id, plazaValue: name })) }),
})

/** Codes of six digits: two for the province, two for its city, two for the county. */
const areaLevels = {
  provinces: { rows: areaList.province_list, known: 0 }, cities: { rows: areaList.city_list, known: 2 },
  area: { rows: areaList.county_list, known: 4 },
}
service('/api/api-form/form/share/formAddress', {
  'POST queryAreaAddress'({ body }: Call<{ level: keyof typeof areaLevels; parentCode: string }>) {
    const { rows, known } = areaLevels[body.level]
    // Only the digits that the parent fixes are compared. For level 'area' with parent '110100',
    // four digits are kept and codes starting with '1101' match. For provinces the prefix is '',
    // which matches all rows, but parentCode must still be a string.
    return Object.entries(rows).filter(([code]) => code.startsWith(body.parentCode.slice(0, known)))
      .map(([AREA_CODE_, AREA_NAME_]) => ({ AREA_CODE_, AREA_NAME_ }))
  },
})

// The module below asks for this same right, so the two roles named here are the ones given the
// entry.
grant([businessRight], 'manager', 'worker')
defineModules('project', [[
  '经营管理', '客户、项目、合同与业绩', 'bms-task/inProgress1', '/pages/subsystem/bms-project/index/index',
  { PERMISSION_KEY_: businessRight },
]])
