import type { AccidentReport } from '@/api/service/accident'
import type { DictItem } from '@/api/types'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { timeText } from '@/utils/dates'
import { formatFileSize } from '@/utils/files'
import { attachedFrom, openAttached } from './attached'

const moments = ['happenTime', 'handleTime', 'surveyEndTime']
const format = (value: unknown) => timeText(value)

/** Rows by label and key; moments are written out to the second. */
export const rowsOf = (pairs: [label: string, value: string][], empty?: string): RecordRow[] =>
  pairs.map(([label, value]) => ({ label, value, empty, ...(moments.includes(value) && { format }) }))

/** Rows that name the files of a list; a tap opens one. */
export const fileRowsOf = (pairs: [label: string, key: string][], empty?: string): RecordRow[] =>
  pairs.map(([label, key]) => ({
    label, empty, value: record => attachedFrom(record[key]),
    format: file => {
      const { fileName, size } = file as { fileName: string; size?: number }
      return `${fileName} ${formatFileSize(size ?? 0)}`
    },
    press: (record, index) => openAttached(attachedFrom(record[key]), index, 'online'),
  }))

/** The dictionary holds numbers or their texts. */
export const lossUnitOf = ({ eventLossUnit }: Partial<AccidentReport>, losses: DictItem[]) =>
  losses.find(({ value }) => String(value) === String(eventLossUnit))?.name
