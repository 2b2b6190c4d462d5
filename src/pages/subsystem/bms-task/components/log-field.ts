import type { FieldOf } from '@/utils/fields'

/** What somebody writes on his work: `taskContent` of the form's record. */
export const logField = {
  key: 'taskContent', label: '工作日志', kind: 'long', max: 1000, required: '请填写日志',
  placeholder: '提示：根据当天实际工作内容进行填写，做好工作分类，工作成果应具体，例如完成进度30%、检查完成几个广场，检查发现多少问题等',
} satisfies FieldOf<{ taskContent: string }>
