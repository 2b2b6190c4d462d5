import { expect, test } from 'vitest'
import type { CheckReport } from '@/api/service/security-check'
import { reportText } from './report-text'

const report = {
  inspectedDept: '安全监督管理中心', inspectedByName: '周明远', inspectedTimeStart: '2026-11-08 00:00:00',
  inspectedTimeEnd: '2026-11-22', checkedUnitName: '云澜广场', contentScopeName: null,
  dangerLevelCount: '[{"重大隐患A":1,"一般隐患":12}]', dangerDept: '["工程部","运营部"]', dangerDeptCount: 2, dangerPostCount: 3,
  safetyItemMajorCount: 4, safetyItemCount: 5, lastRectifyDate: '2026-12-01',
} as CheckReport

test('the letter is made of fixed sentences and the figures of the report', () => {
  expect(reportText(report, '月度安全检查', '现场检查')).toEqual({
    opening: '依据集团《安全管理制度》，安全监督管理中心组织周明远于2026年11月08日 至 2026年11月22日对你单位安全管理体系及所辖云澜广场'
      + '消防、安防、电气、特种设备等设备设施开展月度安全检查(现场检查)。情况如下：',
    problems: '经检查，你单位存在【1】项重大隐患A、【12】项一般隐患，涉及【工程部】 【运营部】 等【2】个部门【3】个岗位涉及'
      + '【4】项【5】条隐患安全工作未履职，具体详见安全隐患问题清单。',
    requirements: [expect.stringContaining('于2026年12月01日前全部完成隐患整改。')],
  })
  expect(reportText({ ...report, contentScopeName: '', dangerLevelCount: '[]' }, '检查', '检查')).toMatchObject({
    opening: expect.stringContaining('所辖云澜广场开展检查(检查)。'), problems: expect.stringContaining('你单位存在，涉及'),
  })
})

test('before an opening it asks for the opening conditions in place of a deadline', () => {
  const { opening, requirements } = reportText(report, '开业前安全检查', '现场检查')
  expect(opening).toContain('(现场检查)请云澜广场商管公司督办加快施工进度，在重大隐患销项完成，取得全部消防手续后，方可开业。情况如下：')
  expect(requirements.map(text => text.slice(0, 2))).toEqual(['1.', '2.', '3.'])
})
