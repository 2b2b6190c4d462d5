import { openPage, pageStack, type QueryInput, storage, toast } from '@/runtime'

interface CrossSysRoute {
  pageCode: string
  pageUrl: string
  pageName: string
}

/** Opens pages whose routes the server keeps, by their codes. */
export function useCrossSysView() {
  async function openCrossSysPage(pageCode = '', params: QueryInput = {}) {
    const routes = storage.get<CrossSysRoute[]>('NVY_CROSS_SYS_MENU') || []
    const { pageUrl, pageName } = routes.find(route => route.pageCode === pageCode) ?? {}
    if (!pageUrl) {
      console.info(`▓ NAVTOCROSSSYSVIEW ▓ ERROR(✘ - ${pageCode}): 没有在管理平台找对应Code编码的路径信息`)
      return
    }
    const depth = pageStack().length
    if (await openPage(pageUrl, params)) console.info(`▓ NAVTOCROSSSYSVIEW ▓ SUCCESS(✔): ${pageUrl}`)
    // A second tap opens nothing, either, but the first one has.
    else if (pageStack().length === depth) toast(`打开${pageName}页面发生了错误`, { position: 'bottom' })
  }
  return { openCrossSysPage }
}
