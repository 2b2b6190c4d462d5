import type { FireOperationRecord } from '@/api/service/fire-operation'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { type Field, isEmptyValue } from '@/utils/fields'
import { applicationSections, peopleSection } from './application'
import { asYesNo, fillIns, isFilledIn } from './fill-ins'

const names = (value: unknown) => String(value).replaceAll(',', '、')
const formats: Record<string, RecordRow['format']> = {
  workPersonDetectSituation: asYesNo, riskAnalysis: names, checkUser: names, copyUser: names,
}

/** What a form asks for, to read. Whatever may be left out is not missed. */
const rowsOf = (fields: Field[]): RecordRow[] => fields.map(({ key, label, kind, when, required, ...more }) => {
  const value = ('textKey' in more && more.textKey) || key
  return {
    label, value, format: formats[key], stacked: kind === 'long',
    when: permit => (when?.(permit) ?? true) && (Boolean(required) || !isEmptyValue(permit[value])),
    ...((kind === 'photos' || kind === 'videos') && { files: 'photos' }),
  }
})

/** The people named for the work are shown by rules of their own. */
export const applicationRows = applicationSections({ plazas: [], dictionaries: {}, isForbidden: () => false })
  .filter(section => section !== peopleSection).map(({ title, fields }) => ({ title, rows: rowsOf(fields) }))
export const examRows = rowsOf(peopleSection.fields).filter(({ files }) => files)

/** What has been recorded on site so far. */
export const fillInRows = (permit: FireOperationRecord) =>
  Object.values(fillIns).filter(fillIn => isFilledIn(fillIn, permit))
    .map(({ title, fields }) => ({ title, rows: rowsOf(fields(permit)) }))
