import {
  checkTaskApi, type ControlItem, type PointDevice, type PointKey, type TestAlarm,
} from '@/api/service/check-task'
import { explain, submit } from '@/hooks/submit'
import type { Loaded } from '@/hooks/useLoad'
import { busyWhile, openSheet, showMessage, useIsOnTop } from '@/runtime'
import { bracketed, codeText, joined } from '@/utils/text'
import ItemSheet from './item-sheet.vue'

interface Choice {
  item: ControlItem
  device?: PointDevice
}

interface AlarmCheck {
  point: PointKey
  devices: Loaded<PointDevice[]>
  /** An alarm counts only if the plaza's ledger places it here. */
  isRelated: boolean
  /** The form for the problem behind a wrong alarm, or one that did not come. */
  report: (item: { id: string; controlItemName: string; describe: string }) => unknown
  /** Waits for what the form can't do without, or throws why it did not come. */
  needed: () => Promise<void>
  /** An alarm's address has been checked; a right one has made its item normal. */
  checked: (id: string, isRight: boolean) => void
}

/** Finding the alarms of a test right, wrong or missing. */
export function useAlarmCheck({ point, devices, isRelated, report, needed, checked }: AlarmCheck) {
  const isOnTop = useIsOnTop()
  const devicesOf = ({ pointCode }: TestAlarm) => devices.value.filter(({ alarmPointList }) =>
    alarmPointList?.some(({ pointNumber }) => pointNumber === pointCode))
  const deviceOf = (alarm: TestAlarm) => devicesOf(alarm).at(-1)
  /** Which device an alarm is from is known only once those of the point are there. */
  async function knowsDevices() {
    try {
      if (!devices.isReady) await busyWhile(devices.need)
      return isOnTop()
    } catch (reason) {
      explain(reason, '点位的设备未能加载')
    }
  }

  /** What speaks against an alarm, by the plaza's ledger. */
  async function objectionTo(alarm: TestAlarm): Promise<string | undefined> {
    const type = codeText(alarm.isNeedRelated) === '1' ? 'equipment' : 'point'
    const known = alarm.vekPointId
      ? await busyWhile(() => checkTaskApi.getAlarmPointById(alarm.vekPointId!, type)) : undefined
    if (!known || !Object.keys(known).length) return '不通过，项目构建中无此点位。'
    if (!known.equipmentId) return '不通过，请维护报警点位的设备关系。'
    if (known.compartmentId !== point.pointId || !deviceOf(alarm)) return '不通过，报警点位关联的上级设备不在当前空间内。'
  }

  async function judge(alarm: TestAlarm, isRight: boolean) {
    if (!(await knowsDevices())) return
    try {
      const objection = isRelated && (await objectionTo(alarm))
      if (objection) return showMessage({ type: 'warning', lines: [objection] }, 3000)
    } catch (reason) {
      return explain(reason)
    }
    if (!isOnTop()) return
    const device = deviceOf(alarm)
    const choice = await openSheet<Choice>(ItemSheet, { title: isRight ? '报警正确' : '报警错误', point, device })
    if (!choice) return
    const { id } = choice.item
    const { pointCode, pointDesc, lastTime, controlItemName } = alarm
    await submit('正在保存...', async () => {
      // Nothing says that an alarm is wrong without the problem behind it.
      if (!isRight) await needed()
      await Promise.all([
        checkTaskApi.checkAddressCode({
          id, addressRecord: `${isRight ? '正确' : '错误'}：${joined([bracketed(pointCode) + (pointDesc ?? ''), lastTime], '-')}`,
        }),
        device && checkTaskApi.saveDevCheckStatus({
          devId: device.id, devPoint: pointCode, ...point, checkStatus: isRight ? '1' : '0',
        }),
      ])
      if (isRight) await checkTaskApi.patrolControlItem({ id, patrolResult: '1' })
    }, { then() {
      checked(id, isRight)
      if (!isRight) return report({ id, controlItemName, describe: `${joined([pointCode, pointDesc], ' ')}地址码错误` })
      devicesOf(alarm).forEach(one => (one.status = '1'))
    } })
  }

  async function reportMissing() {
    if (!(await knowsDevices())) return
    const choice = await openSheet<Choice>(ItemSheet, { title: '报警未反馈', point, devices: devices.value })
    if (choice?.device) await report({
      id: choice.item.id, controlItemName: choice.item.controlName, describe: `${choice.device.name}报警未反馈`,
    })
  }
  return { judge, reportMissing }
}
