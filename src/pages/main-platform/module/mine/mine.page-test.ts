import { expect, test } from 'vitest'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../tests/app'
import { openPage, pageStack, phone, switchTab } from '@/runtime'
import { readUser, saveLoginMode, saveUser } from '@/utils'

const rowOf = async (title: string) => (await see(title)).closest('.van-cell')!.textContent

test.each([
  ['中国区-云澜广场-工程部', '云澜广场'],
  ['云澜广场', '云澜广场'],
  ['', '无组织'],
])('the account tab shows the unit of "%s"', async (unitName, shown) => {
  await openApp('', { as: 'worker' })
  saveUser({ ...readUser(), __account: '13800000003' })
  reply('osUser/current', {
    code: 200, success: true, data: { ...readUser(), __account: undefined, unitName, deptName: '', positionName: '' },
  })
  await switchTab('pages/main-platform/tabBar/mine')
  await see('无职务')
  await see(shown)
  expect(readUser()).toMatchObject({ unitName, __account: '13800000003' })
})

test('the profile lays fresh data over the stored, keeps the stored mail, and closes after "saving"', async () => {
  await openApp('', { as: 'manager' })
  reply('osUser/edit', {
    code: 200, success: true,
    data: { user: {
      fullName: '林小岚', sex: 'female', email: 'new@example.com', positionName: '', birthday: '1988-06-12 00:00:00',
    } },
  })
  await switchTab('pages/main-platform/tabBar/mine')
  await tap('个人信息')
  await see('林小岚')
  expect(await Promise.all(['性别', '职务', '出生日期', '入职时间', '邮件', '部门'].map(rowOf)))
    .toEqual(['性别女', '职务-', '出生日期1988-06-12', '入职时间', '邮件manager@norvane.example', '部门云澜广场'])
  const before = requests().length
  await tap('保存')
  await see('正在保存')
  await until(() => pageStack().length === 1, 'the page closes')
  await seeNot('正在保存')
  expect(requests()).toHaveLength(before)
})

test.each([
  ['USUAL', '登录方式用户名密码', '登录账号13800000002'],
  ['IAM', '登录方式IAM授权', '登录账号林晓岚(lin.xl)'],
] as const)('account safety after a sign-in by %s', async (mode, way, account) => {
  await openApp('', { as: 'manager' })
  saveLoginMode(mode)
  saveUser({ ...readUser(), __account: '13800000002', account: 'lin.xl#OA' })
  const { deviceId } = phone.system()
  breakNetwork('getUserDeviceByUserId')
  await openPage('pages/main-platform/module/mine/accountSafe')
  expect([await rowOf('登录方式'), await rowOf('登录账号')]).toEqual([way, account])
  reply('getUserDeviceByUserId', {
    code: 200, success: true,
    data: [{ deviceId: 'x', deviceBrand: 'B', deviceModel: '2' }, { deviceId, deviceBrand: 'A', deviceModel: '1' }],
  })
  await tap('重新加载')
  await see('厂商ROM: -')
  expect(find('本机')!.closest('li')!.textContent).toContain('A 1')
  expect(document.body.textContent.match(/本机/g)).toHaveLength(1)
})
