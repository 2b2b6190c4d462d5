import type { Task } from '@/api/service/task'
import type { CardMark } from '@/components/row-card/row-card.vue'
import { codeText, joined } from '@/utils/text'
import { levelName, levelOf } from './levels'

/** What the places that show a task have of their own. */
export interface TaskLook {
  /** A badge in place of the level's picture, and what it says. */
  badge?: (task: Task) => string
  mark: (status: string, name: string) => CardMark
  progress: (process: Task['process']) => string
  /** The colour of the progress. */
  tone?: (status: string) => string
  participants: (task: Task) => string | undefined
}

const of = (colours: Record<string, string>, other: string) => (status: string) => colours[status] ?? other
const nameColour = of(
  { 2: '#FA8C16', 3: '#FA8C16', 5: '#389E0D', 6: '#389E0D', 13: '#CF1322', 14: '#CF1322' }, '#333333',
)
const lightColour = of({ 13: '#CF1322', 14: '#CF1322' }, '#389E0D')
const profileColour = of({ 5: '#3AC295', 15: '#3AC295', 12: '#EA5757', 13: '#EA5757', 14: '#EA5757' }, '#276EF4')

const percent = (process: Task['process']) => `${Number(process) ? process : 0}%`

const list: TaskLook = {
  mark: (status, name) => [name, nameColour(status), '', lightColour(status)], progress: percent,
  participants: ({ nodeUserName }) => nodeUserName,
}
export const taskLooks = {
  /** Lists of tasks. */
  list,
  /** What a meeting has decided on: participants are named once for each node. */
  meeting: {
    ...list, progress: process => codeText(process),
    participants: ({ nodeList }) => joined((nodeList ?? []).map(({ joinUserName }) => joinUserName), ','),
  },
  /** What stands below a piece of assigned work. */
  assigned: {
    ...list, badge: ({ levelName }) => levelName ?? '', mark: (status, name) => [name, nameColour(status)],
  },
  /** What somebody's profile says of his tasks. */
  profile: {
    ...list, badge: ({ level }) => levelName(level), tone: profileColour,
    mark: (status, name) => [name, profileColour(status)],
  },
} satisfies Record<string, TaskLook>

export const badgeColour = ({ level }: Task) => levelOf(level).colour
