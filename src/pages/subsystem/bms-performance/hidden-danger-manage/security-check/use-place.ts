import { computed, reactive, ref, watch } from 'vue'
import { securityCheckApi, type SignIn } from '@/api/service/security-check'
import { explain, submit } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { askPage, busyWhile, isLeft, openPage, openSheet, storage, useIsOnTop } from '@/runtime'
import { readUser } from '@/utils'
import { type CheckPlace, placeFrom, readPlace, scanPlace, storePlace, warn } from './check-place'
import PlacesSheet from './places-sheet.vue'
import { securityChecks } from './plans'

/** What the page checks: one position type of a plan, or none in particular. */
export interface CheckScope {
  planId: string
  projectId: string
  projectName: string
  positionType: string
  positionTypeCode: string
  hasPoint: boolean
}

/** Signs the user in at a position; answers whether it succeeded. `then` gets the sign-in's id. */
export function signIn(
  way: Pick<SignIn, 'signWay' | 'bluetooth'>, checkPlan: string, checkContent: string, then?: (id: string) => unknown,
) {
  const { userId: user = '', fullName: userName = '' } = readUser()
  const send = () => securityCheckApi.inspectorsSignSave({ ...way, user, userName, checkPlan, checkContent })
  return submit(way.signWay === 'bluetooth' ? '签到中...' : '...', send, {
    // Without an id the photo could not follow.
    ok: reply => way.signWay !== 'photo' || Boolean(reply?.id), done: '签到成功', failed: '签到失败：',
    then: reply => then?.(reply?.id ?? ''),
  })
}

/** Shows where has been checked before. */
export function useCheckedPlaces() {
  const isOnTop = useIsOnTop()
  return async (planId: string, positionType: string, checkItem: string) => {
    const places = await busyWhile(
      () => securityCheckApi.getHistoryLocation(planId, positionType, checkItem), '...',
    ).catch(explain)
    if (places && isOnTop()) await openSheet(PlacesSheet, { places })
  }
}

/** The current position, and all ways to another. `item` is the check item that the page shows. */
export function usePlace(scope: () => CheckScope, item: () => string, contentIds: () => Promise<string>) {
  const isOnTop = useIsOnTop()
  const showCheckedPlaces = useCheckedPlaces()
  const place = ref(readPlace(scope().planId, scope().positionTypeCode))
  const stored = () => readPlace(scope().planId, scope().positionTypeCode)
  watch(() => scope().positionTypeCode, () => (place.value = scope().hasPoint ? stored() : placeFrom()))

  const earlier = useLoad(
    async name => (await securityCheckApi.getHistoryRisk(scope().projectId, name))?.length, 0,
    { on: () => place.value.name, when: Boolean, fresh: true },
  )

  /** Answers whether the user has another position now. */
  function take(next: Partial<CheckPlace> | undefined) {
    if (next) place.value = placeFrom(next)
    return Boolean(next)
  }
  const ask = async (page: string, query: Record<string, string> = {}) => {
    const { planId, projectId, positionTypeCode } = scope()
    // Who only says where he is signs in for none.
    const isForNone = query.signType === ''
    storage.set('$checkContentIds', await busyWhile(contentIds).catch((reason: unknown) => {
      if (isForNone && !isLeft(reason)) return ''
      throw reason
    }))
    if (!isOnTop()) return false
    return take(await askPage<Partial<CheckPlace>>(
      `${securityChecks}/${page}`, { planId, projectId, positionTypeCode, ...query }, { ok: 'update-locationName' },
    ))
  }

  return reactive({
    place, earlier,
    /** `signType`: how he signs in there; '' he does not. */
    choose: (signType: 'remote' | 'photo' | '') => ask('select-position', {
      checkItem: item() === '1' ? '' : item(), positionType: scope().positionType, checkTabsActivityKey: item(),
      signType,
    }),
    hear: () => ask('components/BluetoothSign'),
    async scan() {
      const { planId, projectId, projectName, positionType } = scope()
      const found = await scanPlace(projectId, projectName)
      if (!found) return false
      if (found.positionType !== positionType) {
        warn('扫码部位类型不符！')
        return false
      }
      // Where he can't sign in he doesn't check.
      const ids = await busyWhile(contentIds)
      take(storePlace(planId, found.typeCode, found.place))
      await signIn({ signWay: 'scan' }, planId, ids)
      return true
    },
    /** Of the position, only its name says that there is one. */
    leave: () => void (place.value = { ...place.value, name: '' }),
    comeBack: () => void (place.value = { ...place.value, name: stored().name }),
    links: computed(() => {
      const { planId, projectId, positionType } = scope()
      const { name } = place.value
      return [
        ...(name ? [{ text: `历史隐患${earlier.isReady ? `(${earlier.value})` : ''}`, go: () => openPage(`${securityChecks}/history-position`, {
          planId: projectId, location: name,
        }) }] : []),
        ...(positionType ? [
          { text: '已查位置', go: () => showCheckedPlaces(planId, positionType, item()) },
          { text: '部位进度', go: () => openPage(`${securityChecks}/check-schedule`, { planId, positionType }) },
        ] : []),
        { text: '总进度', go: () => openPage(`${securityChecks}/check-list-schedule`, { planId }) },
      ]
    }),
  })
}
