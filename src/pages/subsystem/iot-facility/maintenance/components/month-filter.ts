/*
 * Keeps the month and the name that a list is filtered by; a picked month is stored before
 * `reload` runs, so that `query` already gives it.
 */
import { reactive, ref } from 'vue'
import { pickDate } from '@/hooks/pick'
import { useSearch } from '@/hooks/useSearch'
import { toDate } from '@/utils/dates'

const thisMonth = () => toDate().format('YYYY-MM')

/** A month, this one at first, and a part of the buildings' names. */
export function useMonthFilter(reload: () => unknown) {
  const month = ref(thisMonth())
  const search = useSearch(reload)
  return reactive({
    month, search,
    query: () => ({ effectiveTime: month.value, buildingName: search.text.trim() }),
    // Worked out on each call, so a page left open past the turn of the month no longer takes the
    // old one for now.
    isNow: () => month.value === thisMonth(),
    async pick() {
      const picked = await pickDate(month.value, { unit: 'month', title: '选择月份' })
      if (!picked) return
      month.value = picked
      reload()
    },
  })
}
