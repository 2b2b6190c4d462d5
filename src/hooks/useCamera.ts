import { onBeforeUnmount, ref, shallowRef, useTemplateRef } from 'vue'
import { type Camera, phone } from '@/runtime'

/**
 * The camera of a page that shows its picture in `<video ref="camera-view">`; it is off when the page has
 * closed. `isMissing`: it could not be started.
 */
export function useCamera() {
  const view = useTemplateRef<HTMLVideoElement>('camera-view')
  const camera = shallowRef<Camera>()
  const isMissing = ref(false)
  let turn = 0

  const stop = () => {
    turn++
    camera.value?.close()
    camera.value = undefined
  }
  onBeforeUnmount(stop)

  async function start(facing: 'user' | 'environment'): Promise<Camera | undefined> {
    stop()
    const mine = turn
    try {
      const opened = await phone.openCamera(view.value!, facing)
      if (mine !== turn) return void opened.close() // the page has closed or wants another one
      isMissing.value = false
      return (camera.value = opened)
    } catch (error) {
      if (mine !== turn) return
      console.log('Camera not opened:', String(error))
      isMissing.value = true
    }
  }
  return { camera, isMissing, start, stop }
}
