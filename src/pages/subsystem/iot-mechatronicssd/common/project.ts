import { inject, type InjectionKey, provide, type Ref } from 'vue'
import type { MachineProject, Weather } from '@/api/service/mechatronics'
import type { Loaded } from '@/hooks/useLoad'

/** What the home page shares with its tabs. */
interface Shared {
  /** Replaced when the user chooses another plaza, never changed. */
  curSelectProject: Ref<MachineProject>
  weatherInfo: Loaded<Weather>
  showProjectSelect: () => unknown
}
const key: InjectionKey<Shared> = Symbol('project')

export const provideProject = (shared: Shared) => provide(key, shared)
export const useProject = () => inject(key)!

/** The client group, as its services know it. */
export const groupCode = 'KD'
