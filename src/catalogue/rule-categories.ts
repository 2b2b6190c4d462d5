/** The four kinds of safety documents that the service tab offers. */
export interface RuleCategory {
  id: string
  name: string
  desc: string
  /** The mark of new documents. */
  text?: string
  /** Its folder in the document library. */
  key?: string
  show: boolean
  update?: boolean
}

export const ruleCategories: RuleCategory[] = [
  {
    id: '3',
    name: '公司管理制度',
    desc: '安监中心、Norvane公司制度全文及相关附件',
    text: '有更新',
    update: false,
    key: '1943152317015838721',
    show: false,
  },
  {
    id: '4',
    name: '制度贯标小作文',
    desc: '分主题提炼安全制度内容',
    text: 'NEW',
    update: false,
    key: '1871107510135513089',
    show: true,
  },
  { id: '5', name: '创新案例', desc: '“应”类和“宜”类微案例', show: true },
  { id: '6', name: '制度支持', desc: '分类别提炼安全制度内容、相关附件等', show: true },
]

export const ruleCategory = (id?: string) => ruleCategories.find(category => category.id === id)
