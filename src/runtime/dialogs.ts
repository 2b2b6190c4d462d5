import { type Component, markRaw, reactive, shallowReactive } from 'vue'

export interface ToastOptions {
  icon?: 'success' | 'error'
  position?: 'top' | 'center' | 'bottom'
  duration?: number
}

export interface Message {
  type: 'success' | 'warning' | 'error' | 'loading'
  /** Up to four lines. */
  lines: string[]
}

interface Question {
  title: string
  text: string
  confirmText: string
  /** '' leaves only the confirming button. */
  cancelText: string
  answer: (yes: boolean) => void
}

export interface Sheet {
  id: number
  /** The page that was on top when it opened; 0 for a sheet above every page. */
  page: number
  component: Component
  props: object
  firm: boolean
  answer: (result?: unknown) => void
  goesBack?: () => boolean
}

interface Choice {
  title: string
  items: string[]
  answer: (index: number) => void
}

/** What the root shows above every page. */
export const dialogs = reactive({
  message: null as { type?: Message['type']; lines: string[]; position: ToastOptions['position'] } | null,
  /** The page on top. */
  page: 0,
  /** Pages on their way: until they are there, the one below is out of reach. */
  opening: 0,
})
export const busyTexts = shallowReactive(new Map<symbol, string>())
export const questions = shallowReactive<Question[]>([])
export const choices = shallowReactive<Choice[]>([])
export const sheets = shallowReactive<Sheet[]>([])

let messageTimer = 0
/** One message at a time: the next takes the place of the former. It survives a page change. */
function say(message: NonNullable<typeof dialogs.message>, duration: number): () => void {
  clearTimeout(messageTimer)
  dialogs.message = message
  const mine = dialogs.message
  const close = () => {
    if (dialogs.message === mine) dialogs.message = null
  }
  if (duration) messageTimer = window.setTimeout(close, duration)
  return close
}

/** A short text above all pages. */
export const toast = (text: string, { icon: type, position = 'center', duration = 2000 }: ToastOptions = {}) =>
  void say({ type, lines: [String(text)], position }, duration)

/** The text now stands in the page itself, whose button it must not cover. */
export function unsay(text: string) {
  if (dialogs.message?.lines[0] === text) dialogs.message = null
}

/** A state and up to four lines; `duration` 0 leaves them until the returned function is called. */
export const showMessage = ({ type, lines }: Message, duration = 2000): (() => void) =>
  say({ type, lines: lines.slice(0, 4), position: 'center' }, duration)

/** What the back key ends, by its indicator; any other holds the user. */
const waits = new Map<symbol, () => void>()

/**
 * Blocks taps until the returned function is called, which ends only its own; with a text it goes on with that. The
 * back key calls `stop` until it has gone on, and does nothing otherwise.
 */
export function busy(text = '加载中...', stop?: () => void): (next?: string) => void {
  const mine = Symbol(text)
  busyTexts.set(mine, text)
  if (stop) waits.set(mine, stop)
  return next => {
    waits.delete(mine)
    for (const texts of [busyTexts, coveredBusyTexts].filter(texts => texts.has(mine)))
      if (next === undefined) texts.delete(mine)
      else texts.set(mine, next)
  }
}
/** Only what loads can be left: what is sent holds the user, with all that he waits for within it. */
function stopWaiting() {
  const stops = [...busyTexts.keys()].map(one => waits.get(one))
  if (stops.every(Boolean)) stops.forEach(stop => stop!())
}
let coveredBusyTexts = new Map<symbol, string>()
/** What the user waits for stays below a sign-in, as his pages do, and holds him again when he is back. */
export function coverBusy() {
  coveredBusyTexts = new Map(busyTexts)
  busyTexts.clear()
}
export const uncoverBusy = () => coveredBusyTexts.forEach((text, one) => busyTexts.set(one, text))

const left = {}
/** Whether the user has ended a wait: nothing follows from it, not even what a failure leads to. */
export const isLeft = (reason: unknown) => reason === left

/**
 * For what only loads: the same for as long as a call takes, or until the back key ends the wait. Then it rejects with
 * `{}`, which `explain` passes over. The call itself goes on: what follows from its answer comes after the wait.
 */
export async function busyWhile<T>(call: () => Promise<T>, text?: string): Promise<T> {
  let end = () => {}
  try {
    const stopped = new Promise<never>((_, reject) => (end = busy(text, () => reject(left))))
    return await Promise.race([call(), stopped])
  } finally {
    end()
  }
}

/** False when it has been answered already, as by a second tap. */
function take<T>(list: T[], item: T) {
  const at = list.indexOf(item)
  if (at >= 0) list.splice(at, 1)
  return at >= 0
}

type QuestionOptions = Partial<Pick<Question, 'title' | 'confirmText' | 'cancelText'>>
/**
 * True when the user confirms, false for "no", the back key and a page that goes. A question about one row of several
 * names that row; where its text is given, the `title` does.
 */
export function confirm(text: string, options: QuestionOptions = {}): Promise<boolean> {
  return new Promise(resolve => {
    const question: Question = {
      title: '提示', confirmText: '确定', cancelText: '取消', ...options, text,
      answer(yes) {
        if (take(questions, question)) resolve(yes)
      },
    }
    questions.push(question)
  })
}

/** Position of the item tapped in an action sheet, -1 for none. */
export function choose(items: string[], title = ''): Promise<number> {
  return new Promise(resolve => {
    const choice: Choice = {
      title, items,
      answer(index) {
        if (take(choices, choice)) resolve(index)
      },
    }
    choices.push(choice)
  })
}

let lastSheet = 0
/**
 * Opens a component in a sheet at the bottom of the screen, above its page. It answers by emitting
 * "done" with the result, or nothing when it is closed in any other way. A tap beside a firm sheet
 * leaves it open: for those that hold more work than one tap. One that is `everywhere` lies above all
 * pages, also those that open later.
 */
export function openSheet<Result>(
  component: Component, props: object = {}, { firm = false, everywhere = false } = {},
): Promise<Result | undefined> {
  return new Promise(resolve => {
    const sheet: Sheet = {
      id: ++lastSheet, page: everywhere ? 0 : dialogs.page, component: markRaw(component), props, firm,
      answer(result) {
        if (take(sheets, sheet)) resolve(result as Result | undefined)
      },
    }
    sheets.push(sheet)
  })
}

/**
 * For a sheet of several steps, while it is set up: asked when the back key reaches it; true, it has gone
 * back a step and stays.
 */
export const onSheetBack = (goesBack: () => boolean) => void (sheets.at(-1)!.goesBack = goesBack)

/** A page that opens lies above the sheets of the others; one that closes takes its own along. */
export function showSheetsOf(open: number[]) {
  dialogs.page = open.at(-1)!
  sheets.filter(({ page }) => page && !open.includes(page)).forEach(sheet => sheet.answer())
}

/** Open questions and choices are answered with "no"; the sheets of a page go with it. */
export function dropQuestions() {
  while (questions.length || choices.length) answerNo()
}

export const isSheetSeen = ({ page }: Sheet) => !page || page === dialogs.page

/** The back key belongs to what lies on top: a dialog takes it as "no", and a wait ends where that can. */
export function answerNo(): boolean {
  const sheet = sheets.findLast(isSheetSeen)
  if (questions.length) questions.at(-1)!.answer(false)
  else if (choices.length) choices.at(-1)!.answer(-1)
  else if (busyTexts.size) stopWaiting()
  else if (sheet) sheet.goesBack?.() || sheet.answer()
  else return false
  return true
}
