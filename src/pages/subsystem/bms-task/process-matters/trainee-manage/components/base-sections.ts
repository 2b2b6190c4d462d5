import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { timeText } from '@/utils/dates'
import { isEmptyValue } from '@/utils/fields'
import { bracketed, codeText, joined } from '@/utils/text'
import { healthCategory } from '../../../components/resume/health'

/** The lists that give a record's keys their names. */
interface Names {
  place: (key: string) => string
  subject: (id: string) => string
}
const isEmpty = isEmptyValue

/** What a record says of an intern ("3") or a consultant ("4"). */
export function baseSections(userType: string, { place, subject }: Names): { title: string; rows: RecordRow[] }[] {
  const isIntern = userType === '3'
  const isConsultant = userType === '4'
  const pay = isConsultant ? 'currentSalary' : 'salary'
  function term({ expirationNum, expirationUnit }: Record<string, unknown>) {
    if (isEmpty(expirationNum)) return ''
    const unit = !isConsultant ? '个月' : codeText(expirationUnit) === '1' ? '月' : '年'
    return `${codeText(expirationNum)} ${unit}`
  }
  return [
    {
      title: '个人信息', rows: [
        { label: '出生日期', value: ({ birthDay }) => timeText(birthDay, 'YYYY/MM/DD') }, { label: '年龄', value: 'age' },
        { label: '籍贯', value: 'hometown' }, { label: '联系方式', value: 'tel' }, { label: '婚姻状况', value: 'maritalStatus' },
        { label: '身高', value: 'height', unit: 'cm' }, { label: '体重', value: 'weight', unit: 'kg' },
        {
          label: '健康指数', value: 'healthIndex',
          format: index => codeText(index) + bracketed(healthCategory(index), '（）'),
        },
        { label: '现居住地', value: 'homeAddress' },
      ],
    },
    {
      title: isIntern ? '实习信息' : '工作信息', rows: [
        { label: '工号', value: 'empNo' }, { label: '工作地点', value: ({ workPlace }) => place(codeText(workPlace)) },
        {
          label: isConsultant ? '当前薪资' : '实习补贴',
          value: record => (isEmpty(record[pay]) ? '0' : `${codeText(record[pay])}k/月`),
        },
        { label: '所在组组长', value: 'groupLeaderName', when: () => isIntern },
        { label: '直接上级', value: 'groupLeaderName', when: () => isConsultant },
        { label: '分管部门总', value: 'teamDeputyManagerName' },
        { label: '劳动合同主体', value: record => subject(codeText(record.subject)) }, { label: '入司日期', value: 'entryTime' },
        { label: isConsultant ? '合同期限' : '实习期限', value: term },
        { label: isConsultant ? '合同结束日期' : '实习结束日期', value: 'expirationTime' },
        { label: '所属合作单位', value: 'cooperationUnit', when: () => isConsultant },
        {
          label: '关联中台用户及ID',
          value: ({ middlePlatformName, middlePlatformId }) =>
            joined([middlePlatformName, bracketed(middlePlatformId, '()')]),
        },
      ],
    },
    {
      title: '学历&专业&技能', rows: [
        { label: '最高学历', value: 'highestEducationLevelName' }, { label: '所属院校', value: 'school' },
        { label: '所属专业', value: 'specialities' }, { label: '持证情况', value: 'certificate' },
        { label: '关联证书', value: 'associationCertificate' },
      ],
    },
  ]
}
