import { parseJsonList } from '@/utils/json'

export interface BlockFile {
  fileName: string
  downloadUrl: string
}

export interface Cell {
  /** Set for a cell of attachments. */
  type?: string
  content?: string
  files?: BlockFile[]
}

interface ValueBlock {
  type: 'kv_table'
  subTitle?: string
  rows: (Cell & { key: string })[]
}

interface TableBlock {
  type: 'cap_table'
  subTitle?: string
  titles?: { content: string }[] | null
  rows?: { cells?: Cell[] | null }[] | null
}

export type Block = ValueBlock | TableBlock

/** Other kinds of blocks are not for the phone. */
export const blocksOf = (info: unknown) =>
  parseJsonList<Block>(info).filter(block => block?.type === 'kv_table' || block?.type === 'cap_table')

const marks: Record<string, string> = {
  "<span class='finished'></span>": 'success', "<span class='arrow'></span>": 'arrow',
}

/** The service marks passed steps and the way on inside its text; everything else stays text. */
export const marksOf = (content: unknown = ''): { text?: string; mark?: string }[] =>
  String(content ?? '')
    .split(/(<span class='(?:finished|arrow)'><\/span>)/)
    .filter(Boolean).map(part => (marks[part] ? { mark: marks[part] } : { text: part }))

export function tableOf({ titles, rows }: TableBlock) {
  const columns = (titles ?? []).map(({ content: title }, at) => ({ key: `col_${at}`, slot: `col_${at}`, title }))
  return {
    columns,
    rows: (rows ?? []).map(({ cells }) => Object.fromEntries(columns.map(({ key }, at) => [key, cells?.[at]]))),
  }
}
