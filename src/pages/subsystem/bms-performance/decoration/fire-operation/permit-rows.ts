import type { FireOperationRecord } from '@/api/service/fire-operation'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import type { Field } from '@/utils/fields'
import { applicationSections } from './application'
import { asYesNo, fillIns, isFilledIn } from './fill-ins'

const names = (value: unknown) => String(value).replaceAll(',', '、')
const formats: Record<string, RecordRow['format']> = {
  workPersonDetectSituation: asYesNo, riskAnalysis: names, checkUser: names, copyUser: names,
}

/** What a form asks for, to read. */
const rowsOf = (fields: Field[]): RecordRow[] => fields.map(({ key, label, kind, when, ...more }) => ({
  label, when, format: formats[key], value: ('textKey' in more && more.textKey) || key, stacked: kind === 'long',
  ...((kind === 'photos' || kind === 'videos') && { files: 'photos' }),
}))

/** The application; the last section, of the people named for the work, has rules of its own. */
export const applicationRows = applicationSections({ plazas: [], dictionaries: {}, isForbidden: () => false })
  .slice(0, -1).map(({ title, fields }) => ({ title, rows: rowsOf(fields) }))

/** What has been recorded on site so far. */
export const fillInRows = (permit: FireOperationRecord) =>
  Object.values(fillIns).filter(fillIn => isFilledIn(fillIn, permit))
    .map(({ title, fields }) => ({ title, rows: rowsOf(fields(permit)) }))
