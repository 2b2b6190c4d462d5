/*
 * Supplies what a check looks at for each type of position, along with the danger classifications
 * that fit each item. An entry names its dangers only by the beginning of a grade path;
 * contentsFor turns that into the full numbered texts made by dangerClasses, and standardOf leads
 * from a number back to its standard.
 */
import type { CheckContent } from '../src/api/service/security-check.ts'
import { riskStandards } from './dangers.ts'

/** What is checked at the positions of a type. */
type Seed = [checkItem: string, points: string, dangerGroup: string, isHalfCovered?: boolean]

/** The type without positions stands in plans all the same: a plaza may get some. */
export const emptyType = { id: '7', positionName: '屋面广告牌' }

/**
 * Keyed by the name of the position type. The points of an item stand in one text, parted by
 * semicolons.
 */
const contents: Record<string, Seed[]> = {
  设备机房: [
    ['机房环境', '门窗完好，通风正常;无杂物、无易燃物堆放;应急照明可用', '消防安全/灭火设施'],
    ['机房环境', '防鼠板、防火封堵完整', '用电安全/配电设施', true],
    ['设备运行', '设备处于自动状态;仪表读数在正常范围;无异响、无渗漏', '设备设施/电扶梯'],
    ['运行台账', '巡查记录每日填写;维保记录与合同频次一致', '履职管理/日常检查'],
  ],
  公共区域: [
    ['消防设施', '灭火器压力正常;消火栓箱内器材齐全;喷淋头、烟感无遮挡', '消防安全/灭火设施'],
    ['疏散条件', '通道宽度不小于规定值;疏散指示标志完好', '消防安全/疏散通道'],
    ['用电安全', '临时用电经过审批;线路无裸露', '用电安全/配电设施'],
  ],
  商铺: [
    ['消防设施', '灭火器在有效期内;喷淋头、烟感无遮挡;员工会使用灭火器', '消防安全/报警系统'],
    ['用电安全', '无私拉乱接;闭店后断电;插座、插排符合要求', '用电安全/商户用电'],
    ['燃气安全', '燃气报警器、紧急切断阀有效;软管无老化;排油烟管道按期清洗', '燃气安全/餐饮后厨', true],
  ],
  疏散通道: [
    ['疏散条件', '通道无杂物;安全出口未上锁;防火门常闭且闭门器有效', '消防安全/疏散通道'],
    ['应急照明', '断电后应急灯点亮，持续时间不少于三十分钟', '消防安全/报警系统'],
  ],
  后勤区域: [['现场管理', '货物分类码放，距灯具不小于半米;无电动自行车充电', '用电安全/商户用电'], ['动火作业', '许可证在有效期内;监护人在场', '施工作业/动火作业']],
  停车场: [['消防设施', '消火栓、灭火器无遮挡;防火卷帘下方无车辆', '消防安全/灭火设施'], ['充电设施', '充电桩急停按钮有效;周围配置灭火器材', '用电安全/配电设施', true]],
  [emptyType.positionName]: [['结构安全', '支架无锈蚀、无松动;灯箱接线盒密封', '设备设施/电扶梯']],
}

/** Numbers of classifications lead to their judging standards. */
const numberOf = (index: number) => `YH${String(index + 1).padStart(4, '0')}`
/**
 * Numbers come from the place in riskStandards, the first being YH0001, so reordering that list
 * gives the standards other numbers.
 */
export const dangerClasses = () =>
  riskStandards.map(({ id, gradePath }, index) => ({
    checkItemPointId: id, hiddenDangerClassify: `${numberOf(index)}/${gradePath}`,
  }))
export const standardOf = (number: string) => riskStandards.find((_, index) => numberOf(index) === number)

/**
 * The number before the first slash is cut off before comparing, as groups begin with the path:
 * "YH0001/a/b/c" is tested as "a/b/c" and fits the group "a/b". An unknown type gives an empty
 * list.
 */
export const contentsFor = (positionType: string): Omit<CheckContent, 'id'>[] =>
  (contents[positionType] ?? []).map(([checkItem, checkItemPoint, group, isHalfCovered]) => ({
    checkItem, checkItemPoint, checkScope: isHalfCovered ? '半覆盖检查楼层' : '全部楼层', checkContentColor: '',
    checkDangers: dangerClasses().map(({ hiddenDangerClassify }) => hiddenDangerClassify)
      .filter(text => text.split('/').slice(1).join('/').startsWith(group)),
  }))
