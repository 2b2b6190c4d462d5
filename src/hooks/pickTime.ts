import { askPage } from '@/runtime'
import { toDate } from '@/utils/dates'

interface TimeChoice {
  title?: string
  /** "datetime" to the second, "yearMonth", "year"; anything else: a day. */
  type?: string
  /** What the wheels show first. */
  value?: string
  /** By which other code hears of the answer, as the event `TimePick_<name>`. */
  name?: string
  /** How the answer is written; otherwise "YYYY/MM/DD HH:mm:ss", whatever the wheels were. */
  format?: string
}

let lastName = 0

/** The picked moment; nothing when the user closes the picker. */
export async function pickTime({ title, type, value, name = `pickTime${++lastName}`, format }: TimeChoice = {}) {
  const picked = await askPage<string>(
    'pages/plus/timePick/index', { name, type, format, title, dateSAva: value }, { ok: `TimePick_${name}` },
  )
  return picked && format ? toDate(picked).format(format) : picked
}
