import { inject, type InjectionKey, provide, type Ref } from 'vue'
import type { MachineProject, Scope, Weather } from '@/api/service/mechatronics'
import { type Loaded, useLoad } from '@/hooks/useLoad'

/** What the home page shares with its tabs. */
interface Shared {
  /** Replaced when the user chooses another plaza, never changed. */
  curSelectProject: Ref<MachineProject>
  weatherInfo: Loaded<Weather>
  showProjectSelect: () => unknown
  /** Lets the user write a handover; what he has typed outlives the tab. `saved` runs once it is sent. */
  openHandover: (saved: () => unknown) => unknown
}
const key: InjectionKey<Shared> = Symbol('project')

export const provideProject = (shared: Shared) => provide(key, shared)
export const useProject = () => inject(key)!

/** What a card shows of the chosen plaza, and with `on` of something else that the user chooses. */
export function useProjectLoad<T, Other = undefined>(
  load: (scope: Scope, other: Other) => Promise<T | null | undefined>, initial: T, on?: () => Other,
) {
  const { curSelectProject } = useProject()
  return useLoad(
    ([{ projectId = '' }, other]) => load({ projectId }, other), initial,
    {
      on: (): [MachineProject, Other] => [curSelectProject.value, on?.() as Other],
      when: ([{ projectId }]) => Boolean(projectId),
    },
  )
}

/** The client group, as its services know it. */
export const groupCode = 'KD'
