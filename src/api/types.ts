/** What many services say alike. */

/** Which part of a long list is wanted; pages count from 1. */
export interface Paging {
  pageNo: number
  pageSize: number
}

export interface PageQuery<Params = Record<string, string>> extends Paging {
  params: Params
}

export interface PageReply<Row> {
  data: Row[]
  /** The number of all rows. */
  totalCount: number
  totalPage?: number
  pageNo?: number
  pageSize?: number
  /** How many there are of each state, where a list has them. */
  summaryMap?: Record<string, number | string>
}

/** An entry of a dictionary that the server keeps: `name` is what the user reads. */
export interface DictItem {
  name: string
  value: string
  sn?: string
}
