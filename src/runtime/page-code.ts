import { tabItems } from '@/pages'

/** The files that each page's code consists of; a build writes them beside the app. */
interface PageFiles {
  files: string[]
  pages: Record<string, number[]>
}
let known: PageFiles = { files: [], pages: {} }

/**
 * Asks for all files of a page at once. Left to themselves they come one after the other, each naming the
 * next, and a slow network is waited for several times.
 */
export function fetchTogether(route: string) {
  for (const file of (known.pages[route] ?? []).map(index => known.files[index]!)) {
    const href = import.meta.env.BASE_URL + file
    if (document.head.querySelector(`link[href="${href}"]`)) continue
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }))
  }
}

/** Once the first screen stands: the tabs are what the user opens next. */
export async function learnPageCode() {
  if (import.meta.env.DEV) return
  try {
    known = (await (await fetch(`${import.meta.env.BASE_URL}page-files.json`)).json()) as PageFiles
    tabItems.forEach(({ route }) => fetchTogether(route))
  } catch {
    // Pages load without it, only slower.
  }
}
