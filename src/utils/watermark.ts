import dayjs from 'dayjs'
import { readUser, shortAccount } from '@/utils'

export const formatWatermarkTime = () => dayjs().format('YYYY年MM月DD日 HH:mm:ss')

function label() {
  const user = readUser()
  return `${user.fullName}(${user.__account || shortAccount(user)})`
}

/** Draws a photo at its full size, lets `draw` write on it, and makes a new JPEG file of it. */
async function redraw(
  photo: File,
  draw: (pen: CanvasRenderingContext2D, width: number, height: number) => void,
  limit = Infinity,
  quality = 0.9,
): Promise<File> {
  const picture = await createImageBitmap(photo)
  const scale = Math.min(1, limit / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  const width = (canvas.width = Math.round(picture.width * scale))
  const height = (canvas.height = Math.round(picture.height * scale))
  const pen = canvas.getContext('2d')!
  pen.drawImage(picture, 0, 0, width, height)
  picture.close()
  draw(pen, width, height)
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!blob) throw new Error('The photo could not be drawn')
  return new File([blob], photo.name.replace(/\.\w+$/, '') + '.jpg', { type: 'image/jpeg' })
}

const font = '32px sans-serif'
const widestText = 400

/** Name and time across the photo, five times. */
export const drawTiledWatermark = (photo: File) =>
  redraw(photo, (pen, width, height) => {
    pen.rotate((-20 * Math.PI) / 180)
    pen.font = font
    pen.fillStyle = 'black'
    const text = `${label()} ${formatWatermarkTime()}`
    const points: [x: number, y: number][] = [
      [width / 30 - 100, height / 2], [(16 * width) / 30 - 100, height / 2], [(16 * width) / 30 - 100, 0.9975 * height],
      [(9 * width) / 30 - 100, 0.75 * height], [width / 30 - 100, 0.9975 * height],
    ]
    for (const [x, y] of points) pen.fillText(text, x, y, widestText)
  })

const bandHeight = 230

/** A band at the foot with a remark, the photographer and the time. */
export const drawFooterWatermark = (photo: File, remark: string) =>
  redraw(photo, (pen, width, height) => {
    pen.globalAlpha = 0.3
    pen.fillStyle = 'white'
    pen.fillRect(0, height - bandHeight, width, bandHeight)
    pen.globalAlpha = 1
    pen.font = font
    pen.fillStyle = 'black'
    pen.fillText(`备注：${remark}`, 50, height - 180)
    pen.fillText(`拍摄人：${label()}`, 50, height - 90)
    pen.fillText(`拍摄时间：${formatWatermarkTime()}`, 50, height - 40)
  })

/** Time, address and coordinates in a dark band at the foot of a photo that stands as proof. */
export const drawProofWatermark = (photo: File, lines: [time: string, address: string, coordinates: string]) =>
  redraw(photo, (pen, _, height) => {
    pen.font = '100px sans-serif'
    const widest = Math.max(...lines.map(line => pen.measureText(line).width))
    pen.globalAlpha = 0.5
    pen.fillStyle = 'rgba(0, 0, 0, 0.5)'
    pen.fillRect(12, height - 360, widest + 16, 340)
    pen.globalAlpha = 1
    pen.fillStyle = 'white'
    lines.forEach((line, at) => pen.fillText(line, 20, height - [180, 100, 20][at]!))
  })

const longestSide = 1920

/** Small enough for a plant room's network, sharp enough to read a label. */
export const compressPhoto = (photo: File) => redraw(photo, () => {}, longestSide, 0.8)
