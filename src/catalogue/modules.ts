import { confirm, openPage, storage } from '@/runtime'
import { appConfig } from '@/settings'
import { parseFileRefs, publicFileUrl } from '@/utils/files'
import { parseJsonList } from '@/utils/json'
import { hasMenuAuth } from '@/utils/permissions'
import { openWebView } from '@/utils/web-view'
import { categoryCodes, categoryTitles } from './module-categories'

/** A function module as the server's catalogue lists it. */
export interface ModuleEntry {
  ID_: string
  MODULE_NAME_: string
  SUB_TITLE_?: string
  /** Code of its category. */
  BELONG_APPLICATION_: string
  /** "true": in everybody's selection, for good. */
  IS_DEFAULT_?: string
  /** "1": the address is a page of the app, else a web address. */
  MODULE_TYPE_: string
  ACCESS_ADDRESS_: string
  PERMISSION_KEY_?: string | number | null
  /** Its icon: a ready address, or JSON text of a list of files. */
  FILE_PATH_?: string
  ICON__render?: string
}

export interface ModuleCategory {
  key: number
  code: string
  title: string
  childen: ModuleEntry[]
}

/** The first category holds the user's own selection, the others the catalogue. */
export const categoriesOf = (selection: ModuleEntry[], catalogue: ModuleEntry[]): ModuleCategory[] =>
  categoryCodes.map((code, key) => ({
    key, code, title: categoryTitles[code],
    childen: key === 0 ? selection : catalogue.filter(entry => entry.BELONG_APPLICATION_ === code),
  }))

/** Brings a selection up to date: what changed in the catalogue, and default modules that are missing. */
export function updateSelection(selection: ModuleEntry[], catalogue: ModuleEntry[]): ModuleEntry[] {
  const listed = categoriesOf([], catalogue).flatMap(({ childen }) => childen)
  const isSelected = ({ ID_ }: ModuleEntry) => selection.some(entry => entry.ID_ === ID_)
  return [
    ...selection.map(entry => listed.find(({ ID_ }) => ID_ === entry.ID_) ?? entry),
    ...listed.filter(entry => entry.IS_DEFAULT_ === 'true' && !isSelected(entry)),
  ]
}

// The selection belongs to the phone and outlives the sign-in.
export const readSelection = () => parseJsonList<ModuleEntry>(storage.get('NVY_TABSTITLE_1'))
export function saveSelection(selection: ModuleEntry[]) {
  storage.set('NVY_TABSTITLE_1', selection)
  storage.set('NVY_ISSELECTLIST_1', selection.map(({ ID_ }) => ID_))
}

export function moduleIcon({ FILE_PATH_, ICON__render }: ModuleEntry) {
  const [icon] = parseFileRefs(ICON__render)
  return FILE_PATH_ || (icon && publicFileUrl(icon.fileId))
}

/** Opens a module; false when the user lacks its right. */
export async function openModuleEntry({
  PERMISSION_KEY_,
  MODULE_TYPE_,
  ACCESS_ADDRESS_,
}: ModuleEntry): Promise<boolean> {
  if (!hasMenuAuth(PERMISSION_KEY_)) {
    void confirm('您当前没有该访问权限,请联系管理员进行授权', { title: '温馨提示', cancelText: '', confirmText: '我知道了' })
    return false
  }
  await (MODULE_TYPE_ === '1' ? openPage(ACCESS_ADDRESS_) : openWebView(appConfig.$appName, ACCESS_ADDRESS_))
  return true
}
