import type { CheckReport } from '@/api/service/security-check'
import { dayInWords } from '@/utils/dates'
import { parseJsonList } from '@/utils/json'
import { joined } from '@/utils/text'

/** The letter to a plaza before its opening asks for more. */
const beforeOpening = '开业前'

const counted = (count: number | undefined, unit: string) => (count === undefined ? '' : `【${count}】${unit}`)

/** The fixed sentences of the report with its figures; `type` and `way` name the check. */
export function reportText(report: CheckReport, type: string, way: string) {
  const { checkedUnitName: unit = '', contentScopeName: scope, lastRectifyDate } = report
  const days = joined([report.inspectedTimeStart, report.inspectedTimeEnd].map(dayInWords), ' 至 ')
  const deadline = dayInWords(lastRectifyDate)
  const isOpening = type.includes(beforeOpening)
  const [levels] = parseJsonList<Record<string, number>>(report.dangerLevelCount)
  return {
    opening: `依据集团《安全管理制度》，${report.inspectedDept ?? ''}组织${report.inspectedByName ?? ''}`
      + `${days && `于${days}`}对你单位安全管理体系及所辖${unit}`
      + `${scope ?? '消防、安防、电气、特种设备等设备设施'}开展${type}(${way})`
      + `${isOpening ? `请${unit}商管公司督办加快施工进度，在重大隐患销项完成，取得全部消防手续后，方可开业` : ''}。情况如下：`,
    problems: `经检查，你单位存在${Object.entries(levels ?? {}).map(([level, count]) => `【${count}】项${level}`).join('、')}，`
      + `涉及${parseJsonList<string>(report.dangerDept).map(name => `【${name}】 `).join('')}等`
      + `${counted(report.dangerDeptCount, '个部门')}${counted(report.dangerPostCount, '个岗位')}涉及`
      + `${counted(report.safetyItemMajorCount, '项')}${counted(report.safetyItemCount, '条')}隐患安全工作未履职，具体详见安全隐患问题清单。`,
    requirements: isOpening
      ? [
        `1.请${unit}商管公司在开业前督办及完成问题整改，确保广场消防安全；`, `2.${unit}商管公司应认真履行日常值班、巡查、管理职责；`,
        '3.在营运期间应加强巡查和做好各类应急防范工作,杜绝安全事故的发生。',
      ]
      : [
        `要求你单位制定详细工作计划，${deadline && `于${deadline}前`}全部完成隐患整改。在隐患整改期间，安全管理责任部门、责任人应提高`
        + '安全意识，加强日常值班、巡查，做好各类应急防范工作，杜绝安全事故的发生，确保营运安全。',
      ],
  }
}
