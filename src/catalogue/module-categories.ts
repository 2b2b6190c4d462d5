/** The categories of the home tab's modules, by code; the first holds the user's own selection. */
export const categoryTitles = {
  wdcy: '常用模块', security_duty: '履职系统', task: '任务系统', project: '经营管理', QZX: '智慧机电',
  sbss: '消防设施', appTrain: '培训系统', stopcar: '停车系统', 'ny-gzl': '能源管理', aiQuality: 'AI品质管理',
}
export type CategoryCode = keyof typeof categoryTitles
export const categoryCodes = Object.keys(categoryTitles) as CategoryCode[]
