import { securityCheckApi } from '@/api/service/security-check'
import type { DangerKeys } from '@/components/danger-places/danger-places.vue'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'

interface CheckOption {
  label: string
  value: string
  /** The cluster that a check type belongs to. */
  pLabel?: string
}
/** By which a check's codes are read; the inspected types are those of its own cluster. */
export type CheckOptions = Record<'checkType' | 'checkWay' | 'inspectedType', CheckOption[]>

async function loadCheckOptions(cluster: string): Promise<CheckOptions> {
  const [types, ways, inspected] = await Promise.all([
    securityCheckApi.getCheckTypeCluster(),
    securityCheckApi.getSecurityCheckDicByType({ params: { Q_DIC_TYPE__S_EQ: 'checkWay' } }),
    securityCheckApi.getDicByCheckTypeCluster({ params: { Q_CHECK_TYPE_CLUSTER__S_EQ: cluster } }),
  ])
  return {
    checkType: (types ?? []).map(({ checkType: label, checkTypeClusterName: pLabel, checkTypeCluster: value }) =>
      ({ label, pLabel, value })),
    checkWay: (ways ?? []).map(({ busAttr: label, id: value }) => ({ label, value })),
    inspectedType: (inspected ?? []).map(({ checkType: label, checkTypeId: value }) => ({ label, value })),
  }
}

/** What an unknown code is called, too. */
export const optionLabel = (
  options: CheckOptions | undefined, value: string, field: 'label' | 'pLabel' = 'label',
  list: keyof CheckOptions = 'checkType',
) => options?.[list].find(option => option.value === value)?.[field] ?? '检查'

interface CheckBase {
  inspectedTimeSlotStart: string | null
  inspectedType: string
  checkTypeCluster: string
  inspectedWay: string
}

/** A check as its approvers read it: names in place of codes, and the process after its month and type. */
export async function readCheck<Base extends CheckBase>(base: Base, ending = '') {
  const options = await loadCheckOptions(base.checkTypeCluster)
  const [, month = ''] = base.inspectedTimeSlotStart?.split('-') ?? []
  return {
    options,
    record: {
      ...base, processName: `${month}月份${optionLabel(options, base.inspectedType)}${ending}`,
      typeName: optionLabel(options, base.inspectedType, 'label', 'inspectedType'),
      clusterName: optionLabel(options, base.checkTypeCluster, 'pLabel'),
      wayName: optionLabel(options, base.inspectedWay, 'label', 'checkWay'),
    },
  }
}

export const checkRows: RecordRow[] = [
  { label: '流程名称', value: 'processName', lead: true }, { label: '检查/申请人', value: 'inspectedByName' },
  { label: '检查类型', value: 'typeName' }, { label: '检查分类', value: 'clusterName' },
  { label: '检查方式', value: 'wayName' }, { label: '检查广场', value: 'plazaName' },
  { label: '检查开始日期', value: 'inspectedTimeSlotStart' }, { label: '检查结束日期', value: 'inspectedTimeSlotEnd' },
]
/** With who answers for what was found. */
export const punishedRows: RecordRow[] = [
  ...checkRows, { label: '责任岗位', value: 'rectifyPositionName' }, { label: '责任人', value: 'rectifyUserName' },
]

/** Lists of dangers, by position type and by classification. */
export const placeKeys: DangerKeys = {
  group: 'positionType', place: 'riskAddress', count: 'questionNum', isNumber: true, danger: 'riskTail',
}
export const classKeys: DangerKeys = {
  group: 'riskType', place: 'riskTail', count: 'questionNum', isNumber: true, danger: 'riskAddress',
}
