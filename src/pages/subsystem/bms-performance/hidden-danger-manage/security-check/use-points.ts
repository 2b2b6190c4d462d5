import { type PlanPosition, securityCheckApi } from '@/api/service/security-check'
import { busyWhile, storage } from '@/runtime'

/**
 * Which position types have positions at the plaza. The server is asked when the plan is opened on this phone for
 * the first time, and when the user wants it; in between the phone remembers.
 */
export function usePoints(planId: string, plazaId: string) {
  const key = `$safeCheckHasPointMap-${planId}`
  const known = () => storage.get<Record<string, boolean>>(key) || {}
  let isAsked = !storage.get(key)
  /** What the server has said since: after a failure only the rest is asked. */
  const answers = new Map<string, boolean>()

  async function hasPoint(typeCode: string) {
    const floors = await securityCheckApi.getSpaceTypeList(plazaId, typeCode, planId)
    return Object.keys(floors ?? {}).length > 0
  }
  async function ask(positions: PlanPosition[]) {
    await securityCheckApi.getSpaceFloorList(planId).catch(() => {})
    const map = known()
    for (const { positionTypeCode } of positions) {
      const name = `${plazaId}-${positionTypeCode}`
      if (!map[name] && !answers.has(name)) answers.set(name, await hasPoint(positionTypeCode))
      map[name] ||= answers.get(name)!
    }
    storage.set(key, map)
    isAsked = false
  }

  return {
    async detect<Position extends PlanPosition>(positions: Position[]) {
      if (isAsked && positions.length) await busyWhile(() => ask(positions), '点位检测中，请稍等...')
      const map = known()
      return positions.map(position => ({
        ...position, hasPoint: map[`${plazaId}-${position.positionTypeCode}`] === true,
      }))
    },
    forget() {
      isAsked = true
      answers.clear()
    },
  }
}
