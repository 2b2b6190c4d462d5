import type { PumpException, WaterException } from '@/api/service/water-pump'
import { codeText } from '@/utils/text'

/** In what the exceptions of pumps and of the fire water differ. */
export const exceptionKinds = {
  pump: {
    module: '1', storedAs: 'waterPumpItem', right: 'waterPumpAbnormaldealing', title: '水泵详情', refused: '保存不成功',
    types: ['断电', '手动', '运行', '设备故障', '设备离线'],
  },
  water: {
    module: '0', storedAs: 'waterInfo', right: 'waterAbnormaldealing', title: '水压详情', refused: '',
    types: ['水压过高', '水压过低', '液位过高', '液位过低', '设备故障', '设备离线', '分析异常', '管网降压'],
  },
} as const
export type ExceptionKind = keyof typeof exceptionKinds

/** An exception as the list hands it to its detail page. */
export type ListedException = (PumpException | WaterException) & { expectionTypeVal?: { name: string } }
export const withType = <Row extends PumpException | WaterException>(kind: ExceptionKind, row: Row) => {
  const exceptionType = codeText(row.exceptionType)
  const name = exceptionType && exceptionKinds[kind].types[Number(exceptionType)]
  return { ...row, exceptionType, ...(name && { expectionTypeVal: { name } }) }
}

/** Pipes lose pressure because water runs, or because of a false report: which, has to be proved. */
export const isPressureDrop = (kind: ExceptionKind, { exceptionType }: { exceptionType: string }) =>
  kind === 'water' && exceptionType === '7'
export const causes = ['真实跑水', '异常误报'] as const
export type Cause = (typeof causes)[number]

export const overdueText = (overTime = '') => (parseFloat(overTime) > 0 ? `已超时${parseFloat(overTime)}分钟` : undefined)
