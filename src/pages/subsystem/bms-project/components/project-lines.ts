/** What every page says of a project first. */
export const projectLines = [
  { label: '项目名称:', value: 'PROJECT_NAME_' as const },
  { label: '单位类别:', value: 'CUS_TYPE_NAME_' as const },
  { label: '客户对接人:', value: 'CONTACTS_' as const },
  { label: '对接人电话:', value: 'PHONE_' as const },
  { label: '首次联系时间:', value: 'CONTACT_DATE_' as const },
  { label: '项目状态:', value: 'STATUS_NAME_' as const, marked: true },
]
