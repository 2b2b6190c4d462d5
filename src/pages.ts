/** All pages of the app by area. A page's file lies at its route: `src/<route>.vue`. */
const areas = {
  'pages/main-platform/init/': 'init',
  'pages/main-platform/tabBar/': 'main pended service mine noko',
  'pages/main-platform/module/service/': 'systemList systemDetail',
  'pages/main-platform/login/': 'index password smscode retrieve iam',
  'pages/main-platform/module/bpm/': 'bpmApproveJson result flowImage mobileNotTrivial',
  'pages/main-platform/module/message/': 'detail list',
  'pages/main-platform/module/mine/': 'setting userinfo accountSafe about',
  'pages/main-platform/module/notice/': 'list index',
  'pages/main-platform/module/manager/': 'addModule',
  'pages/main-platform/module/webview/': 'index indexNoNav imgView',
  'pages/main-platform/module/permission/': 'index',
  'pages/plus/': 'faceCompare/faceCompare faceUpload/faceUpload plusScan/index timePick/index nfc/index',
  'pages/subsystem/bms-performance/': `
    bpm/Process_39437277988844/default bpm/Process_39437277988844/index bpm/Process_49117044873464/index
    bpm/Process_52499104690798/index bpm/Process_6495122196148/index bpm/Process_6495122196149/default
    bpm/Process_6495122196149/index bpm/Process_69233751565553/index bpm/Process_76282608192425/index
    bpm/Process_85161504350368/index bpm/Process_92447725732290/index bpm/Process_93846208117285/index
    bpm/Process_94330615784671/index bpm/Process_99848623321408/index danger-filling/danger-cheat/danger-cheat
    danger-filling/danger-filling/components/RiskStandardInfo
    danger-filling/danger-filling/components/RiskStandardList danger-filling/danger-filling/danger-filling
    danger-filling/danger-filling/danger-filling-v2 danger-filling/danger-manager/components/SubDangerInfo
    danger-filling/danger-manager/danger-manager danger-filling/danger-table/danger-table
    danger-filling/important-danger-statistics/important-danger-statistics
    decoration/acceptance/acceptance-item decoration/acceptance/acceptance-item-list
    decoration/acceptance/add-to-compartment decoration/acceptance/compartment
    decoration/acceptance/danger-list decoration/acceptance/index decoration/acceptance/task-list
    decoration/fire-operation/apply decoration/fire-operation/detail decoration/fire-operation/list/index
    decoration/fire-operation/tabu-fire-plaza/index hidden-danger-manage/security-check/ban-content
    hidden-danger-manage/security-check/check-info hidden-danger-manage/security-check/check-list
    hidden-danger-manage/security-check/check-list-schedule
    hidden-danger-manage/security-check/check-plan-waiting-confirm
    hidden-danger-manage/security-check/check-schedule hidden-danger-manage/security-check/check-standard
    hidden-danger-manage/security-check/components/AllCheckCity
    hidden-danger-manage/security-check/components/AllCheckList
    hidden-danger-manage/security-check/components/AllCheckPlaza
    hidden-danger-manage/security-check/components/AllCheckRegion
    hidden-danger-manage/security-check/components/BluetoothSign
    hidden-danger-manage/security-check/components/ParticipantUserList
    hidden-danger-manage/security-check/components/PlanCancel
    hidden-danger-manage/security-check/components/PlanChange
    hidden-danger-manage/security-check/components/PlanConfirm
    hidden-danger-manage/security-check/history-position hidden-danger-manage/security-check/my-check
    hidden-danger-manage/security-check/select-position index/index index/indexMore
    kitchen-scheduled-task/index/index kitchen-scheduled-task/index/unit-list
    kitchen-scheduled-task/todo-abnormal-edit/todo-abnormal-edit
    kitchen-scheduled-task/todo-detail/todo-detail kitchen-scheduled-task/todo-detail/todo-detail-old
    kitchen-scheduled-task/todo-list/todo-list
    kitchen-scheduled-task/uncorrected-risk-list/uncorrected-risk-list
    kitchen-scheduled-task/upload-file/upload-file safety-plan/details/safetyPlanDetails
    safety-plan/list/index safety-report/index safety-report/report-detail safety-report/report-list
    safety-report/transfer-page three-levels-one-lock/abnormal-point-edit/index
    three-levels-one-lock/abnormal-report/index three-levels-one-lock/completed/apply-report/index
    three-levels-one-lock/detail-list/index three-levels-one-lock/help/index three-levels-one-lock/index
    three-levels-one-lock/randomCheck/addTask three-levels-one-lock/randomCheck/index
    three-levels-one-lock/shop-detail-view/index three-levels-one-lock/shop-detail/index`,
  'pages/subsystem/bms-project/': `
    index/index module/close-store-implement/index module/contract/billDetails module/contract/contractDetails
    module/contract/index module/custom-list/index module/customer/index module/customerProject/index
    module/fire-control-implement/tab1/index module/fire-control-implement/tab2/detail
    module/fire-control-implement/tab2/detail2 module/fire-control-implement/tab2/index
    module/fire-fight-transform/details module/fire-fight-transform/index
    module/mechanical-implement/tab1/index module/mechanical-implement/tab2/detail
    module/mechanical-implement/tab2/detail2 module/mechanical-implement/tab2/index
    module/price-feedback-management/index module/price-feedback-management/price-feedback
    module/project-list/fillOut module/project-list/followUp module/project-list/index module/project/index
    module/project/selectCustomer module/qualification-document-management/apply
    module/qualification-document-management/file-download-list module/qualification-document-management/index
    module/quotation-management/detail module/quotation-management/detail2 module/quotation-management/index
    module/report/business-performance/index`,
  'pages/subsystem/bms-task/': `
    index/components/TaskDetail index/index process-matters/home-board/index
    process-matters/manager-assigned/components/AssignTaskDetails
    process-matters/manager-assigned/components/CreateManagerAssigned
    process-matters/manager-assigned/components/CreateReport
    process-matters/manager-assigned/components/ManagerAssignerDetails process-matters/manager-assigned/index
    process-matters/meeting/meeting-detail/index process-matters/meeting/my-meeting/index
    process-matters/offer-advice/collect-list/components/ContentDetail
    process-matters/offer-advice/collect-list/index
    process-matters/offer-advice/put-forward/components/Content2Detail
    process-matters/offer-advice/put-forward/components/Content3Detail
    process-matters/offer-advice/put-forward/index process-matters/offer-advice/put-forward/put/index
    process-matters/organizational-structure/framework/index process-matters/organizational-structure/index
    process-matters/organizational-structure/person-search/index
    process-matters/recruit-manage/establishment/index
    process-matters/recruit-manage/external-talent-pool/index process-matters/recruit-manage/index
    process-matters/recruit-manage/interviewList/index process-matters/recruit-manage/recruitDetail/index
    process-matters/recruit-manage/recruitPost/index process-matters/recruit-manage/staff-files/detail/index
    process-matters/recruit-manage/staff-files/index process-matters/recruit-manage/start-interview/index
    process-matters/report-summary/index process-matters/task-manage/components/MyResponsibility
    process-matters/task-manage/create-temporary-task/index
    process-matters/task-manage/create-temporary-task/new-build-node-task/index
    process-matters/task-manage/index process-matters/task-manage/task-detail/components/TaskLog
    process-matters/task-manage/task-detail/components/TaskReport
    process-matters/task-manage/task-detail/components/UpdateLog process-matters/task-manage/task-detail/index
    process-matters/task-statistics/index process-matters/trainee-manage/index
    process-matters/trainee-manage/trainee-archives process-matters/trainee-manage/trainee-archives-info
    process-matters/trainee-manage/trainee-clock-in-report process-matters/trainee-manage/trainee-log-list
    process-matters/trainee-track/ask-for-leave process-matters/trainee-track/clock-in
    process-matters/trainee-track/clockInStatistics process-matters/trainee-track/components/approveInfo
    process-matters/trainee-track/components/editLog process-matters/trainee-track/examine-approve
    process-matters/trainee-track/index process-matters/trainee-track/make-up-attendance
    process-matters/trainee-track/mentorComment process-matters/trainee-track/workLog
    process-matters/work-log/index process-matters/work-log/log-comment
    process-matters/work-report/components/ReportDetail process-matters/work-report/components/SummaryDetail
    process-matters/work-report/index`,
  'pages/subsystem/bms-train/': `
    shop-check/shop-check merchant-list/merchant-list my-practice-detail/my-practice-detail
    shop-check-detail/shop-check-detail index/index`,
  'pages/subsystem/iot-energy/': 'index/index analysis/index index-content/index-content',
  'pages/subsystem/iot-facility/': `
    adjustShift/index architecture/index architecture/info architecture/point-detail architecture/point-list
    architecture/points architecture/toBeCompleted attendance/detail attendance/index
    building-screening/building-screening fault/fault-report-repair1 fault/fault-statistics
    fault/fault_report_repair fault/filling_detail fault/index fault/pending-detail fault/report_list
    fault/report_list_detail fire-alarm/complete-detail fire-alarm/equipment-test fire-alarm/filling-auto
    fire-alarm/filling-man fire-alarm/fire-statistics fire-alarm/index fire-alarm/pending-detail
    fire-alarm/photo fire-alarm/run-some fire-alarm/run-some-detail fire-alarm/run-test
    fire-alarm/select-person fire-alarm/test-fire fire-alarm/true-fire index/index info/supervision
    inspectSentries/index job-certification/index linkage-info/linkage maintenance/check-mode
    maintenance/check-mode-detail maintenance/check-mode-temporary maintenance/check-plan maintenance/contract
    maintenance/contract-add maintenance/contract-detail maintenance/examination maintenance/index
    maintenance/lingage-sure maintenance/link-detail maintenance/link-temporary maintenance/linkage
    maintenance/loop maintenance/photo maintenance/wb-test maintenance/wb-test-Detail2
    maintenance/wb-test-mDetail maintenance/wb-test-yDetail merchant-manage/index merchant-manage/kitchen
    merchant/detail merchant/index realFire/detail/index realFire/index water-pump/complete-detail
    water-pump/index water-pump/water-pump-list water/complete-detail water/index water/water-press-list`,
  'pages/subsystem/iot-mechatronicssd/': `
    component/alarm/AlarmDetail component/alarm/AlarmHistory component/alarm/DeviceAlarmList
    component/device/DeviceDetail component/device/DeviceList component/device/DeviceRealtimeData
    component/device/DeviceSearch component/device/DeviceSystemPage component/device/DeviceSystemPicPage
    index/index`,
  'pages/subsystem/bms-quality/': 'ai-quality/list ai-quality/suggest',
  'pages/subsystem/bms-construction/': `
    deviceAlarm/changeRecord/index deviceAlarm/edit/addDevice/index deviceAlarm/edit/detail/index
    deviceAlarm/edit/editDevice/index deviceAlarm/edit/index deviceAlarm/edit/process/index
    deviceAlarm/edit/selectDevice/index deviceAlarm/index deviceAlarm/more/index
    deviceManager/changeRecord/index deviceManager/deviceDetail/index deviceManager/edit/addDevice/index
    deviceManager/edit/detail/index deviceManager/edit/editDevice/index deviceManager/edit/index
    deviceManager/edit/process/index deviceManager/edit/selectDevice/index deviceManager/index
    deviceManager/more/index index/index merchant-management/editinfo merchant-management/index
    merchant-management/merchantinfo opening-time/calendarComp opening-time/index opening-time/setting/index
    personnel-post/edit personnel-post/index space-management/buildingManagement
    space-management/detailBasicInfomation`,
  'pages/subsystem/ko-middle/': 'index/index',
} as const

export const routes = new Set<string>(
  Object.entries(areas).flatMap(([area, names]) => names.trim().split(/\s+/).map(name => area + name)),
)

type Areas = typeof areas
type Word<Text extends string> = Text extends `${infer Line}\n` ? Line : Text
type Split<Text extends string, Words = never> =
  Text extends `${infer First} ${infer Rest}` ? Split<Rest, Words | Word<First>> : Exclude<Words | Text, ''>
type Known = { [Area in keyof Areas]: `${Area}${Split<Areas[Area]> & string}` }[keyof Areas]
type Plain<To extends string> =
  To extends `/${infer Rest}` ? Plain<Rest> : To extends `${infer Before}?${string}` ? Before : To

/**
 * Makes a route that the table lacks an error where it is written: `to: To & RouteOf<To>`. One that is put
 * together, or relative, is looked up when it is opened.
 */
export type RouteOf<To extends string> =
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  {} extends Record<To, 1> ? unknown : Plain<To> extends Known | `.${string}` ? unknown : 'This page does not exist'

/** Pages below the app's standard bar, with the bar's title ('' until the page sets one). All others draw their own. */
const titledPages: Record<string, string> = {
  'pages/main-platform/module/bpm/flowImage': '流程图预览',
  'pages/main-platform/module/manager/addModule': '添加常用',
  'pages/main-platform/module/webview/index': '',
  'pages/main-platform/module/webview/imgView': '',
  'pages/subsystem/bms-performance/index/indexMore': '更多',
  'pages/subsystem/bms-performance/hidden-danger-manage/security-check/select-position': '选择位置',
  'pages/subsystem/bms-performance/hidden-danger-manage/security-check/history-position': '历史位置',
  'pages/subsystem/bms-performance/hidden-danger-manage/security-check/ban-content': '功能说明',
  'pages/subsystem/bms-performance/hidden-danger-manage/security-check/check-standard': '检查标准',
  'pages/subsystem/bms-performance/danger-filling/important-danger-statistics/important-danger-statistics': '重大隐患统计',
  'pages/subsystem/bms-performance/danger-filling/danger-table/danger-table': '重大隐患统计详情',
  'pages/subsystem/bms-task/process-matters/task-statistics/index': '任务统计',
  'pages/subsystem/bms-task/process-matters/work-log/index': '今日工作日志',
  'pages/subsystem/bms-task/process-matters/work-log/log-comment': '日志评论',
  'pages/subsystem/bms-task/process-matters/organizational-structure/framework/index': '组织架构',
  'pages/subsystem/bms-task/process-matters/task-manage/components/MyResponsibility': '任务明细',
  'pages/subsystem/bms-task/process-matters/work-report/index': '工作汇报',
  'pages/subsystem/bms-task/process-matters/report-summary/index': '汇报纪要',
  'pages/subsystem/bms-task/process-matters/task-manage/create-temporary-task/index': '创建临时任务',
  'pages/subsystem/bms-task/process-matters/task-manage/create-temporary-task/new-build-node-task/index': '新建节点任务',
  'pages/subsystem/bms-task/process-matters/task-manage/task-detail/index': '任务明细',
  'pages/subsystem/bms-task/process-matters/work-report/components/SummaryDetail': '纪要明细',
  'pages/subsystem/bms-task/process-matters/work-report/components/ReportDetail': '汇报明细',
  'pages/subsystem/bms-task/process-matters/recruit-manage/establishment/index': '单位编制总览',
  'pages/subsystem/bms-task/process-matters/recruit-manage/recruitPost/index': '招聘岗位总览',
  'pages/subsystem/bms-task/process-matters/meeting/my-meeting/index': '我的会议',
  'pages/subsystem/bms-task/process-matters/meeting/meeting-detail/index': '会议详情',
  'pages/plus/faceCompare/faceCompare': '',
}

/** Pages that let the page below show through. */
const overlayPages = new Set([
  'pages/main-platform/module/permission/index',
  'pages/plus/timePick/index',
  'pages/plus/nfc/index',
])

export interface Frame {
  /** Title of the standard bar; undefined: the page draws its own bar. */
  bar?: string
  overlay: boolean
}

export const frameOf = (route: string): Frame => ({ bar: titledPages[route], overlay: overlayPages.has(route) })
