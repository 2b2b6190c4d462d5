import MediaViewer from '@/components/media-viewer/media-viewer.vue'
import { openSheet } from '@/runtime'
import type { MediaItem } from '@/utils/files'

/** Shows pictures and videos on the whole screen, beginning with the one at `start`. */
export const openMedia = (items: MediaItem[], start = 0) => void openSheet(MediaViewer, { items, start })
