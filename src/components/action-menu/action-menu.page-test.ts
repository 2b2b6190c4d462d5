import { beforeEach, expect, test } from 'vitest'
import { h, ref } from 'vue'
import { openApp, see, seeNot, show, tap } from '../../../tests/app'
import ActionMenu from './action-menu.vue'

beforeEach(() => openApp('', { as: 'worker' }))

test('opens by a tap or by the page, answers the whole choice and closes unless told to stay', async () => {
  const [isOpen, active, heard, keeps] = [ref(false), ref(NaN), ref<unknown[]>([]), ref(false)]
  show(() => h(ActionMenu, {
    modelValue: isOpen.value, 'onUpdate:modelValue': value => (isOpen.value = value),
    active: active.value, 'onUpdate:active': value => (active.value = value),
    list: ['拍照', { id: '2', name: '二维码' }, { name: '定位', disabled: true }], rangKey: 'name', allowClose: !keeps.value,
    onChange: (...choice) => heard.value.push(choice), onCancel: () => heard.value.push('cancel'),
  }, () => '签到'))
  await tap('签到')
  await see('请选择')
  await tap('二维码')
  await seeNot('二维码')
  expect([heard.value, isOpen.value, active.value]).toEqual([[[{ id: '2', name: '二维码', text: '二维码' }, 1]], false, 1])

  keeps.value = true
  isOpen.value = true
  await tap('拍照')
  await see('二维码')
  expect(active.value).toBe(0)
  await tap('取消')
  await seeNot('二维码')
  expect([heard.value.slice(1), isOpen.value]).toEqual([[[{ text: '拍照' }, 0], 'cancel'], false])

  isOpen.value = true
  await see('拍照')
  history.back()
  await seeNot('拍照')
  expect([heard.value.length, isOpen.value]).toEqual([3, false])
})
