import { askPage } from '@/runtime'

interface TimeChoice {
  title?: string
  /** "datetime" to the second, "yearMonth", "year"; anything else: a day. */
  type?: string
  /** What the wheels show first. */
  value?: string
}

let lastName = 0

/** The picked moment as "YYYY/MM/DD HH:mm:ss", whatever its wheels were; nothing when the user closes the picker. */
export function pickTime({ title, type, value }: TimeChoice = {}) {
  const name = `pickTime${++lastName}`
  return askPage<string>(
    'pages/plus/timePick/index', { name, type, title, dateSAva: value }, { ok: `TimePick_${name}` },
  )
}
