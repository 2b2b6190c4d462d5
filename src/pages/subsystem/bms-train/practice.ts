import type { PracticalReserve } from '@/api/service/train'
import { parseJsonList } from '@/utils/json'
import { codeText } from '@/utils/text'

/** What an employee has to be seen with, in the order in which it is always named. */
export const photoKinds = [
  { key: 'extingUrl', name: '灭火器' }, { key: 'hoseUrl', name: '消防软管' }, { key: 'blanketUrl', name: '灭火毯' },
  { key: 'potcoverUrl', name: '应急锅盖' },
].map(kind => ({ ...kind, title: `${kind.name}实操照片` }))

/** By their kinds; a text that can't be read holds none. */
const byKind = (text?: string): Partial<Record<string, string>> => parseJsonList<Record<string, string>>(text)[0] ?? {}

/** The photos of a reservation, each with what became of it: "0" failed, another text passed, none not judged. */
export function practicePhotos({ photos, photosStatus }: PracticalReserve = {}) {
  const [pictures, marks] = [byKind(photos), byKind(photosStatus)]
  return photoKinds.map(({ key, title }) => ({ key, title, photo: pictures[key], mark: codeText(marks[key]) }))
}
export type PracticePhoto = ReturnType<typeof practicePhotos>[number]
