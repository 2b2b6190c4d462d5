/** The place of a tag's value in a directory of the photo's data, 0 for none. */
function placeOf(data: DataView, directory: number, tag: number, isLittle: boolean) {
  const count = data.getUint16(directory, isLittle)
  for (let entry = directory + 2; entry < directory + 2 + count * 12; entry += 12)
    if (data.getUint16(entry, isLittle) === tag) return data.getUint32(entry + 8, isLittle)
  return 0
}

const dataSegment = 0xffe1
const [detailsTag, takenTag] = [0x8769, 0x9003]

/** When a JPEG photo was taken, as its own data say; '' for one that carries no time. */
export function shootTimeOf(photo: ArrayBuffer): string {
  const data = new DataView(photo)
  try {
    let segment = 2
    while (data.getUint16(segment) !== dataSegment) segment += 2 + data.getUint16(segment + 2)
    const start = segment + 10
    const isLittle = data.getUint16(start) === 0x4949
    const details = placeOf(data, start + data.getUint32(start + 4, isLittle), detailsTag, isLittle)
    const taken = details && placeOf(data, start + details, takenTag, isLittle)
    if (!taken) return ''
    const [day = '', time = ''] = new TextDecoder().decode(photo.slice(start + taken, start + taken + 19)).split(' ')
    return /^\d/.test(day) ? `${day.replaceAll(':', '-')} ${time}` : ''
  } catch {
    return '' // another kind of file ends before such data begin
  }
}
