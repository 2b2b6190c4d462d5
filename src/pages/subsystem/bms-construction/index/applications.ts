import type { Project } from '@/api/service/construction'
import type { QueryInput } from '@/runtime'

export interface Application {
  appName: string
  /** The right that it needs. */
  right: string
  icon: string
  /** None: it is yet to come. */
  routerUrl?: `pages/subsystem/bms-construction/${string}`
  query?: (project: Project) => QueryInput
}

const root = 'pages/subsystem/bms-construction'
const merchants = (deleted: string) => ({
  routerUrl: `${root}/merchant-management/index` as const,
  query: ({ projectId, projectName }: Project) => ({ deleted, projectId, title: projectName }),
})
const spaces = (type: string) => ({
  routerUrl: `${root}/space-management/buildingManagement` as const,
  query: ({ projectId, projectName }: Project) => ({ projectId, projectName, type }),
})

/** What can be kept up to date in a plaza. */
export const applicationGroups: { moduleTitle: string; colour: string; appList: Application[] }[] = [
  {
    moduleTitle: '人员管理', colour: '#FD5462',
    appList: [
      { appName: '岗位人员', right: 'person-post', icon: 'friends', routerUrl: `${root}/personnel-post/index` },
      { appName: '人员确认', right: 'project-person', icon: 'passed' },
    ],
  },
  {
    moduleTitle: '项目管理', colour: '#3175FC',
    appList: [
      { appName: '开闭店时间', right: 'project-store-time', icon: 'clock', routerUrl: `${root}/opening-time/index` },
      { appName: '权限管理', right: 'rights-management', icon: 'lock' },
      { appName: '自检白名单', right: 'project-selfecheck', icon: 'certificate' },
      { appName: '调改记录', right: 'project-adjust', icon: 'records' },
    ],
  },
  {
    moduleTitle: '空间管理', colour: '#FB6426',
    appList: [
      { appName: '楼座', right: 'space-build', icon: 'hotel-o', ...spaces('manage-building') },
      { appName: '楼层', right: 'space-floor', icon: 'bars', ...spaces('manage-floor') },
      { appName: '管理单元', right: 'space-cell', icon: 'apps-o' },
      { appName: '隔间', right: 'space-bay', icon: 'wap-nav' },
    ],
  },
  {
    moduleTitle: '设备管理', colour: '#5D7EF4',
    appList: [
      { appName: '设备信息', right: 'device-info', icon: 'setting', routerUrl: `${root}/deviceManager/index` },
      { appName: '报警点位', right: 'device-alarm', icon: 'bell', routerUrl: `${root}/deviceAlarm/index` },
    ],
  },
  {
    moduleTitle: '商户管理', colour: '#8957FB',
    appList: [
      { appName: '已生效商户', right: 'tenant-effected', icon: 'shop', ...merchants('0') },
      { appName: '待处理商户', right: 'tenant-deal', icon: 'todo-list', ...merchants('3') },
      { appName: '已删除商户', right: 'tenant-delete', icon: 'delete', ...merchants('1') },
    ],
  },
]
