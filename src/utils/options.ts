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

/** Services name their lists differently: `toOptions(rows, 'pkId', 'shortName')`. */
export const toOptions =
  <Row extends object>(rows: Row[] | null | undefined, value: keyof Row, text: keyof Row): Option<Row>[] =>
    (rows ?? []).map(record => ({ value: record[value] as OptionValue, text: String(record[text] ?? ''), record }))
