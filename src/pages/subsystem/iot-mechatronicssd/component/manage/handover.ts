import { mechatronicsApi } from '@/api/service/mechatronics'
import { sheetForm } from '@/hooks/usePageForms'
import { readUser } from '@/utils'
import { toDate } from '@/utils/dates'
import { toOptions } from '@/utils/options'

export const moment = () => toDate().format('YYYYMMDDHHmmss')

/** What the one who goes off duty leaves to the next one. */
export function handoverForm(projectId: string, after: () => unknown) {
  const { account = '', fullName = '' } = readUser()
  const who = { userId: account, personId: account }
  const form = sheetForm(
    '新建交接班记录',
    { fullName, time: '', shiftType: '', shiftName: '', handoverContent: '', handoverAlarm: '', remark: '' },
    [
      { key: 'fullName', label: '交班人', kind: 'read' },
      { key: 'time', label: '交班时间', kind: 'read', format: () => toDate().format('YYYY.MM.DD HH:mm:ss') },
      {
        key: 'shiftType', textKey: 'shiftName', label: '班次', kind: 'choice', star: true,
        source: async () => toOptions(
          await mechatronicsApi.getListShiftTypeData({ projectId, ...who }), 'shiftType', 'shiftName',
        ),
      },
      { key: 'handoverContent', label: '交接内容', kind: 'long', star: true, max: Infinity },
      { key: 'handoverAlarm', label: '报警交接内容', kind: 'long', max: Infinity },
      { key: 'remark', label: '备注', kind: 'long', max: Infinity },
    ],
    ({ handoverContent, handoverAlarm, remark, shiftType }) => mechatronicsApi.saveHandoverRecord({
      projectId, handoverPersonId: account, handoverContent, handoverAlarm, remark, handoverTime: moment(), ...who,
      ...(shiftType && { shiftType }),
    }),
    { done: '确认', again: '重置', after },
  )
  const isChanged = () => JSON.stringify(form.model.value) !== JSON.stringify(form.start)
  return { ...form, loses: () => (isChanged() ? '交接班记录尚未提交，确定离开吗？' : undefined) }
}
