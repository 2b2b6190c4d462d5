import { reactive } from 'vue'
import { fireMonitorApi } from '@/api/service/fire-monitor'
import { Refusal } from '@/hooks/submit'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { type Option, toOptions } from '@/utils/options'

const organisations = async (level: number, parentId: string | number = '') =>
  toOptions(await fireMonitorApi.queryOrgManageByLevel({ level, parentId: String(parentId) }), 'orgId', 'shortName')

export interface FilterLevel {
  title: string
  /** As the server counts the levels of the organisation. */
  level: number
  options: Loaded<Option[]>
  chosen?: Option
}

/** Formats, their regions and the city companies in these: each level loads when one above it is chosen. */
export function useOrganisationFilter() {
  const below = (title: string, level: number, above: () => Option | undefined): FilterLevel => reactive({
    title, level, chosen: undefined,
    options: useLoad(parent => organisations(level, parent!.value), [], { on: above, when: Boolean }),
  })
  const formats: FilterLevel =
    reactive({ title: '业态', level: 4, chosen: undefined, options: useLoad(() => organisations(4), [], { lazy: true }) })
  const regions = below('大区', 3, () => formats.chosen)
  const cities = below('城市公司', 2, () => regions.chosen)
  const levels = [formats, regions, cities]

  return {
    levels,
    /** A choice empties the levels below. */
    choose(level: FilterLevel, option: Option) {
      level.chosen = option
      levels.slice(levels.indexOf(level) + 1).forEach(lower => (lower.chosen = undefined))
    },
    /** Loads the formats; rejects when that fails. */
    async start() {
      await formats.options.reload()
      if (formats.options.isFailed) throw new Refusal(formats.options.why, true)
    },
    isReady: () => formats.options.isReady,
    /** The lowest unit that is chosen. */
    query(): { level?: number; parentId?: string } {
      const lowest = levels.findLast(({ chosen }) => chosen)
      return lowest ? { level: lowest.level, parentId: String(lowest.chosen!.value) } : {}
    },
    names: () => levels.flatMap(({ title, chosen }) => (chosen ? [`${title}：${chosen.text}`] : [])),
  }
}
export type OrganisationFilter = ReturnType<typeof useOrganisationFilter>
