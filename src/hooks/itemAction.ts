import { choose, confirm, usePageBelow, usePageClose } from '@/runtime'
import { submit, toRead } from './submit'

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
  const close = usePageClose()
  const updateBelow = usePageBelow()
  return async function take<Action extends { text: string }>(
    actions: Action[], request: (action: Action) => Promise<unknown>, done: (action: Action) => string,
  ) {
    const action = await chooseAction(actions)
    if (action) await submit('提交中...', () => request(action), {
      done: done(action), failed: '提交失败',
      async then() {
        updateBelow()
        await toRead(2000)
        close()
      },
    })
  }
}
