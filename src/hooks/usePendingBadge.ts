import { bpmApi } from '@/api/service/bpm'
import { onPageShow, setTabBadge } from '@/runtime'
import { push } from '@/utils/push'
import { badgeText } from '@/utils/text'

const todoTab = 2

/** Asks how many items wait for the user and shows it on the to-do tab and the app's icon. */
export async function refreshPending(): Promise<{ tasks: number; copies: number } | undefined> {
  try {
    const { unHandTaskNum = 0, unHandCpNum = 0 } = (await bpmApi.myUnhandledTaskAndCp()) ?? {}
    const total = Number(unHandTaskNum) + Number(unHandCpNum)
    push.setBadgeNumber(total)
    setTabBadge(todoTab, badgeText(total))
    return { tasks: Number(unHandTaskNum), copies: Number(unHandCpNum) }
  } catch {
    // The badges stay as they were.
  }
}

export const usePendingBadge = () => onPageShow(() => void refreshPending())
