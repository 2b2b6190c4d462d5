import { type Component, markRaw, reactive, shallowReactive } from 'vue'

export interface ToastOptions {
  icon?: 'success' | 'error'
  position?: 'top' | 'center' | 'bottom'
  duration?: number
}

interface Question {
  title: string
  text: string
  confirmText: string
  /** '' leaves only the confirming button. */
  cancelText: string
  answer: (yes: boolean) => void
}

interface Sheet {
  id: number
  /** The page that was on top when it opened. */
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

export interface Message {
  type: 'success' | 'warning' | 'error' | 'loading'
  /** Up to four lines. */
  lines: string[]
}

/** What the root shows above every page. */
export const dialogs = reactive({
  toast: null as ({ text: string } & ToastOptions) | null,
  message: null as Message | null,
  /** The page on top. */
  page: 0,
})
export const busyTexts = shallowReactive(new Map<symbol, string>())
export const questions = shallowReactive<Question[]>([])
export const choices = shallowReactive<Choice[]>([])
export const sheets = shallowReactive<Sheet[]>([])

let toastTimer = 0
/** A short text above all pages; it survives a page change and gives way to the next one. */
export function toast(text: string, options: ToastOptions = {}) {
  clearTimeout(toastTimer)
  dialogs.toast = { text: String(text), position: 'center', ...options }
  toastTimer = window.setTimeout(() => (dialogs.toast = null), options.duration ?? 2000)
}

/** Blocks taps until the returned function is called; each caller ends only its own. */
export function busy(text = '加载中...'): () => void {
  const mine = Symbol(text)
  busyTexts.set(mine, text)
  return () => void busyTexts.delete(mine)
}

/** The same for as long as a call takes. */
export const busyWhile = <T>(call: () => Promise<T>, text?: string): Promise<T> => {
  const end = busy(text)
  return call().finally(end)
}

let messageTimer = 0
/** A box with a state and up to four lines; `duration` 0 leaves it until the returned function is called. */
export function showMessage(message: Message, duration = 2000): () => void {
  clearTimeout(messageTimer)
  dialogs.message = { ...message, lines: message.lines.slice(0, 4) }
  const mine = dialogs.message
  const close = () => {
    if (dialogs.message === mine) dialogs.message = null
  }
  if (duration) messageTimer = window.setTimeout(close, duration)
  return close
}

type QuestionOptions = Partial<Pick<Question, 'title' | 'confirmText' | 'cancelText'>>
/** True when the user confirms, false for "no", the back key and a page that goes. */
export function confirm(text: string, options: QuestionOptions = {}): Promise<boolean> {
  return new Promise(resolve => {
    const question: Question = {
      title: '提示', confirmText: '确定', cancelText: '取消', ...options, text,
      answer(yes) {
        questions.splice(questions.indexOf(question), 1)
        resolve(yes)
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
        choices.splice(choices.indexOf(choice), 1)
        resolve(index)
      },
    }
    choices.push(choice)
  })
}

let lastSheet = 0
/**
 * Opens a component in a sheet at the bottom of the screen, above its page. It answers by emitting
 * "done" with the result, or nothing when it is closed in any other way. A tap beside a firm sheet
 * leaves it open: for those that hold more work than one tap.
 */
export function openSheet<Result>(
  component: Component,
  props: object = {},
  { firm = false } = {},
): Promise<Result | undefined> {
  return new Promise(resolve => {
    const sheet: Sheet = {
      id: ++lastSheet, page: dialogs.page, component: markRaw(component), props, firm,
      answer(result) {
        sheets.splice(sheets.indexOf(sheet), 1)
        resolve(result as Result | undefined)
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
export function followPages(open: number[]) {
  dialogs.page = open.at(-1)!
  sheets.filter(({ page }) => !open.includes(page)).forEach(sheet => sheet.answer())
}

/** What a page has asked goes with it. */
export function dropDialogs() {
  while (questions.length || choices.length) answerNo()
  followPages([0])
}

/** The back key belongs to an open dialog first, which takes it as "no". */
export function answerNo(): boolean {
  const sheet = sheets.findLast(({ page }) => page === dialogs.page)
  if (questions.length) questions.at(-1)!.answer(false)
  else if (choices.length) choices.at(-1)!.answer(-1)
  else if (sheet) sheet.goesBack?.() || sheet.answer()
  else return busyTexts.size > 0
  return true
}
