import MediaViewer from '@/components/media-viewer/media-viewer.vue'
import { openSheet } from '@/runtime'
import type { MediaItem } from '@/utils/files'

/** Shows pictures and videos on the whole screen, beginning with the one at `start`; `loop` leads on from the last. */
export const openMedia = (items: MediaItem[], start = 0, { loop = false } = {}) =>
  void openSheet(MediaViewer, { items, start, loop })
