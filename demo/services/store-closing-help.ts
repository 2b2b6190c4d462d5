/*
 * Serves the help questions on closing stores, searchable and grouped by category, and counts how
 * often each is read. The questions become table rows with ids, and the counter changes those
 * rows, so later searches show the new figure.
 */
import type { HelpItem } from '../../src/api/service/store-close-check.ts'
import { type Call, service } from '../service.ts'
import { table } from '../store.ts'

const questions: [category: string, title: string, answer: string, read: number][] = [
  ['任务领取', '为什么看不到今晚的闭店任务？', '任务在计划生成时间之后才会出现在“待领”中。仍未出现时，请安全经理在管理后台检查闭店计划。', 128],
  ['任务领取', '领错了任务组怎么办？', '在“待办”中向左滑动该任务组并点击“撤销”，任务组会回到“待领”。', 64],
  ['现场检查', '商户没有提交自检，可以直接检查吗？', '可以。打开该商户，点击右上角“异常情况”，选择“商户未执行闭店任务”，随后由商管人员现场检查并拍照。', 203],
  ['现场检查', '配电箱已经断电，提交时仍提示未断电？', '点击提示中的“刷新”，系统会向监测模块重新获取状态，约五秒后自动再次提交。', 187],
  [
    '现场检查', '商户延迟闭店或请求协助时，列表中的“延”和“助”分别代表什么？点击之后需要在多长时间内到店处理，处理完成后又应当在哪里填写结果？',
    '“延”是商户的延迟闭店申请，“助”是协助申请。认领协助后请尽快到店，结果随该商户的闭店检查一并提交。', 41,
  ],
  ['照片与网络', '照片上传失败会丢失吗？', '不会。照片保存在手机上，网络恢复后再次提交即可。', 96],
  ['照片与网络', '二维码签到时环境太暗怎么办？', '在扫码页面打开闪光灯，或改用拍照签到。', 35],
]
type Item = HelpItem & { category: string }
/**
 * The index is padded to two digits, which keeps ids equally long up to 100 questions.
 */
const items = table(() => questions.map(([category, title, answer, hotValue], index): Item => ({
  id: `18110000000000000${String(index).padStart(2, '0')}`, category, title, answer, hotValue,
})))

service('/api/api-security-duty-app/securityDuty/app/sgys/help', {
  'POST queryHelpList'({ body }: Call<{ keyName: string }>) {
    const found: Record<string, HelpItem[]> = {}
    // The category becomes the key of its group and is left out of the item. Groups appear in the
    // order of their first match, and those without one are absent. An empty keyName matches
    // everything.
    for (const { category, ...item } of items)
      if (`${item.title}${item.answer}`.includes(body.keyName)) (found[category] ??= []).push(item)
    return found
  },
  'POST hotCount'({ body }: Call<{ id: string }>) {
    // An unknown id is passed over silently. Number() makes the plus add rather than join, should
    // the value be text: "41" becomes 42, not "411".
    const item = items.find(({ id }) => id === body.id)
    if (item) item.hotValue = Number(item.hotValue) + 1
  },
})
