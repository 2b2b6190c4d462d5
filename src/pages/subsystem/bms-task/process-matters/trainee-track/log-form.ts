import type { LogTexts } from '@/api/service/intern'
import { toDate } from '@/utils/dates'
import { defineForm } from '@/utils/fields'

/** Strictly between these hours, by the phone's clock, a log may be written. */
const [opening, closing] = ['08:00:00', '19:00:00']
export function isLogTime() {
  const time = toDate().format('HH:mm:ss.SSS')
  return time > `${opening}.000` && time < `${closing}.000`
}

/** How a log is written; the form says it, too. */
export const logHint = '根据当天实际工作内容进行填写,做好工作分类,工作成果应 具体,例如1.XXX文档输出80%;2.XXX工作已完成,若没有, 请填无'

export const noTexts = (): LogTexts => ({ content1: '', content2: '', content3: '' })

/** The three texts of a day, named from that day on: "今日" and "明日", or "昨日" and "今日". */
export const logFields = (day = '今日', next = '明日') => defineForm<LogTexts>(
  ([['content1', `${day}已完成`], ['content2', `${day}正在做`], ['content3', `${next}工作计划`]] as const)
    .map(([key, label]) => ({
      key, label, kind: 'long', max: 500, placeholder: '不超过500个字', required: `请填写${label}，没有请填无`,
    })),
)
