export interface UpdateLine {
  /** "text": the line was full or the last; "break": the text goes on below. */
  type: 'text' | 'break'
  content: string
}

const wide = 14
const narrow = 7

/** Breaks the description of an update into lines of `maxWidth`; "#" and a written "\n" begin a new one. */
export function splitUpdateLines(description: string, maxWidth: number): UpdateLine[] {
  const text = description.replaceAll('#', '\n').replaceAll('\\n', '\n')
  const lines: UpdateLine[] = []
  let start = 0
  /** Width taken on the line, without the word that is being read. */
  let taken = 0
  let word = 0

  const end = (at: number, type: UpdateLine['type'] = 'text') => {
    lines.push({ type, content: text.slice(start, at) })
    start = type === 'break' ? at + 1 : at
    taken = 0
  }

  for (let at = 0; at < text.length; at++) {
    const char = text[at]!
    if (char === '\n') {
      end(at, 'break')
      word = 0
    } else if (/[A-Za-z0-9]/.test(char)) {
      if (taken + (word + 1) * narrow > maxWidth) {
        // The word moves to the next line, unless it fills this one by itself.
        const wordStart = at - word
        if (wordStart > start) end(wordStart)
        else {
          end(at)
          word = 0
        }
      }
      word++
    } else {
      const width = /[\u4E00-\u9FA5\uFE30-\uFFA0]/.test(char) ? wide : narrow
      if (taken + word * narrow + width > maxWidth) {
        end(at)
        taken = width
      } else taken += word * narrow + width
      word = 0
    }
  }
  if (start < text.length) end(text.length)
  return lines
}
