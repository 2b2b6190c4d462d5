import type { FireAlarm } from '@/api/service/fire-monitor'
import { fireTypes, reportStatuses } from '@/catalogue/fire-codes'
import { bracketed, codeText, joined } from '@/utils/text'
import { red } from './verdicts'

/** An alarm as the lists hand it on. */
export type ListedAlarm = FireAlarm & { fireTypeVal?: string; reportStatusVal?: string }

export const listed = (alarm: FireAlarm): ListedAlarm => ({
  ...alarm, infoType: codeText(alarm.infoType), fireType: codeText(alarm.fireType),
  fireTypeVal: fireTypes[alarm.fireType], reportStatusVal: reportStatuses[alarm.reportStatus],
})

/** The alarm that a page was opened with. */
export function readAlarm(item = ''): Partial<ListedAlarm> {
  try {
    return (JSON.parse(item) as ListedAlarm | null) ?? {}
  } catch {
    return {}
  }
}

export const isFireAlarm = ({ infoType }: FireAlarm) => infoType === '0'
export const kindMark = ({ infoType }: FireAlarm): [text: string | undefined, colour: string] =>
  [{ '0': '火警', '6': '预警' }[infoType], red]
export const pointText = ({ pointCode, pointDesc, devTypeName }: FireAlarm) =>
  joined([bracketed(pointCode), pointDesc, devTypeName])
export const verifierOf = ({ checkUserPost, checkUser }: Partial<FireAlarm>) => joined([checkUserPost, checkUser], '-')
/** Some records hold the addresses of their photos in brackets. */
export const plainPhotos = ({ picList = [] }: Partial<FireAlarm>) =>
  picList.map(photo => ({ ...photo, path: (photo.path ?? '').replace('[', '').replace(']', '') }))

/** Several alarms that are handled as one. */
export const joinedIds = (rows: FireAlarm[]) => rows.map(({ id }) => id).join(',')
