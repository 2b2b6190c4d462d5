import { get, post, postJson } from '@/api/http'
import type { ModuleEntry } from '@/catalogue/modules'

export interface MiniProgram {
  appletName: string
  appletId: string
  /** Its picture, as JSON text of a list of files. */
  icon: string
}

/** A sub-system offered on the home tab. */
export interface HomePageService {
  /** Its picture: a ready address, or JSON text of a list of files. */
  filePath?: string
  icon: string
  /** What `outsideChain` names: "1" a folder of pages, "3" another app by its scheme, else a web address. */
  applicationType: string
  outsideChain: string
  packageId?: string
  packageName?: string
  appIcon?: string
}

/** On which page the items of a process, or of one of its steps, are handled: "1" to "5". */
export interface ProcessMatter {
  processType?: string
  moduleAddress?: string
  configNodes?: string
  nodesConfigList?: { nodeKey: string; nodeProcessType: string; nodeModuleAddress?: string }[]
  defaultProcessType?: string
}

const core = '/api/api-construction/construction/core'
const wholeCatalogue = {
  pageNo: 1, pageSize: 9999, sortField: '', sortOrder: 'asc', params: { Q_DISABLE__S_EQ: 'false' },
}

export const homeApi = {
  getWechatAvailable: get<MiniProgram[], []>(`${core}/wWechatApplet/getWechatAvailable`),
  getAvailableList: get<HomePageService[], []>(`${core}/wHomePageService/getAvailableList`),
  queryForJsonApplication: post<unknown, []>('/api/api-form/form/core/formCustomQuery/queryForJson_belong_application'),
  getDataByList: postJson<{ data: ModuleEntry[] },
    []>(
    '/api/api-form/form/core/formBoList/function_module_scheme_list/getData?single=false&menuId=1717445934261563393',
    () => wholeCatalogue,
  ),
  getProcessMatterByCode: get<ProcessMatter | null,
    [code: string]>(`${core}/wProcessMatter/getProcessMatterByCode?processCode={code}`),
}
