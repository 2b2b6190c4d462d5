import { computed, reactive } from 'vue'
import {
  type FireOperationRecord, fireOperationApi, type PermitChange, type Role,
} from '@/api/service/fire-operation'
import { existing } from '@/hooks/existing'
import { send } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { readUser } from '@/utils'

/** Whom the approvers name while they judge the application, by their place among them. */
const namedBy: Partial<Record<number, Role[]>> = { 0: ['leader', 'fireWatch'], 3: ['cityCheck'], 5: ['rehgionCheck'] }
const beingApproved = 2
/** Of a permit whose stage the server leaves open. */
const late = 9

export const loadPermit = (id: string) => existing(fireOperationApi.getFireOperationInfo({ id }), '动火作业')

/** The permit in hand: its record and stage, and what the user sees of it and may add. */
export function usePermit(id: () => string | undefined, isActing: () => boolean = () => false) {
  const source = { on: id, when: Boolean }
  const record = useLoad<FireOperationRecord | null, string | undefined>(found => loadPermit(found!), null, source)
  const stage = useLoad<number, string | undefined>(
    async found => Number.parseInt(String(await fireOperationApi.getFireOperationStage(found!))) || late, 0, source,
  )
  const approvers = computed(() => (record.value?.checkUser ?? '').split(','))
  const place = computed(() => approvers.value.indexOf(String(readUser().userId)))
  const isLater = (count: number) => approvers.value.length > count && stage.value > beingApproved

  return reactive({
    record,
    stage,
    /** The people named for the work that the user sees. */
    shown: computed<Role[]>(() => (stage.value < beingApproved ? [] : [
      'leader', 'fireWatch', ...(place.value > 2 || isLater(3) ? ['cityCheck' as const] : []),
      ...(place.value > 4 || isLater(5) ? ['rehgionCheck' as const] : []),
    ])),
    /** Those whom he has to name now. */
    named: computed(() => (isActing() && stage.value === beingApproved ? namedBy[place.value] : undefined) ?? []),
    save: (change: PermitChange) =>
      send(() => fireOperationApi.updateFireOperation({ ...change, id: record.value!.id })),
  })
}
export type Permit = ReturnType<typeof usePermit>
