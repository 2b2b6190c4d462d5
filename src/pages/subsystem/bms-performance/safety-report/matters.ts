/** What a report may be about: as the form names it, and the filter of the list. */
const texts: [form: string, filter?: string][] = [
  ['安全事件瞒报'], ['重大隐患未上报'], ['违规甲类动火作业'], ['安监人员廉洁/违纪违规问题', '廉洁/违纪违规'], ['其他'],
]
export const formMatters = texts.map(([text], index) => ({ value: index + 1, text }))
export const filterMatters = texts.map(([text, filter = text], index) => ({ value: index + 1, text: filter }))
