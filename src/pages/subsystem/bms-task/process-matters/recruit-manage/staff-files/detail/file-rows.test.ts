import { expect, test } from 'vitest'
import { fileSections } from './file-rows'

const rows = fileSections({ subject: id => ({ a: '甲公司', b: '乙公司' })[String(id)] ?? '', insurer: () => '' })
  .flatMap(section => section.rows)
const read = (label: string, file: Record<string, unknown>) => {
  const { value } = rows.find(row => row.label === label)!
  return typeof value === 'function' ? value(file) : file[value]
}

test.each([
  ['合同期限', { indefiniteTerm: 1, expirationNum: 3 }, '无固定期限'], ['合同结束日期', { indefiniteTerm: '1' }, '无固定期限'],
  ['合同期限', { expirationUnit: 1, expirationNum: 6 }, '6月'], ['合同期限', { expirationUnit: '2' }, '0年'],
  ['发薪方式', { salaryMethod: 2 }, '双边发薪'], ['发薪方式', { salaryMethod: 3 }, 3],
  [
    '发薪主体', { salaryMethod: '2', salaryEntityA: 'a', entityASalary: 8, salaryEntityB: 'b', entityBSalary: 4 },
    '甲公司8K+乙公司4K',
  ],
  ['当前薪资', {}, '0'], ['是否签订激励奖金补偿协议', { compensationAgreement: 2 }, '不涉及'],
  [
    '兼职岗位',
    { partTimePosts: [{ deptName: '工程部', positionName: '主管' }, { deptName: '运营部', positionName: '专员' }] },
    '工程部 - 主管、运营部 - 专员',
  ],
])('%s of %j reads "%s"', (label, file, text) => expect(read(label, file)).toBe(text))
