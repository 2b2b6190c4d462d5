import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { joined } from '@/utils/text'

/** What a node of a task says of itself, below its name. */
export const nodeRows: RecordRow[] = [
  { label: '负责人', value: 'userName' }, { label: '参与人', value: 'joinUserName', empty: '无' },
  { label: '起止时间', value: ({ nodeTimeStart, nodeTimeEnd }) => joined([nodeTimeStart, nodeTimeEnd], '-') },
  { label: '时长(天)', value: 'duration' }, { label: '完成标准', value: 'standard', stacked: true },
]
