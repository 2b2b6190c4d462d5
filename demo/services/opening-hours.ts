/*
 * Reads and changes a plaza's opening hours. The reading requests turn the project id into a plaza
 * and pass on what the store of hours returns. Changes come in three kinds and two ways: apply
 * puts one into effect at once, start hands it in with an explanation for approval. Both check the
 * right first, then build the same Change and have it judged before anything is stored.
 */
import dayjs from 'dayjs'
import type { DefaultSetting, Explained, HolidaysSetting } from '../../src/api/service/store-hours.ts'
import {
  applyFor, type Change, customDaysOf, dayOf, defaultHoursOf, defaultSettingOf, holidayHoursOf, holidaysOf, judge,
  settle,
} from '../opening-hours.ts'
import { plazaOfProject } from '../organisation.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'

type Sent<Body = object> = Call<Body & { projectId: string }>
type Settings = {
  /**
   * Ties each kind to the setting of the Change of that kind, so adding a kind to Change also adds
   * its request body here.
   */
  [Kind in Change['kind']]: Extract<Change, { kind: Kind }>['setting'] & { projectId: string; year?: string }
}
const plazaFor = ({ user, body }: Sent) => plazaOfProject(user, body.projectId).id

/**
 * Splits the flat request body: the project id is left out, the year stands beside the setting,
 * and the rest is the setting. The cast is needed because the compiler cannot tell that kind and
 * setting belong together.
 */
const changeIn = (kind: Change['kind'], { projectId: _, year = '', ...setting }: Settings[Change['kind']]) =>
  ({ kind, setting, year }) as unknown as Change

/**
 * The rights use the singular holiday where the kind is holidays. The names built from this must
 * match those granted at the end.
 */
const names = { default: 'default', holidays: 'holiday', custom: 'custom' }
const apply = (kind: Change['kind']) => (call: Call<Settings[Change['kind']]>) => {
  demand(call.user, `${names[kind]}DateSettingApply`)
  const change = changeIn(kind, call.body)
  // The result is not used, so judge can stop a bad change only by throwing, and it must run
  // before settle.
  judge(change)
  settle(plazaFor(call), change)
}
const start = (kind: Change['kind']) => (call: Call<Explained<Settings[Change['kind']]>>) => {
  demand(call.user, `${names[kind]}DateSettingInitiateProcess`)
  // The explanation is taken out here, or it would end up inside the setting.
  const { desc, ...setting } = call.body
  if (!desc) throw refuse('请填写调改说明')
  const change = changeIn(kind, setting)
  judge(change)
  applyFor(call.user, plazaFor(call), change, desc)
}

service('/api/api-construction/construction/core', {
  'POST storeHoursSetting/getStoreHoursSetting'(call: Sent<{ date: string }>) {
    const plazaId = plazaFor(call)
    const first = dayjs(`${call.body.date}-01`)
    // One entry for each day of the month, keyed by date: 2026-02 gives 28, from 2026-02-01 on.
    return Object.fromEntries(Array.from({ length: first.daysInMonth() }, (_, at) => {
      const date = first.add(at, 'day').format('YYYY-MM-DD')
      return [date, dayOf(plazaId, date)]
    }))
  },
  'POST storeHoursSetting/getCustomSettingList': (call: Sent) => customDaysOf(plazaFor(call)),
  'POST defaultStoreHoursSetting/getDefaultStoreHoursSetting': (call: Sent<{ year: string }>): DefaultSetting =>
    defaultSettingOf(plazaFor(call), call.body.year),
  'POST defaultStoreHoursSetting/getDefaultSettingByDate': (call: Sent<{ date: string }>) =>
    ({ ...defaultHoursOf(plazaFor(call), call.body.date), isEmergencyEvent: '0' }),
  'POST holidaysStoreHoursSetting/loadHolidays': (call: Sent<{ year: string; isInitialized: string }>) =>
    holidaysOf(plazaFor(call), call.body.year, call.body.isInitialized === '1'),
  'POST holidaysStoreHoursSetting/getHolidaysStoreHoursSetting': (call: Sent): Partial<HolidaysSetting> | undefined =>
    holidayHoursOf(plazaFor(call)),
  'POST holidaysStoreHoursSetting/getHolidaySettingByDate': (call: Sent) => holidayHoursOf(plazaFor(call)),

  'POST defaultStoreHoursSetting/apply': apply('default'),
  'POST holidaysStoreHoursSetting/apply/:isInitialized': apply('holidays'),
  'POST storeHoursSetting/updateStoreHoursSetting': apply('custom'),
  'POST storeHoursSettingAdjustment/startDefaultStoreHoursSettingProcess': start('default'),
  'POST storeHoursSettingAdjustment/startHolidaysStoreHoursSettingProcess/:isInitialized': start('holidays'),
  'POST storeHoursSettingAdjustment/startStoreHoursSettingProcess': start('custom'),
})

// Workers may open the page and start an approval; applying a change directly is granted to
// managers alone.
grant([
  'project-store-time', 'timeSetting', 'defaultDateSettingInitiateProcess', 'holidayDateSettingInitiateProcess',
  'customDateSettingInitiateProcess',
], 'manager', 'worker')
grant(['defaultDateSettingApply', 'holidayDateSettingApply', 'customDateSettingApply'], 'manager')
