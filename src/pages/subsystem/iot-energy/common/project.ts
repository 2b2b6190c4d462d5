import type { EnergyProject } from '@/api/service/energy'
import { openSheet, storage, toast } from '@/runtime'
import SingleItemSelector, {
  type SelectorChoice, type SelectorProps,
} from './components/treeSelector/singleItemSelector.vue'

/** The project that the user has chosen on the energy home, for all energy pages. */
export const storedProject = () => storage.get<EnergyProject>('energyUserProjectData') || undefined

/** Nodes of a tree that the server has; nothing when the user closes the sheet. */
export const chooseNodes = <Row extends object>(selector: SelectorProps<Row>) =>
  openSheet<SelectorChoice<Row>[]>(SingleItemSelector, selector)

/** What the selector shows as a failed load: no tree, and none for a reason. */
export async function treeOrNone<Row>(request: () => Promise<Row[] | null>): Promise<Row[]> {
  try {
    const tree = await request()
    if (tree) return tree
    console.error('获取树状数据失败:', tree)
  } catch (reason) {
    console.error('获取树状数据出错:', reason)
  }
  return []
}

type ProjectSelector = Partial<Pick<SelectorProps<EnergyProject>, 'title' | 'multiple' | 'fetchTreeData'>>
/** A project of a tree: by itself of the one that the user has chosen on the energy home, and of all below it. */
export async function chooseProjects({ title = '项目', multiple = false, fetchTreeData }: ProjectSelector = {}) {
  const stored = storedProject()
  if (!fetchTreeData && !stored) return void toast('请先在首页选择项目')
  return chooseNodes<EnergyProject>({
    title, multiple, fetchTreeData: fetchTreeData ?? (() => Promise.resolve([stored!])), idKey: 'projectId',
    nameKey: 'projectName', childKey: 'children',
  })
}
