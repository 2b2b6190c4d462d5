export type OptionValue = string | number

/** One choice. Its own record stays at hand for pages that need more of it. */
export interface Option<Record = unknown> {
  value: OptionValue
  text: string
  /** A second line. */
  hint?: string
  children?: Option<Record>[]
  record?: Record
}

/** What a sheet asks for next: the level below `parent`, or what `keyword` finds, page by page from 1. */
export interface OptionQuery<Record = unknown> {
  parent?: Option<Record>
  /** From the top down to `parent`. */
  path: Option<Record>[]
  keyword: string
  page: number
}

/** Options that come by level, by search or by page. A row with `children`, if only an empty list, opens its level. */
export type OptionSource<Record = unknown> = (
  query: OptionQuery<Record>,
) => Promise<Option<Record>[] | { options: Option<Record>[]; hasMore: boolean }>

/** Services name their lists differently: `toOptions(rows, 'pkId', 'shortName')`. */
export const toOptions =
  <Row extends object>(rows: Row[] | null | undefined, value: keyof Row, text: keyof Row): Option<Row>[] =>
    (rows ?? []).map(record => ({ value: record[value] as OptionValue, text: String(record[text] ?? ''), record }))
