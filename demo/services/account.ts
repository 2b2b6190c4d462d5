/*
 * Keeps the devices and the profile of the signed-in user. Changes go straight into the shared
 * device table and account objects, so later requests see them.
 */
import { memberById } from '../organisation.ts'
import { type Account, accounts, userRecordOf } from '../people.ts'
import { type Call, service } from '../service.ts'
import { table } from '../store.ts'
import { hoursAgo } from '../time.ts'

/**
 * The named fields are those the code relies on; other details are stored as the app sends them.
 */
interface Device {
  userId: string
  deviceId: string
  lastLoginTime: string
  [detail: string]: unknown
}

/** Everybody has used an old phone and a tablet before. */
const devices = table<Device>(() => accounts.flatMap(({ userId }) => [
  {
    userId, deviceId: `${userId}-1`, deviceBrand: 'HUAWEI', deviceModel: 'ALN-AL00', osName: 'Android', osVersion: '12',
    romName: 'HarmonyOS', romVersion: '4.2.0.130', lastLoginTime: hoursAgo(60),
  },
  {
    userId, deviceId: `${userId}-2`, deviceBrand: 'Apple', deviceModel: 'iPad Pro (12.9-inch) (6th generation)',
    osName: 'iOS', osVersion: '17.5.1', lastLoginTime: hoursAgo(900),
  },
]))

// Latest login first, by comparing the times as text. `filter` makes a new list, so sorting leaves
// the table in its order.
service('/api/api-construction/construction/core/userDevice', {
  'GET getUserDeviceByUserId': ({ user }) =>
    devices.filter(({ userId }) => userId === user.userId)
      .sort((a, b) => b.lastLoginTime.localeCompare(a.lastLoginTime)),
  'POST saveUserDevice'({ user, body }: Call<Device>) {
    // User and device together are the key: a phone used by two people has two entries.
    const known = devices.find(({ userId, deviceId }) => userId === user.userId && deviceId === body.deviceId)
    // The user comes after the body, so a `userId` sent along has no effect.
    const seen = { ...body, userId: user.userId, lastLoginTime: hoursAgo() }
    if (known) Object.assign(known, seen)
    else devices.push(seen)
  },
})

const profileOf = (account: Account) =>
  ({
    ...userRecordOf(account), userNo: memberById(account.userId)?.userNo, birthday: '1988-06-12 00:00:00',
    entryTime: '2015-09-01 00:00:00',
  })

// `edit` falls back to the asker when `pkId` matches no account.
service('/api/api-user/user/org/osUser', {
  'GET current': ({ user }) => userRecordOf(user),
  'GET edit': ({ user, query }) => ({ user: profileOf(accounts.find(({ userId }) => userId === query.pkId) ?? user) }),
  'POST save': ({ user, body }: Call<Partial<Account>>) => userRecordOf(Object.assign(user, body)),
})
