import { beforeEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { switchTab } from '@/runtime'
import { openApp, see, tap, until } from '../../../tests/app'

let row: HTMLElement
const chosen = () =>
  [...document.querySelectorAll('[role=tab]')].findIndex(tab => tab.getAttribute('aria-selected') === 'true')
/** Until nothing moves any more, and a while on. */
const rest = () => new Promise(resolve => setTimeout(resolve, 600))
function finger(type: string) {
  const touch = new Touch({ identifier: 1, target: row })
  row.dispatchEvent(new TouchEvent(type, { touches: [touch], changedTouches: [touch], bubbles: true }))
}

beforeEach(async () => {
  await openApp('', { as: 'manager' })
  await switchTab('pages/main-platform/tabBar/pended')
  row = await until(() => document.querySelector<HTMLElement>('.snap-x'), 'the lists stand')
})

/** A real finger: what scrolls at it is the browser's choice. */
async function swipe(from: number, to: number) {
  // The page may be shown smaller than it is.
  const scale = frameElement!.getBoundingClientRect().width / innerWidth
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    cdp().send('Input.dispatchTouchEvent', { type, touchPoints: places.map(x => ({ x: x * scale, y: 400 * scale })) })
  await touch('touchStart', from)
  for (let step = 1; step <= 10; step++) await touch('touchMove', from + ((to - from) * step) / 10)
  await touch('touchEnd')
}

test('a tapped tab stays, also where a busy phone has not moved there in time', async () => {
  const orders = vi.spyOn(row, 'scrollTo').mockImplementationOnce(() => {})
  await tap('已审批')
  await until(() => row.scrollLeft === row.clientWidth, 'its page is seen')
  await rest()
  expect(chosen()).toBe(1)
  // Added to a movement that the page doesn't know of yet, a jump ends between two lists or at the wrong one.
  expect(orders).not.toHaveBeenCalledWith(expect.objectContaining({ behavior: 'instant' }))
})

test('who swipes half way and back, or wheels on from a tapped tab, gets there', async () => {
  row.style.scrollSnapType = 'none' // a finger holds it between two pages
  finger('touchstart')
  row.scrollLeft = row.clientWidth * 0.7
  await until(() => chosen() === 1, 'the next tab is marked')
  finger('touchmove')
  row.scrollLeft = 0
  await rest()
  expect([chosen(), row.scrollLeft]).toEqual([0, 0])

  await tap('已审批')
  await until(() => row.scrollLeft === row.clientWidth, 'its page is seen')
  row.dispatchEvent(new WheelEvent('wheel', { deltaX: 400, bubbles: true }))
  row.scrollLeft = row.clientWidth * 2
  await rest()
  expect([chosen(), row.scrollLeft]).toEqual([2, row.clientWidth * 2])
})

test('a finger on the rows swipes to the next list, and back', async () => {
  await see('待审批')
  await swipe(350, 50)
  await until(() => chosen() === 1, 'the next list is there')
  await rest()
  await swipe(50, 350)
  await until(() => chosen() === 0, 'the first one is back')
})
