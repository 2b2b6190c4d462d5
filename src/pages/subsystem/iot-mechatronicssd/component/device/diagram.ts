import { toast, turnScreen } from '@/runtime'
import { diagramOrigin } from '@/settings'
import { readToken } from '@/utils'
import { openWebView } from '@/utils/web-view'
import { multiCodeOf, sceneOf, type SystemQuery } from '../../common/systems'

/** The address carries the user's token: nobody on the way may read it. */
const isSafe = (origin: string) => /^(https:|http:\/\/(localhost|127\.0\.0\.1)(:|\/|$))/.test(origin)

export function diagramAddress({ projectId, systemId }: SystemQuery) {
  const query = {
    themeMode: 'light', projectId, classCode: multiCodeOf(systemId) ?? '', systemName: sceneOf(systemId) ?? '',
    subSystemName: systemId, token: `Bearer ${readToken()}`,
  }
  const text = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')
  return `${diagramOrigin}/nrvnSystemsPage/#/systemDiagramPreview/?${text}`
}

/** Shows the diagram of one of several systems, with the screen on its side. */
export async function openDiagram(query: SystemQuery) {
  if (!isSafe(diagramOrigin)) return toast('该地址无法打开')
  if (await openWebView(query.systemName, diagramAddress(query))) turnScreen(true)
}
