import { customerApi, type CustomerBody, type CustomerDetail } from '@/api/service/business'
import { Refusal } from '@/hooks/submit'
import { defineForm } from '@/utils/fields'
import type { Option } from '@/utils/options'
import { loadWords } from './words'

/** A type, not an interface: forms are records to their fields. */
export type CustomerForm = {
  customerCode: string
  customerName: string
  workType: string
  industry: string
  customerType: string
  customerAddress: string
}

const filled = ({
  CUSTOMER_NO_, CUS_NAME_, CUS_TYPE_, INDUSTRY_TYPE_, CUS_LEVEL_, CUS_ADDRESS_,
}: Partial<CustomerDetail>): CustomerForm => ({
  customerCode: CUSTOMER_NO_ ?? '', customerName: CUS_NAME_ ?? '', workType: CUS_TYPE_ ?? '',
  industry: INDUSTRY_TYPE_ ?? '', customerType: CUS_LEVEL_ ?? '', customerAddress: CUS_ADDRESS_ ?? '',
})

export async function loadCustomer(id: string) {
  const known = await customerApi.getCustomerDetail({ ID_: id })
  if (!known) throw new Refusal('没有找到该客户')
  return filled(known)
}

/** What the form needs: its choices, and the customer, or the number for a new one. */
export async function startCustomer(id?: string) {
  const words = await loadWords(['M_CusType', 'M_IndustryType', 'M_CusLevel'])
  if (id) return { words, form: await loadCustomer(id) }
  return { words, form: filled({ CUSTOMER_NO_: (await customerApi.getFlowNo({}))?.CUS_NO_ }) }
}

/** The step that asks for a customer. */
export const customerStep = (words: Option[][]) => ({ key: 'customer', fields: customerFields(words), bare: true })

const customerFields = ([types = [], industries = [], levels = []]: Option[][]) => defineForm<CustomerForm>([
  { key: 'customerCode', label: '客户编码', required: true, readonly: true },
  { key: 'customerName', label: '客户名称', required: true },
  { key: 'workType', label: '单位类别', kind: 'choice', options: types, required: true },
  { key: 'industry', label: '所属行业', kind: 'choice', options: industries, required: true },
  { key: 'customerType', label: '客户类型', kind: 'choice', options: levels, required: true },
  { key: 'customerAddress', label: '客户地址', required: true },
])

export const customerBody = (form: CustomerForm): Omit<CustomerBody, 'ID_'> => ({
  CUS_NO_: form.customerCode, CUS_NAME_: form.customerName, CUS_TYPE_: form.workType, INDUSTRY_TYPE_: form.industry,
  CUS_LEVEL_: form.customerType, CUS_ADDRESS_: form.customerAddress,
})
