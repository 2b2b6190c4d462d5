/*
 * Serves notices and a small library of documents from two tables filled with sample rows. Notices
 * are filtered by publisher and paged, or fetched singly by id. The documents of four folders
 * share one table, and answer does the searching, date limits and paging for all of them; the
 * handlers below it differ mainly in the folder they name and the request fields they read.
 */
import type { Notice, NoticeQuery, RuleDocument } from '../../src/api/service/common.ts'
import type { DocumentFilters } from '../../src/api/service/service-tab.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { fileRefs } from '../pictures.ts'
import { type Call, service } from '../service.ts'
import { newId, pageOf, table } from '../store.ts'
import { hoursAgo } from '../time.ts'

const files = (...names: string[]) => fileRefs('document', ...names)
const daysAgo = (days: number) => hoursAgo(24 * days)

/**
 * The notices take these in turn, so with 25 notices and five titles each title occurs five times.
 */
const titles = [
  '关于开展岁末年初消防安全大检查的通知', '2026年第四季度安全履职考核结果公示', '动火作业“十不准”学习材料',
  '关于进一步加强商业广场餐饮商户燃气使用、排油烟管道清洗以及夜间闭店断电断气工作的补充要求', '冬季防冻防滑应急预案发布',
]

/**
 * Adds the publisher's id, which the list request filters by.
 */
interface PublishedNotice extends Notice {
  publishSystem: string
}
/** Two publishers: the safety centre and the business management system. */
export const notices = table<PublishedNotice>(() =>
  Array.from({ length: 25 }, (_, index) => ({
    id: newId(), title: titles[index % titles.length]!, createTime: daysAgo(index * 3),
    publishSystem: index % 4 === 3 ? '1593863542950993922' : '1601185649340866561',
    publishSystemName: index % 4 === 3 ? '【经营】' : '【安监】', publishOrgName: index % 4 === 3 ? '经营管理中心' : '安全监督管理中心',
    icon: index % 3 === 0 ? fileRefs('notice', '公告.png') : '',
    file: index % 2 === 0 ? files('检查通知（盖章版）.pdf', '自查表.xlsx') : '',
    noticeContent: `<h3>${titles[index % titles.length]}</h3><p>各大区、城市公司、广场：</p><p>请于<b>本月底前</b>完成自查自改，重点检查<span style="color:#e5322d">疏散通道、配电室、餐饮后厨</span>，并将结果录入系统。</p><ol><li>发现问题立即整改；</li><li>不能立即整改的，落实临时措施。</li></ol><p>特此通知。</p>`,
  })))

service('/api/api-base-data/baseData/core/noticeManage', {
  'POST getNVYNoticePageInfo'({ body: { page, pageSize, publishSystem } }: Call<NoticeQuery>) {
    // Without a publisher the notices of both are listed.
    const found = notices.filter(notice => !publishSystem || notice.publishSystem === publishSystem)
    // The total counts the matches before paging, so that the caller can tell how many pages there
    // are.
    return { records: pageOf(found, page, pageSize), total: found.length }
  },
})
// The path says api-baseData here and api-base-data for the list above, so the two cannot share
// one registration. An unknown id answers undefined.
service('/api/api-baseData/baseData/core/noticeManage', {
  'GET getNoticeInfoById': ({ query }) => notices.find(({ id }) => id === query.noticeId),
})

/**
 * The folder decides which request can find a document.
 */
interface Filed extends RuleDocument {
  folder: string
}
const article = '<h3>通道不是仓库</h3><p>消防疏散通道<b>任何时候</b>都应保持畅通。发现堆物，先拍照、再清理、后上报。</p>'
const documents = table<Filed>(() => {
  // The first two documents of a folder carry the update mark, which isHaveUpdate looks for.
  const make = (folder: string, index: number, named: object, more: object): Filed => ({
    id: newId(), folder, hasUpdateMark: index < 2 ? '1' : '0', ...named, ...more,
  })
  // Fourteen rounds of four documents, one for each folder, make 56 rows. Each folder has its own
  // title field, fileName, caseName or name, and either releaseTime or createTime. A new folder
  // must use one of these, or answer cannot search or date it. In the support folder rows 4 and 9
  // get no text.
  return Array.from({ length: 14 }, (_, index) => [
    make('1943152317015838721', index, { fileName: `安全管理制度第${index + 1}册` }, {
      releaseTime: daysAgo(index * 12), fileDetail: files(`安全管理制度第${index + 1}册.pdf`),
    }),
    make('1871107510135513089', index, { fileName: `贯标小作文 ${index + 1}：疏散通道` }, {
      releaseTime: daysAgo(index * 9), textContent: article,
    }),
    make('cases', index, { caseName: `创新案例 ${index + 1}：可视化配电箱` }, {
      createTime: daysAgo(index * 15), file: files('案例.png'),
    }),
    make('support', index, { name: `制度支持资料 ${index + 1}` }, {
      createTime: daysAgo(index * 20), ...(index % 5 !== 4 && { textContent: article }),
    }),
  ]).flat()
})

/**
 * An omitted text or limit becomes an empty string and then restricts nothing: every title
 * includes it, and an empty limit is skipped.
 */
function answer(folder: string, { pageNo, pageSize }: PageQuery<object>, text = '', from = '', to = '') {
  const found = documents.filter(document => {
    // Times are compared as text, which gives the right order only while the limits and the stored
    // times are written alike, from year down.
    const time = document.releaseTime ?? document.createTime ?? ''
    return document.folder === folder
      && (document.fileName ?? document.caseName ?? document.name ?? '').includes(text)
      && (!from || time >= from)
      && (!to || time <= to)
  })
  // Fourteen matches at ten a page give two pages; no match gives zero.
  return {
    data: pageOf(found, pageNo, pageSize), totalCount: found.length, totalPage: Math.ceil(found.length / pageSize),
    pageNo, pageSize,
  }
}

service('/api/api-task/task/learn/learnGardenDocFileList', {
  'POST isHaveUpdate': () =>
    ({ haveUpdate: documents.some(
      ({ folder, hasUpdateMark }) => folder === '1943152317015838721' && hasUpdateMark === '1'
    ) ? '1' : '0' }),
  'POST homepageList': ({ body }: Call<PageQuery<DocumentFilters>>) =>
    answer(body.params.dirId, body, body.params.fileName, body.params.releaseTimeStart, body.params.releaseTimeEnd),
})
/**
 * The field names carry the comparison: LK is matched as part of the title, GE and LE are the
 * earliest and latest time.
 */
type Created = Record<'Q_CASE_NAME__S_LK' | 'Q_NAME__S_LK' | 'Q_CREATE_TIME__D_GE' | 'Q_CREATE_TIME__D_LE', string>
service('/api/api-construction/construction/core', {
  'POST innovativeCase/query': ({ body }: Call<PageQuery<Created>>) =>
    answer(
      'cases', body, body.params.Q_CASE_NAME__S_LK, body.params.Q_CREATE_TIME__D_GE, body.params.Q_CREATE_TIME__D_LE,
    ),
  'POST dataDownload/query': ({ body }: Call<PageQuery<Created>>) =>
    answer('support', body, body.params.Q_NAME__S_LK, body.params.Q_CREATE_TIME__D_GE, body.params.Q_CREATE_TIME__D_LE),
})
