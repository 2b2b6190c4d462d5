import { bpmApi, type FlowFlag, type WorkItem } from '@/api/service/bpm'
import { homeApi, type ProcessMatter } from '@/api/service/home'
import { busyWhile, type QueryInput, toast, usePageOpen } from '@/runtime'
import { appConfig, serverOrigin } from '@/settings'
import { readToken } from '@/utils'
import { type OpenPage, openWebView } from '@/utils/web-view'
import { explain } from './submit'

const flags: FlowFlag[] = ['APPROVE', 'DETIAL', 'COPY']
const notOnPhone = 'pages/main-platform/module/bpm/mobileNotTrivial'

interface Target {
  type?: string
  /** Name of the process's own page. */
  page: string
  route?: string
}

function targetOf(matter: ProcessMatter, nodeKey: string): Target {
  const { processType, defaultProcessType, moduleAddress: route, configNodes, nodesConfigList } = matter
  if (!nodeKey) return { type: defaultProcessType, page: 'default', route }
  const node = configNodes === 'true' && nodesConfigList?.find(one => one.nodeKey === nodeKey)
  return node ? {
    type: node.nodeProcessType, page: nodeKey, route: node.nodeModuleAddress,
  } : { type: processType, page: 'index', route }
}

function fail(why: string) {
  console.log(`▓ NAVIGATE ROUTER ERROR ▓ --> ${why}`)
  toast('该事项暂时无法在手机端打开')
}

/** Opens an item of the group's office system, which signs the user in by its forwarding page. */
async function openOaWorkItem({ allowMobile, instId, taskId }: WorkItem, flag: FlowFlag, open: OpenPage) {
  if (allowMobile !== 'true') return open(notOnPhone)
  const { h5MobileUrl } = (await busyWhile(() => bpmApi.getToDoJSON({ instId, taskId }))) ?? {}
  if (!h5MobileUrl) return fail('H5流程未定义h5MobileUrl 字段')
  console.log('▓ NAVIGATE ROUTER SUCCESS ▓ --> ', h5MobileUrl)
  const address = `${h5MobileUrl}${h5MobileUrl.includes('?') ? '&' : '?'}flag=${flag}`
  return openWebView(
    '工作事项', `${serverOrigin}/forward-iam/index.html?token=${readToken()}&redirect_uri=${encodeURIComponent(address)}`,
    open,
  )
}

/** Opens a work item on the page that its process names; `list` says from which of the three lists. */
async function route(item: WorkItem, list: number, open: OpenPage) {
  const flag = flags[list]!
  const appId = item.appId || '0'
  const [code = ''] = item.actDefId.split(':')
  const key = item.key || item.nodeId || ''
  const matter = await busyWhile(() => homeApi.getProcessMatterByCode(code))
  if (!matter) return fail(`流程编码:${code} 未在NorvaneAPP运营管理平台配置`)

  const { type, page, route: address } = targetOf(matter, key)
  const { instId, taskId = '', pkId = '' } = item
  const step: QueryInput = key ? { instId, taskId, key, flag, pkId } : { instId, flag, pkId }
  const copy = flag === 'COPY' ? { ccId: item.id, cpId: item.instCp?.id ?? '' } : { ccId: '', cpId: '' }
  const folder = appConfig.$appIdDict[appId]

  const targets: Record<string, [route: string | undefined, query?: QueryInput]> = {
    1: [folder && `pages/subsystem/${folder}/bpm/${code}/${page}`, step],
    2: item.allowMobile === 'true'
      ? ['pages/main-platform/module/bpm/bpmApproveJson', { ...copy, instId, taskId, ...step }]
      : [notOnPhone],
    3: [address, step],
    5: [notOnPhone],
  }
  if (type === '4') return openOaWorkItem(item, flag, open)
  const [target, query] = targets[type ?? ''] ?? []
  console.log(`▓ NAVIGATE ROUTER ▓ --> AppId:${appId} --> ${target}`)
  return target ? open(target, query) : fail('没有对应的页面')
}

/** For the set-up of a page with work items: they open above it, and above no other that has come meanwhile. */
export function useFlowView() {
  const open = usePageOpen()
  return { viewInfo: (item: WorkItem, list: number) => route(item, list, open).catch(explain) }
}
