/*
 * Takes in reports of safety problems, signed or anonymous, and shows them to those who hold the
 * right to read them. Submitting asks for no right, while the list and the single report demand it
 * before they look anything up. An anonymous report loses its name and phone number, and its
 * photos lose their owner, before it joins the table. The table starts with 23 entries made from
 * four seeds.
 */
import type { ReportQuery, SafetyReport } from '../../src/api/service/safety-report.ts'
import { defineModules } from '../modules.ts'
import { fileRefs } from '../pictures.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf, table } from '../store.ts'
import { hoursAgo, timeText } from '../time.ts'
import { storedFiles } from './files.ts'

const seeds: [title: string, matter: number, matterName: string, reporter: string, text: string][] = [
  ['地下车库消防泵长期停用未上报', 2, '重大隐患未上报', '王磊', '地下二层消防泵控制柜自上月起处于手动状态，值班人员知情但未上报。'],
  ['夜间施工动火无人监护', 3, '违规甲类动火作业', '匿名', '三层餐饮区改造，凌晨一点仍在焊接，现场没有监护人和灭火器。'],
  ['商户起火后要求员工不得对外说明', 1, '安全事件瞒报', '匿名', '上周三下午后厨油锅起火，已扑灭，广场要求所有人不得上报。'],
  ['检查人员接受商户宴请', 4, '安监人员廉洁/违纪违规问题', '李倩', '检查结束后在商户处用餐，未支付费用。'],
]
const reports = table<SafetyReport>(() => Array.from({ length: 23 }, (_, n) => {
  // The seeds repeat in turn: entry 5 uses the second one, and from entry 4 on the number is added
  // to keep titles apart. Entries divisible by 3 have no photos.
  const [title, reportMatter, reportMatterName, reportInformation, reportMatterComment] = seeds[n % seeds.length]!
  const isNamed = reportInformation !== '匿名'
  return {
    pkId: newId(), title: n < 4 ? title : `${title}（${n}）`, reportType: isNamed ? '1' : '2', reportMatter,
    reportMatterName,
    reportInformation, reportPhoneNumber: isNamed ? `1360000${String(n).padStart(4, '0')}` : '', reportMatterComment,
    annex: n % 3 ? fileRefs('danger', '现场1.jpg', '现场2.jpg') : '[]', createTime: timeText(-n * 3 - 1),
  }
}))

/**
 * The checks, the grant and the menu entry share this one name, so a change here reaches all
 * three.
 */
const right = 'safetyReportList'
const refusal = '仅总部安全监督管理中心可查看举报'

service('/api/api-security-duty-app/securityDuty/app/safetyReport', {
  'POST submitSafetyReport'({ body }: Call<Omit<SafetyReport, 'pkId' | 'createTime'>>) {
    const isNamed = body.reportType === '1'
    // The id and time come after the spread, so values sent by the client cannot replace them.
    const report: SafetyReport = { ...body, pkId: newId(), createTime: hoursAgo() }
    if (!isNamed) {
      Object.assign(report, { reportInformation: '匿名', reportPhoneNumber: '' })
      // Nothing that is kept may tell who it was, his photos included.
      const photos = (JSON.parse(body.annex || '[]') as { fileId: string }[]).map(({ fileId }) => fileId)
      // The file records are changed in place, in the store that other services read. This happens
      // before the report is pushed, so an annex that cannot be parsed stops the request with
      // nothing stored.
      storedFiles.filter(({ fileId }) => photos.includes(fileId))
        .forEach(file => Object.assign(file, { createUser: '', createBy: '' }))
    }
    reports.push(report)
    return report.pkId
  },
  'POST querySafetyReportPage'({ user, body }: Call<ReportQuery>) {
    demand(user, right, refusal)
    // The filter is a comma list of text, hence the String() around the matter below; an empty
    // filter admits all matters.
    const matters = body.reportMatter ? body.reportMatter.split(',') : []
    const found = reports
      .filter(({ title, reportInformation, reportMatter }) =>
        `${title} ${reportInformation}`.includes(body.title) && (!matters.length || matters.includes(String(reportMatter))))
      .sort((one, other) => one.createTime.localeCompare(other.createTime) * (body.sortRule === '1' ? 1 : -1))
    // A last page that is partly filled counts as a page: 23 reports at 10 each make 3.
    return { data: pageOf(found, body.pageNo, body.pageSize), totalPage: Math.ceil(found.length / body.pageSize) }
  },
  'GET getSafetyReport'({ user, query }) {
    demand(user, right, refusal)
    const report = reports.find(({ pkId }) => pkId === query.pkId)
    if (!report) throw refuse('举报不存在')
    return report
  },
})

grant([right])
const pages = '/pages/subsystem/bms-performance/safety-report'
// The list entry alone carries the permission key, in line with the checks above: submitting
// demands no right.
defineModules('security_duty', [
  ['安全举报', '实名或匿名反映安全问题', 'bms-performance/report1', `${pages}/index`],
  ['举报列表', '总部查看收到的举报', 'bms-performance/report2', `${pages}/report-list`, { PERMISSION_KEY_: right }],
])
