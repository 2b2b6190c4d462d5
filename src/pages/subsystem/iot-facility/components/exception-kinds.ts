import type { FirePage, FireReply } from '@/api/service/fire-monitor'
import { type PumpException, type WaterException, waterPumpApi } from '@/api/service/water-pump'
import { useTabs } from '@/hooks/useTabs'
import { codeText } from '@/utils/text'

type Ask = (building: string, state: string, page: number, rows: number) =>
  Promise<FireReply<FirePage<PumpException | WaterException> | null>>
const askPumps: Ask = (building, state, page, rows) => waterPumpApi.getPumpException(building, page, rows, state)
const askWater: Ask = waterPumpApi.waterProcessedList

/** In what the exceptions of pumps and of the fire water differ. */
export const exceptionKinds = {
  pump: {
    ask: askPumps, area: 'pages/subsystem/iot-facility/water-pump',
    pendingRight: 'waterPumpAbnormalPendingList', doneRight: 'waterPumpAbnormalProcessedList',
    module: '1', storedAs: 'waterPumpItem', right: 'waterPumpAbnormaldealing', title: '水泵详情', refused: '保存不成功',
    types: ['断电', '手动', '运行', '设备故障', '设备离线'],
  },
  water: {
    ask: askWater, area: 'pages/subsystem/iot-facility/water',
    pendingRight: 'waterAbnormalPendingList', doneRight: 'waterAbnormalProcessedList',
    module: '0', storedAs: 'waterInfo', right: 'waterAbnormaldealing', title: '水压详情', refused: '',
    types: ['水压过高', '水压过低', '液位过高', '液位过低', '设备故障', '设备离线', '分析异常', '管网降压'],
  },
} as const
export type ExceptionKind = keyof typeof exceptionKinds

/** An exception as the list hands it to its detail page. */
export type ListedException = (PumpException | WaterException) & { expectionTypeVal?: { name: string } }
export const withType = <Row extends { exceptionType?: string }>(kind: ExceptionKind, row: Row) => {
  const exceptionType = codeText(row.exceptionType)
  const name = exceptionType && exceptionKinds[kind].types[Number(exceptionType)]
  return { ...row, exceptionType, ...(name && { expectionTypeVal: { name } }) }
}

/** The tab of exceptions, and those below it. */
export function exceptionRights(kind: ExceptionKind): string[] {
  const { pendingRight, doneRight } = exceptionKinds[kind]
  return [pendingRight, doneRight]
}
export const useExceptionStates = (kind: ExceptionKind) => useTabs([
  { title: '未处理', right: exceptionKinds[kind].pendingRight, state: '0' },
  { title: '已处理', right: exceptionKinds[kind].doneRight, state: '1' },
])

/** Pipes lose pressure because water runs, or because of a false report: which, has to be proved. */
export const isPressureDrop = (kind: ExceptionKind, { exceptionType }: { exceptionType: string }) =>
  kind === 'water' && exceptionType === '7'
export const causes = ['真实跑水', '异常误报'] as const
export type Cause = (typeof causes)[number]

export const overdueText = (overTime = '') => (parseFloat(overTime) > 0 ? `已超时${parseFloat(overTime)}分钟` : undefined)
