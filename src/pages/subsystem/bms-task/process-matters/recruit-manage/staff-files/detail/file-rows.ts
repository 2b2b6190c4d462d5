import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { codeText } from '@/utils/text'
import { healthText } from '../../../../components/resume/health'
import { agreements, dispatches } from '../../components/staff-codes'

/** The lists that give a file's ids their names. */
export interface FileNames {
  subject: (id: unknown) => string
  insurer: (id: unknown) => string
}
type Details = Record<string, unknown>
const isEndless = ({ indefiniteTerm }: Details) => codeText(indefiniteTerm) === '1'
const coded = (names: Record<string, string | undefined>, key: string) => (file: Details) =>
  names[codeText(file[key])] ?? file[key]
const text = (label: string, value: RecordRow['value'], unit?: string): RecordRow => ({ label, value, unit, empty: '' })

/** What a file says of its owner, in sections. */
export const fileSections = ({ subject, insurer }: FileNames): { title: string; rows: RecordRow[] }[] => {
  function payers({ salaryMethod, salaryEntityA, salaryEntityB, entityASalary, entityBSalary }: Details) {
    const [first, second] = [subject(salaryEntityA), subject(salaryEntityB)]
    if (codeText(salaryMethod) === '1') return first
    return codeText(salaryMethod) === '2'
      ? `${first}${codeText(entityASalary)}K+${second}${codeText(entityBSalary)}K`
      : salaryEntityA
  }
  return [
    {
      title: '个人信息', rows: [
        text('联系方式', 'tel'), text('出生日期', 'birthDay'), text('籍贯', 'hometown'), text('现居住地', 'homeAddress'),
        text('身高', 'height', 'cm'), text('体重', 'weight', 'kg'),
        text('健康指数', ({ healthIndex }) => healthText(healthIndex)), text('婚姻状况', 'maritalStatus'),
      ],
    },
    {
      title: '工作信息', rows: [
        text('工号', 'empNo'), text('Brimtalk号', 'userNo'), text('Brimtalk单位', 'brimtalkUnitName'),
        text('Brimtalk组织', 'userUnit'), text('入司日期', 'entryTime'),
        text('最近一次入职Quorveth日期', 'entryQuorvethTime'), text('试用期限', 'probationPeriod', '个月'),
        text('试用结束日期', 'probationEndDate'),
        text('合同期限', file => (isEndless(file)
          ? '无固定期限'
          : `${codeText(file.expirationNum) || 0}${codeText(file.expirationUnit) === '1' ? '月' : '年'}`)),
        text('合同结束日期', file => (isEndless(file) ? '无固定期限' : file.expirationTime)),
        text('劳动合同主体', file => subject(file.subject)),
        text('社保缴纳方', ({ socialSecurityLocation }) => insurer(socialSecurityLocation)),
        text('发薪方式', coded({ 1: '单边发薪', 2: '双边发薪' }, 'salaryMethod')), text('发薪主体', payers),
        text('当前薪资', ({ currentSalary }) => codeText(currentSalary) || '0', 'K/月'),
        text('最近一次调薪日期', 'promotionTime'),
        text('是否签订激励奖金补偿协议', coded(agreements, 'compensationAgreement')),
        text('是否接收两地调派', coded(dispatches, 'beijinZhuhai')),
        text('兼职岗位', ({ partTimePosts }) => ((partTimePosts ?? []) as { deptName: string; positionName: string }[])
          .map(({ deptName, positionName }) => `${deptName} - ${positionName}`).join('、')),
        text('档案维护人', 'archiveManagerName'),
      ],
    },
    {
      title: '学历&专业&技能', rows: [
        text('最高学历', 'highestEducationLevelName'), text('院校', 'school'), text('专业', 'specialities'),
        text('持证情况', 'certificate'), text('关联证书', 'associationCertificate'),
      ],
    },
  ]
}
