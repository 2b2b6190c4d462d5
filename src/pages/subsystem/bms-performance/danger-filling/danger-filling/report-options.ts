import { dangerDictApi, hiddenDangerApi, type UserJobRecord } from '@/api/service/hidden-danger'
import { type Option, toOptions } from '@/utils/options'
import type { ReportForm } from './report-form'
import type { ReportOptions, ReportProfile } from './report-profiles'

/** The check type of each level, by the id of its record, with the code that holds until the server says another. */
const checkTypesOfLevels: Record<number, [recordId: string, code: string]> = {
  1: ['1767436096091877378', 'N-04-MDZC-QY'], 2: ['1767435446509830145', 'W-03-SJJC'],
  3: ['1767435294617305089', 'W-02-SJJC'], 4: ['1767435114488725505', 'W-01-SJJC'],
}
const quickCheckType = 'N-04-MDZC-AJ'
const dictionaries = ['yh_risk_level', 'yh_risk_type', 'yh_punish_type', 'yh_risk_static_status', 'yh_is_train']

const managerJobs = ['50fd244b-e3cd-11ed-adff-0242ac110002', '50fc9bb4-e3cd-11ed-adff-0242ac110002']
const managerJobNames = ['地方公司总经理', '地方公司安全经理']

export const noOptions = (): ReportOptions => ({
  kinds: [], checkTypes: [], levels: [], categories: [], tags: [], statics: [], trainings: [], standards: [],
})

/** A choice under its key, with its text under the same key and "Name"; nothing changes nothing. */
export const choice = (key: string, option?: Option): Partial<ReportForm> => (option ? {
  [key]: String(option.value), [`${key}Name`]: option.text,
} : {})
const withWord = (list: Option[], word = '') => list.find(({ text }) => text.includes(word)) ?? list[0]
const levelOf = (profile: ReportProfile, job?: UserJobRecord) => Number(job?.level ?? profile.noLevel)

/** A kind of checking unit, with the sub-kind that suits the user's job. */
export function kindChanges(profile: ReportProfile, kind?: Option, job?: UserJobRecord): Partial<ReportForm> {
  const level = levelOf(profile, job)
  const list = kind?.children ?? []
  const own = level === 2 ? list.find(({ value }) => value === job?.city)
    : level === 3 ? list.find(({ text }) => text.includes(job!.deptName) && text.includes(job!.orgName.slice(0, 2)))
    : undefined
  return {
    checkUnitTypeSub: '', checkUnitTypeSubName: '', ...choice('checkUnitType', kind),
    ...choice('checkUnitTypeSub', own ?? withWord(list, profile.subKindWords[level - 1])),
  }
}

async function loadKinds(): Promise<Option[]> {
  const kinds = toOptions(await dangerDictApi.queryUnitTypeSub(0), 'dicId', 'name')
  return Promise.all(kinds.map(async kind => ({
    ...kind, children: toOptions(await dangerDictApi.queryUnitTypeSub(kind.value), 'dicId', 'name'),
  })))
}

/** The user's jobs, and the check type of the last one's level. */
async function loadJobs(profile: ReportProfile, isQuick: boolean) {
  const all = await hiddenDangerApi.getUserInfo()
  const jobs = profile.jobs(Array.isArray(all) ? all : [])
  const job = jobs.at(-1)
  const [recordId, ownCode] = checkTypesOfLevels[levelOf(profile, job)] ?? []
  const code = isQuick ? quickCheckType
    : recordId
      && await hiddenDangerApi.getCheckTypeDetail(recordId).then(detail => detail?.code || ownCode, () => ownCode)
  return { jobs, job, code }
}

/**
 * The lists of a report, and what a new one starts with for this user. It fails with any of them: without its list a
 * field can't be filled in, and without the user's job the report would begin as that of another. `onUnit` hears of the
 * user's own unit before the rest has come.
 */
export async function loadReportOptions(profile: ReportProfile, isQuick: boolean, onUnit?: (id: string) => void) {
  const [{ jobs, job, code }, kinds, checkTypes, lists, standards, unit] = await Promise.all([
    loadJobs(profile, isQuick), loadKinds(), dangerDictApi.getCheckTypeDict(),
    dangerDictApi.queryBatchDict(dictionaries), profile.loadStandards(),
    hiddenDangerApi.getDefaultFillUnit().then(own => {
      if (own?.org) onUnit?.(own.org)
      return own
    }),
  ])
  const list = (key: string) => toOptions(lists?.[key], 'value', 'name')
  const options: ReportOptions = {
    kinds, standards, checkTypes: toOptions(checkTypes, 'checkTypeId', 'checkTypePath'),
    levels: list('yh_risk_level'),
    categories: list('yh_risk_type').filter(({ text }) => text !== profile.leavesOutCategory),
    tags: list('yh_punish_type'), statics: list('yh_risk_static_status'), trainings: list('yh_is_train'),
  }

  const ownKind = isQuick && profile.hasSubKind ? '门店自查' : profile.kindWords[levelOf(profile, job) - 1]
  const kind = withWord(kinds, ownKind)
  const containing = (key: string, from: Option[], word: string) =>
    choice(key, from.find(({ text }) => text.includes(word)))
  const defaults: Partial<ReportForm> = {
    ...kindChanges(profile, kind, job),
    ...choice('checkType', options.checkTypes.find(({ value }) => value === code) ?? options.checkTypes[0]),
    ...choice('riskLevel', options.levels.find(({ text }) => text === '一般隐患')
      ?? (profile.presetsLess ? undefined : options.levels[0])),
    ...(!profile.presetsLess && {
      ...containing('riskType', options.categories, '履职'), ...containing('punishType', options.tags, '--'),
    }),
    ...containing('riskStatic', options.statics, '否'), ...containing('trainif', options.trainings, '否'),
    fillUnit: unit?.org ?? '', fillUnitName: unit?.orgName ?? '',
  }
  return {
    options, defaults, job,
    /** Where its own unit is the plaza that it reports on. */
    isOwnPlaza: Boolean(unit?.org) && (isQuick || kind?.text === '门店自查'),
    canRectifyAtOnce: !isQuick
      && jobs.some(({ job: id, jobName }) => managerJobs.includes(id) || managerJobNames.includes(jobName)),
  }
}
