export const launchPage = 'pages/main-platform/init/init'

/** Tab items by position; the home tabs show theirs when they start. */
export const tabItems = [
  { route: 'pages/main-platform/tabBar/main', text: '首页', icon: '\ue60f', selectedIcon: '\ue613' },
  { route: 'pages/main-platform/tabBar/noko', text: '首页', icon: '\ue60f', selectedIcon: '\ue613' },
  { route: 'pages/main-platform/tabBar/pended', text: '待办', icon: '\ue60e', selectedIcon: '\ue611' },
  { route: 'pages/main-platform/tabBar/service', text: '服务', icon: '\ue617', selectedIcon: '\ue610' },
  { route: 'pages/main-platform/tabBar/mine', text: '我的', icon: '\ue619', selectedIcon: '\ue614' },
]
