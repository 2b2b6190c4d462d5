import { categoryCodes, type CategoryCode } from '../src/catalogue/module-categories.ts'
import type { ModuleEntry } from '../src/catalogue/modules.ts'
import { table } from './store.ts'

type Seed = [name: string, subtitle: string, icon: string, address: string, more?: Partial<ModuleEntry>]

/** The pictures that the app carries. */
const pictures = Object.keys(import.meta.glob('../public/static/common/img/**/*.png', { query: '?url' }))

/** The same for the same module after every start, since the user's own selection names it. */
function fixedId(text: string) {
  const digits = [...text].reduce((sum, char) => (sum * 131n + BigInt(char.charCodeAt(0))) % 10n ** 16n, 7n)
  return `170${String(digits).padStart(16, '0')}`
}

const defined: ModuleEntry[] = []
export const modules = table<ModuleEntry>(() => defined.map(entry => ({ ...entry })))

/**
 * The modules of an area, through which its pages are reached from the home tab: every page that no other page
 * opens has one. A web address belongs to the server itself.
 */
export function defineModules(category: CategoryCode, seeds: Seed[]) {
  if (!categoryCodes.includes(category)) throw new Error(`No category of the home tab: ${category}`)
  const rows = seeds.map(([name, subtitle, icon, address, more]): ModuleEntry => {
    const picture = `/common/img/${icon}.png`
    if (!pictures.some(path => path.endsWith(picture))) throw new Error(`No such picture: ${picture}`)
    return {
      ID_: fixedId(category + name), BELONG_APPLICATION_: category, MODULE_NAME_: name, SUB_TITLE_: subtitle,
      FILE_PATH_: `/static${picture}`, MODULE_TYPE_: '1', ACCESS_ADDRESS_: address, IS_DEFAULT_: 'false',
      PERMISSION_KEY_: '', ...more,
    }
  })
  // An edited area takes the place of its former self.
  for (const list of [defined, modules]) for (const row of rows) {
    const at = list.findIndex(({ ID_ }) => ID_ === row.ID_)
    list.splice(at < 0 ? list.length : at, at < 0 ? 0 : 1, { ...row })
  }
}

const always = { IS_DEFAULT_: 'true' }
const dangers = '/pages/subsystem/bms-performance/danger-filling'

defineModules('security_duty', [
  [
    '隐患填报', '拍照上报现场隐患', 'bms-performance/yinhuantianbao', `${dangers}/danger-filling/danger-filling-v2`,
    { ...always, PERMISSION_KEY_: 'dangerFilling' },
  ],
  [
    '隐患管理', '待办、确认与查询', 'bms-performance/xunjian', `${dangers}/danger-manager/danger-manager`,
    { ...always, PERMISSION_KEY_: 'dangerManager' },
  ],
  [
    '重大隐患统计', '各大区、城市公司重大隐患', 'bms-performance/baobiao',
    `${dangers}/important-danger-statistics/important-danger-statistics`,
    { PERMISSION_KEY_: 'importantDangerStatistics' },
  ],
  [
    '疑似虚假隐患', '虚假填报的年度统计', 'bms-performance/renyuandangan', `${dangers}/danger-cheat/danger-cheat`,
    { PERMISSION_KEY_: 'dangerCheat' },
  ],
  [
    '隐患填报（旧版）', '按原有表单上报', 'bms-performance/baoxiu', `${dangers}/danger-filling/danger-filling`,
    { PERMISSION_KEY_: 'dangerFilling' },
  ],
])
defineModules('task', [
  ['消息中心', '各系统发来的提醒', 'iot-facility/index/gwrz', '/pages/main-platform/module/message/list', always],
])
defineModules('appTrain', [[
  '安全微课堂', '每天五分钟，学一个知识点', 'bms-performance/sanguanyisuo', '/mp-static/course.html',
  { ...always, MODULE_TYPE_: '2' },
]])
// Whoever may see no case is told so by the page.
defineModules('aiQuality', [[
  'AI品质巡检', '投诉与建议的分派和处理', 'iot-facility/index/spjc', '/pages/subsystem/bms-quality/ai-quality/list',
]])
