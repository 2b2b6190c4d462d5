import type { LedgerQuery, Params, Point } from '@/api/service/ledger'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { Refusal } from '@/hooks/submit'
import type { Field } from '@/utils/fields'
import type { Option, OptionSource } from '@/utils/options'

/** What has been chosen, by the key of the choice. */
export type Choices = Record<string, Option[]>

/** A choice that narrows the points of a ledger. */
export interface Chooser {
  key: string
  label: string
  title: string
  /** Asks for what is searched. */
  search: string
  /** The name of its first level. */
  top?: string
  single?: boolean
  /** A search heeds the case of letters: where points are chosen for an adjustment, or everywhere. */
  exact?: 'choosing' | true
  /** Asks for a choice where points are chosen for an adjustment. */
  needed?: string
  /** What is missing for it. */
  needs?: (choices: Choices) => string | undefined
  source: (choices: Choices) => OptionSource
  params: (chosen: Option[], isChoosing: boolean) => Params
  /** Emptied in the ledger's list when this is chosen anew. */
  clears?: string
}

/** A point as a list shows it. */
export interface PointRow {
  id: string
  title: string
  parts: string[]
}

/** A step on the way down to the points of a ledger. */
export type Level = (path: Option[]) => Promise<Option[]>

/** One of the two ledgers, as far as its pages differ. Points are read in the fields that adjustments keep. */
export interface Ledger {
  /** As adjustments name it. */
  kind: 'equipment' | 'point'
  root: 'pages/subsystem/bms-construction/deviceManager' | 'pages/subsystem/bms-construction/deviceAlarm'
  titles: { list: string; detail: string; editing: string }
  /** The list asks for page 1 with a growing size, and loads what it browses whenever it is shown. */
  grows: boolean

  list: (query: LedgerQuery) => Promise<Point[]>
  /** One of the ledger, or of an adjustment. */
  read: (id: string, isTemp: boolean) => Promise<Point>
  temps: (query: LedgerQuery) => Promise<Point[] | null>
  save: (point: Point) => Promise<unknown>
  remove: (id: string) => Promise<unknown>
  /** Puts points of the ledger into an adjustment. */
  copy: (ids: string[], adjustmentId: string) => Promise<unknown>

  /** How the list shows a point … */
  listed: (point: Point) => PointRow
  /** … and how adjustments do. */
  card: (point: Point) => [title: string | undefined, ...parts: (string | undefined)[]]
  rows: RecordRow[]

  /** A query without any filter, in the order in which it is sent. */
  params: () => Params
  choosers: Chooser[]
  /** What the filter page has chosen leaves the ticks of the choosers as they were. */
  keepsTicks: boolean
  /** It leaves the search field as it was, too, whose text counts again with the next choice or search. */
  keepsText: boolean
  top: string
  levels: Level[]
  /** What the way down says of the query. */
  browse: (path: Option[]) => Params
  /** How many points lie below each option of the first level. */
  counts?: () => Promise<Record<string, number>>
}

export const pageQuery = (pageNo: number, pageSize: number, params: Params, sortOrder = ''): LedgerQuery =>
  ({ pageNo, pageSize, sortField: '', sortOrder, params })
/** A record that is not there is no empty one. */
export function found<Row>(record: Row | null | undefined): Row {
  if (!record) throw new Refusal('该点位不存在')
  return record
}
export const idsOf = (chosen: Option[]) => chosen.map(({ value }) => value).join(',')

export type { Field, Params, Point }

/** For lists whose size doubles with each page, all of whose rows come each time. */
const sizeOf = (page: number) => 10 * 2 ** (page - 1)
export const doubled = {
  replace: true, sizeOf, more: (_: unknown, page: number, rows: unknown[]) => rows.length >= sizeOf(page),
}
