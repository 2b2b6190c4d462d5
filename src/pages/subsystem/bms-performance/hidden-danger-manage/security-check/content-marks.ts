import dayjs from 'dayjs'
import type { CheckContent, ContentMark } from '@/api/service/security-check'
import { readUser } from '@/utils'
import { dateFormats } from '@/utils/dates'
import { parseJsonList } from '@/utils/json'
import type { CheckPlace } from './check-place'

/** That somebody has checked a content at a position. */
interface LocationRecord {
  location: string
  useId: string
  useName: string
  time: string
}

export function recordAt(location: string): LocationRecord {
  const { userId = '', fullName, account = '' } = readUser()
  const useName = `${fullName}(${account.split('#').at(-1)})`
  return { location, useId: userId, useName, time: dayjs().format(dateFormats.second) }
}

/** Whether a position that is new to a content brings it forward. */
function counts({ checkScope }: CheckContent, { floorCheckType, isNotGeneralCheck }: CheckPlace) {
  if (isNotGeneralCheck === '0') return true
  return isNotGeneralCheck === '1' && (!checkScope?.includes('半覆盖') || floorCheckType === '1')
}

/** What is saved of a content that has been checked at a position: a second time there counts nothing. */
export function markOf(content: CheckContent, place: CheckPlace): ContentMark {
  const [done, total] = (content.checkProcess || `0/${content.checkNum ?? ''}`).split('/')
  const records = parseJsonList<LocationRecord>(content.checkLocationRecords)
  const at = records.findIndex(({ location }) => location === place.name)
  const record = recordAt(place.name)
  const checked = (parseInt(done!) || 0) + (at < 0 && counts(content, place) ? 1 : 0)
  return {
    id: content.id,
    checkLocationRecords: JSON.stringify(
      at < 0
        ? [...records, record]
        : records.map((former, index) => (index === at ? { ...former, ...record } : former)),
    ),
    checkProcess: `${checked}/${total ?? ''}`,
  }
}
