/*
 * Keeps lists of value and name pairs under string keys, and finds the name that belongs to a
 * value. Entries are written compactly as 'value:name' strings, which a helper splits into objects
 * while the module loads. The lists stay in the order in which they are written, and a lookup
 * scans one list from its start. An unknown key or value gives empty text, not an error.
 */
import type { DictItem } from '../src/api/types.ts'

const items = (...entries: string[]): DictItem[] => entries.map(entry => {
  // Splits at each colon and keeps the first two parts: 'Default:--' becomes value 'Default' and
  // name '--'. A second colon in an entry would cut the name short there, and the cast hides from
  // the type checker that an entry without a colon leaves the name undefined.
  const [value, name] = entry.split(':') as [string, string]
  return { value, name }
})

/** The system's dictionaries by their keys. */
export const dictionaries: Record<string, DictItem[]> = {
  yh_risk_level: items('1:一般隐患', '2:较大隐患', '3:重大隐患A', '4:重大隐患B', '5:特别重大隐患', '6:红线重大隐患'),
  yh_risk_type: items('1:设备设施', '2:消防安全', '3:用电安全', '4:燃气安全', '5:施工作业', '6:履职管理', '7:品质问题'),
  yh_punish_type: items('Default:--', 'repeat:重复隐患', 'overdue:整改超期', 'false:虚假整改'),
  yh_risk_static_status: items('1:是', '0:否'),
  yh_is_train: items('1:是', '0:否'),
  yhzt: items('1:填报审批', '2:待整改', '3:待验收', '4:已完成', '5:已作废'),
  yh_check_classify: items('1:日常检查', '2:专项检查'),
  report_reason: items('10:出差', '20:休假', '30:调动', '40:离职', '50:系统故障', '60:其他'),
  yh_push_examine: items('1:是', '0:否'),
  adjustmentApplyType: items('新增:新增', '修改:修改', '删除:删除'),
  equipmentFilter: items('noNumber:缺少设备编号', 'noSpace:未关联空间', 'noParent:无上级设备'),
  space_type_fourth: items('shop:商铺', 'storage:库房', 'public:公共区域'),
  space_type_fifth: items('yyt:营业厅', 'hc:后厨', 'syq:收银区'),
  task_status: items('1:待认领', '3:进行中', '2:审批中', '5:已完成', '12:已终止'),
  suggestion_type: items('1:系统类', '2:管理类'),
  system_item: items('1:移动应用', '2:消防设施系统', '3:机电系统', '4:任务系统'),
  manage_item_type: items('1:安全管理', '2:工程管理', '3:商户服务', '4:节能降耗', '5:人员培训', '6:其他'),
  supplementType: items('1:忘记打卡', '2:设备或网络故障', '3:外出办事', '4:其他'),
  Report_write_status: items('0:待填报', '1:已完成', '2:逾期完成', '3:逾期未填'),
  crossProcess: items('0:暂存', '1:进行中', '2:任务待复核', '4:复核通过'),
  crossEvaluation: items('1:优秀', '2:良好', '3:及格', '4:差评'),
  rw_lighting_type: items('1:绿灯', '2:黄灯', '3:红灯'),
  rw_report_date_cycle: items('1:每周', '2:每半月', '3:每月', '4:每季度'),
  REPORT_LEVE_TYPE: items('3:甲', '2:乙', '1:丙'),
  ALARM_POINT_TYPE_: items(
    '1:点型感烟探测器', '2:点型感温探测器', '3:手动火灾报警按钮', '4:水流指示器', '5:消火栓按钮', '6:排烟阀', '7:防火卷帘控制器',
    '8:疏散指示灯具', '9:广播模块', '10:气体灭火控制盘', '11:可燃气体探测器',
  ),
  event_loss: items('1:商户', '2:广场', '3:顾客', '4:第三方单位'),
  merchantType: items('1:餐饮', '2:零售', '3:服务'),
  merchant_business_status: items('1:营业中', '2:装修中', '3:停业'),
  zlContractStatus: items('0:正常', '1:已终止', '2:待签约'),
  construction_external_people_usertype: items('1:商户员工', '2:劳务人员', '3:临时人员'),
  zwlx: items('1:店长', '2:店员', '3:安全员'),
  rw_education: items('1:高中', '2:大专', '3:本科', '4:硕士', '5:博士'),
  rw_incumbents_status: items('1:在职', '2:停薪留职', '3:待调离', '4:离职'),
  rw_post_status: items(
    '1:发布审批中', '3:招聘中', '4:终止审批中', '5:招聘完成', '6:招聘终止', '7:冻结审批中', '8:招聘冻结',
  ),
  rw_interview_status: items(
    '1:简历筛选', '2:简历初审', '3:初试', '4:简历终审', '5:终试', '6:待入职', '7:储备', '8:淘汰', '11:重点储备',
  ),
  rw_interview_type: items('1:线上', '2:现场(珠海)', '3:现场(北京)'),
  rw_negotiate_salary: items('1:谈薪中', '2:薪资已谈定'),
  rw_signature_leader: items('0:签字中', '1:已签字'),
  rw_send_offer: items('0:待发送', '1:已发送'),
  rw_report_followup: items('1:入职资料准备中', '2:已确认报到时间', '3:延期报到', '4:已报到'),
}
/**
 * Values are compared as strings, so a number has to be converted first. With 'yhzt' and '3' the
 * result is '待验收'. The optional chaining covers a key that has no list, which the Record type does
 * not reveal.
 */
export const nameOf = (key: string, value: string) => dictionaries[key]?.find(item => item.value === value)?.name ?? ''
