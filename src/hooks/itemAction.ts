import { reactive, ref } from 'vue'
import { choose, confirm, usePageBelow, usePageClose } from '@/runtime'
import { submit } from './submit'
import { useLater } from './timers'

/** What can be done about the item on a page; the texts name it in the menu and in the question after it. */
export async function chooseAction<Action extends { text: string }>(actions: Action[]): Promise<Action | undefined> {
  const action = actions[await choose(actions.map(({ text }) => text))]
  return action && (await confirm(`是否${action.text}`)) ? action : undefined
}

/**
 * For a page about one item that awaits an action. Once it is taken, the list below hears of it, and the page closes
 * when the user has read so.
 */
export function useItemAction() {
  const later = useLater()
  const close = usePageClose()
  const updateBelow = usePageBelow()
  const isTaken = ref(false)

  async function take<Action extends { text: string }>(
    actions: Action[], request: (action: Action) => Promise<unknown>, done: (action: Action) => string,
  ) {
    const action = await chooseAction(actions)
    if (action) await submit('提交中...', () => request(action), {
      done: done(action), failed: '提交失败',
      then() {
        isTaken.value = true
        updateBelow()
        later(2000, close)
      },
    })
  }
  return reactive({ isTaken, take })
}
