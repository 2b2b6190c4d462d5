export type CodeFormat = 'qr_code' | 'ean_13' | 'code_128'

export interface Camera {
  /** The picture of this moment, as a JPEG. */
  snapshot: () => Promise<Blob>
  /** The text of the first code that comes into view; undefined when the camera is closed before. */
  readCode: (formats: CodeFormat[]) => Promise<string | undefined>
  torch: (on: boolean) => void
  close: () => void
}

async function takePicture(view: HTMLVideoElement): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: view.videoWidth, height: view.videoHeight })
  canvas.getContext('2d')!.drawImage(view, 0, 0)
  const picture = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  if (!picture) throw new Error('The camera gives no picture')
  return picture
}

const betweenLooks = 100

/** A camera whose live picture, a stream, is shown in `view`. */
export async function cameraOf(view: HTMLVideoElement, stream: MediaStream): Promise<Camera> {
  let isOpen = true
  const camera: Camera = {
    snapshot: () => takePicture(view),
    async readCode(formats) {
      const { codeReader } = await import('./codes')
      const read = codeReader(formats)
      while (isOpen) {
        const text = await read(view).catch((error: unknown) => {
          if (isOpen) throw error // else the picture has gone while it was being read
        })
        if (text !== undefined) return text
        await new Promise(resolve => setTimeout(resolve, betweenLooks))
      }
    },
    // Cameras without a light refuse; there is nothing to tell.
    torch: on =>
      void stream.getVideoTracks()[0]?.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
        .catch(() => {}),
    close() {
      isOpen = false
      stream.getTracks().forEach(track => track.stop())
      view.srcObject = null
    },
  }
  try {
    view.srcObject = stream
    await view.play()
  } catch (error) {
    camera.close()
    throw error
  }
  return camera
}

/** Fails when there is no camera or the user refuses. */
export const openCamera = async (view: HTMLVideoElement, facing: 'user' | 'environment') =>
  cameraOf(view, await navigator.mediaDevices.getUserMedia({ video: {
    facingMode: facing, width: { ideal: 1920 }, height: { ideal: 1080 },
  } }))
