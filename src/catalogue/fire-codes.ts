/** `fireStatus` of the alarm lists. */
export const alarmStates = { pending: '0', filling: '1', done: '2', answered: '3', awaited: '4' } as const
/** `faultStatus` of the fault lists. */
export const faultStates = { pending: '0', repairing: '1', done: '2' } as const

export const fireTypes: Record<string, string | undefined> = {
  '0': '误报火警', '1': '测试火警', '2': '确认火警', '3': '自动火警', '4': '疑似火警', '5': '预警',
}
export const reportStatuses: Record<string, string | undefined> = { '0': '未填报', '1': '已填报' }
