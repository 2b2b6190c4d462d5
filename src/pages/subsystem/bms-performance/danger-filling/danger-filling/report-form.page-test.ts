import { expect, test } from 'vitest'
import type { DangerDetail } from '@/api/service/hidden-danger'
import { classified, emptyForm, firstProblem, submissionOf, withLoaded } from './report-form'

const form = (changes: object) => ({
  ...emptyForm(), fillUnit: 'A', rectifyUnit: 'B', checkTime: '2026-05-01', rectifyDeadlineTime: '2026-05-15',
  ...changes,
})
const deadline = '整改截至时间需在检查时间+5天至+30天之间！'

test.each<[name: string, changes: object, isQuick: boolean, problem: string | undefined]>([
  ['four days', { rectifyDeadlineTime: '2026-05-05' }, false, deadline],
  ['five days', { rectifyDeadlineTime: '2026-05-06' }, false, undefined],
  ['thirty days', { rectifyDeadlineTime: '2026-05-31' }, false, undefined],
  ['thirty-one days', { rectifyDeadlineTime: '2026-06-01' }, false, deadline],
  ['one day, at once', { rectifyDeadlineTime: '2026-05-02' }, true, undefined],
  ['its own unit rectifies', { rectifyUnit: 'A' }, false, '填报单位与整改单位为同一单位时，整改责任人必填！'],
  ['its own unit, a person named', { rectifyUnit: 'A', rectifyUser: '1' }, false, undefined],
  ['a photo on its way', { images: [{ path: 'a.jpg', status: 'error' }] }, false, '有照片尚未上传成功，请稍候或点击重试'],
])('%s', (_, changes, isQuick, problem) => {
  expect(firstProblem(form(changes), [], [], isQuick)?.text).toBe(problem)
})

test('a classification brings summary and deadline; at once means one day', () => {
  const standard = { riskTail: '1', riskTailName: '消防/通道/堆物', rectificationDeadline: '3' }
  expect(classified(standard, '2026-12-30', false)).toMatchObject({
    riskResume: '堆物', rectifyDeadlineTime: '2027-01-02',
  })
  expect(classified(standard, '2026-12-30', true)).toMatchObject({ rectifyDeadlineTime: '2026-12-31' })
})

test('a loaded danger goes out as it came in, with its files and each of its places', () => {
  const images = '[{"fileId":"1","fileName":"a.jpg"}]'
  const files = '[{"fileId":"2","fileName":"b.pdf"}]'
  const place = {
    id: '7', addressCode: 'P', addressCodeName: 'P(1)', riskDescribe: '堆物', riskLevel: '3', images, files, trainif: '1',
    trainifName: '是',
  }
  const danger: DangerDetail = {
    riskTail: '1', riskTailName: 'x/y', rectifyDeadlineTime: '2026-05-09 23:59:59', checkTime: '2026-05-01 00:00:00',
    riskLevel: '3', trainif: '0', subList: [place],
  }
  const single = submissionOf(withLoaded(emptyForm(), danger), '9', true)
  expect(single).toMatchObject({
    rectifyDeadlineTime: '2026-05-09 23:59:59', checkTime: '2026-05-01 00:00:00', riskBelong: 'merchantRisk', images,
    files, subList: [{ ...place, id: '9' }],
  })
  expect(single).not.toHaveProperty('id')

  const other = { ...place, id: '8', addressCode: 'Q', images: '' }
  const several = submissionOf(withLoaded(emptyForm(), { ...danger, subList: [place, other] }), '9', false)
  expect(several.subList).toMatchObject([place, other])
})
