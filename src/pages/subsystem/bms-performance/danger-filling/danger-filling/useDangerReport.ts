import { computed, reactive, ref, watch } from 'vue'
import {
  type DangerDetail, type DangerSubmission, dangerTodoApi, hiddenDangerApi, type UserJobRecord,
} from '@/api/service/hidden-danger'
import { choosePeople } from '@/hooks/choosePeople'
import { useCompletion } from '@/hooks/completion'
import { deliver } from '@/hooks/delivery'
import { existing } from '@/hooks/existing'
import { useUnsaved } from '@/hooks/leaving'
import { pickOption } from '@/hooks/pick'
import { explain, Refusal, tellOnceBack, toRead, useSteps } from '@/hooks/submit'
import { uploadsEnded } from '@/hooks/uploadsEnded'
import { useLoad } from '@/hooks/useLoad'
import { plainCompletion } from '@/hooks/workflow'
import {
  busy, busyWhile, confirm, openPage, showMessage, storage, toast, usePageBelow, usePageClose, usePageQuery,
} from '@/runtime'
import { readUser } from '@/utils'
import { type ReportAsks, reportFields } from './report-fields'
import { addedPlace, classified, clearedDanger, emptyForm, firstProblem, submissionOf, withLoaded } from './report-form'
import { choice, kindChanges, loadReportOptions, noOptions } from './report-options'
import type { ReportProfile } from './report-profiles'
import { useDuplicateCheck } from './useDuplicateCheck'
import { rectifyUnitChanges, type Unit, useReportPlace } from './useReportPlace'

/** What a page gives that shows the report inside itself. */
export interface ReportHost {
  detailsIdFromApprove?: string
  dangerDetailsTypeFromApprove?: string
  /** Places may be added and removed. */
  isApprove?: boolean
  /** Without bar, sign-in and buttons; the host's page stays open. */
  hideHeader?: boolean
  readonly?: boolean
}

/**
 * A hidden danger on its way to the server: reports a new one, or corrects, confirms and closes one that
 * was opened. Both report pages stand on it; `profile` holds in what they differ.
 */
export function useDangerReport(profile: ReportProfile, host: ReportHost) {
  const query = usePageQuery()
  const id = query.detailsId || host.detailsIdFromApprove || ''
  /** "SG" of business management, "SH" of a merchant; any other is filed already. */
  const type = (query.detailsId ? query.dangerType : host.dangerDetailsTypeFromApprove) || 'SG'
  const isQuick = query.isQuiklySubmit === '1'

  const form = ref(emptyForm())
  const options = ref(noOptions())
  const canRectifyAtOnce = ref(false)
  let job: UserJobRecord | undefined
  let loaded: DangerDetail | undefined
  const place = useReportPlace(form, !id, () => opening.need())
  const duplicates = useDuplicateCheck(profile.tellsFailedCheck)

  // ---- opening ---------------------------------------------------------------------------------------

  const loadDanger = () => (type === 'SH' ? dangerTodoApi.getUnconfirmRiskDetail(id)
    : type === 'SG' ? dangerTodoApi.getBusManageRiskDetail(id)
    : dangerTodoApi.getMainSubDetail(id))

  /** A new report is there at once: what is typed or photographed waits for none of this, each choice and "提交" do. */
  const opening = useLoad(async () => {
    const [start, danger] = await Promise.all([
      host.readonly ? undefined : loadReportOptions(profile, isQuick, id ? undefined : place.prepare),
      id ? existing(loadDanger(), '隐患') : undefined,
    ])
    return { start, danger }
  }, undefined, { after(found) {
    const { start, danger } = found!
    if (start) {
      job = start.job
      Object.assign(options.value, start.options)
      canRectifyAtOnce.value = start.canRectifyAtOnce && !id
      Object.assign(form.value, start.defaults)
    }
    if (danger) {
      loaded = danger
      // Who only reads must not take today for the day of the check.
      form.value = withLoaded(start ? form.value : { ...form.value, checkTime: '', fillTime: '' }, loaded)
      return
    }
    const { fillUnit, fillUnitName, belongUnit } = form.value
    // He may have signed in somewhere by then.
    if (start?.isOwnPlaza && !belongUnit) place.choosePlaza({ id: fillUnit, title: fillUnitName })
  } })
  if (query.code && !id) place.placeByCode(query.code).catch(explain)

  // Of a new report only what the next one does not take over: the rest comes by itself, also late.
  useUnsaved(() => (id ? opening.isReady && form.value
    : Object.keys(clearedDanger()).map(key => form.value[key as keyof typeof form.value])))
  if (isQuick) void confirm(quickHints, { title: '填报说明', confirmText: '知道了', cancelText: '' })

  // ---- choosing --------------------------------------------------------------------------------------

  const askUnit = async (title: string, unitId: string, name: string) =>
    (await choosePeople({
      type: 'group', title, selected: unitId ? [{ id: unitId, title: name }] : [],
    }))?.items[0] as Unit | undefined

  const asks: ReportAsks = {
    position: place.askPosition,
    async plaza() {
      const unit = await askUnit('所在单位', form.value.belongUnit, form.value.belongUnitName)
      if (unit) place.choosePlaza(unit)
    },
    async rectifyUnit() {
      const unit = await askUnit('整改单位', form.value.rectifyUnit, form.value.rectifyUnitName)
      return unit && rectifyUnitChanges(unit)
    },
    async fillUnit() {
      const unit = await askUnit('填报单位', form.value.fillUnit, form.value.fillUnitName)
      return unit && { fillUnit: unit.id, fillUnitName: unit.title }
    },
    async rectifier({ rectifyUser, rectifyUserName }) {
      const { rectifyUnit } = form.value
      if (!rectifyUnit) return toast('请选择整改单位！')
      const superior = await busyWhile(() => hiddenDangerApi.getSuperRectifyUnit(rectifyUnit)).catch(explain)
      if (!superior?.city) return
      const selected = rectifyUser ? [{ id: String(rectifyUser), title: String(rectifyUserName) }] : []
      const chosen = await choosePeople({
        title: '人员选择', placeholder: '请选择', isScreen: true, groupId: superior.city, selected,
      })
      return chosen && { rectifyUser: chosen.ids[0] ?? '', rectifyUserName: chosen.names[0] ?? '' }
    },
    async kind() {
      const { kinds } = options.value
      const levels = profile.hasSubKind ? kinds.map(({ value, text }) => ({ value, text })) : kinds
      const value = profile.hasSubKind ? form.value.checkUnitType : form.value.checkUnitTypeSub
      const chosen = await pickOption(levels, value, { title: '检查单位类型' })
      const kind = chosen && kinds.find(one =>
        one.value === chosen.value || one.children?.some(child => child.value === chosen.value))
      return kind && {
        ...kindChanges(profile, kind, job), ...(kind.value !== chosen.value && choice('checkUnitTypeSub', chosen)),
      }
    },
    async classification() {
      const standard = await profile.classify(form.value, options.value)
      if (!standard) return
      const category = options.value.categories.find(({ value }) => String(value) === String(standard.riskType))
      return { ...classified(standard, form.value[profile.deadlineFrom], isQuick), ...choice('riskType', category) }
    },
  }
  const isSeveral = computed(() => form.value.places.length > 1)
  /** Tell the places apart: what a field has on its way must not follow its position. */
  const placeKeys = ref<number[]>([])
  let lastKey = 0
  watch(() => form.value.places.length, length => {
    placeKeys.value = Array.from({ length }, (_, at) => placeKeys.value[at] ?? ++lastKey)
  }, { immediate: true, flush: 'sync' })
  const fields = computed(() => reportFields({
    profile, options: options.value, need: opening.need, asks, isQuick, checkTime: form.value.checkTime,
    isSeveral: isSeveral.value,
  }))

  // ---- submitting --------------------------------------------------------------------------------------

  // A merchant's danger was opened from its detail page, which is done with, too.
  const close = usePageClose(type === 'SH' ? 2 : 1)
  const updateBelow = usePageBelow()
  function leave() {
    updateBelow()
    close()
  }
  const steps = useSteps()
  const isBusy = ref(false)

  /** One at a time, from the tap to the last reply; answers whether all went well. */
  async function once(run: () => Promise<boolean>): Promise<boolean> {
    if (isBusy.value) return false
    isBusy.value = true
    try {
      return await run()
    } catch (reason) {
      explain(reason)
      tellOnceBack(reason)
      return false
    } finally {
      isBusy.value = false
    }
  }

  /** Tells what keeps the report from going out, and shows the field. */
  const problem = ref<{ key: string }>()
  watch(form, () => (problem.value = undefined), { deep: true })
  function findProblem(places = form.value.places) {
    const all = [...fields.value.groups.flat(), ...fields.value.more]
    const found =
      firstProblem(form.value, profile.required.flatMap(key => all.filter(field => field.key === key)), places, isQuick)
    if (found) toast(found.text, { duration: 3000, position: 'top' })
    problem.value = found
    return found
  }

  async function outgoing() {
    const report = { ...submissionOf(form.value, id, type === 'SH'), tenantId: readUser().tenantId }
    return profile.toBody(report, { form: form.value, options: options.value, positions: place.positions, loaded })
  }

  async function fileNew(report: DangerSubmission) {
    if (!(await duplicates.passes(report))) return false
    duplicates.clear()
    if (isQuick) report.subList[0]!.isFast = 1
    const filed = await deliver(() => hiddenDangerApi.riskFill(report))
    if (!filed) throw new Refusal('填报失败，请稍后重试')
    showMessage({ type: 'success', lines: ['填报成功！'] })
    const endBusy = busy('')
    await toRead()
    endBusy()
    Object.assign(form.value, clearedDanger())
    return true
  }

  const { taskId = '' } = query
  const completion = useCompletion(taskId)

  /** What follows goes on without it: the page is also opened where there is no task. */
  const completeTask = async (opinion: string) =>
    !taskId
    || steps
      .step('task', () => deliver(() => completion.complete(opinion)), { once: true })
      .then(
        () => true,
        reason => {
          explain(reason)
          return false
        },
      )

  async function saveLoaded(report: DangerSubmission, opinion: string) {
    const { checkClassify, checkClassifyName, unConfirmId, unConfirmType, subList } = loaded!
    const { merchant, merchantName, merchantRiskId } = subList?.[0] ?? {}
    Object.assign(report, { checkClassify, checkClassifyName, unConfirmId, unConfirmType, approvalComment: '妥否，请领导审批' })
    Object.assign(report.subList[0]!, { merchant, merchantName, ...(type === 'SH' && { merchantRiskId }) })

    const isTaskDone = type !== 'SH' || (await completeTask(opinion || '同意'))
    // Saved once: a second try may only be for its task.
    if (type === 'SH') {
      await steps.step('danger', () => dangerTodoApi.saveMainSubRiskByMerchant(report), { once: true })
    } else if (type === 'SG') {
      await dangerTodoApi.saveMainSubRiskByBusiness({ ...report, flowObj: plainCompletion(taskId, opinion) })
    } else await dangerTodoApi.updateMainSubRisk({ ...report, id })
    if (!host.hideHeader) leave()
    return isTaskDone
  }

  const submit = () => once(async () => {
    await uploadsEnded()
    // The approver's opinion is left here for this submission alone.
    const opinion = String(storage.get('msgmessage'))
    storage.remove('msgmessage')
    // Fields that are still to come aren't missing.
    await busyWhile(opening.need)
    if (findProblem()) return false
    const report = await busyWhile(outgoing)
    return id ? deliver(() => saveLoaded(report, opinion)) : fileNew(report)
  })

  const closeDanger = () => once(async () => {
    if (!(await confirm('请确认是否要关闭当前隐患？', { title: '关闭隐患确认', confirmText: '确认' }))) return false
    await deliver(async () => {
      await completeTask('隐患关闭并作废')
      await dangerTodoApi.riskClose(id)
    })
    leave()
    return true
  })

  /** What a host asks before `confirm`, which waits for the danger and asks again. */
  function validateForm() {
    const isTold = profile.validatesForHost && opening.isReady
    const found = isTold ? findProblem(isSeveral.value || !id ? undefined : [form.value]) : undefined
    return { isPass: !found, result: found ? [{ message: found.text }] : [], data: form.value }
  }

  return reactive({
    /** It has gone out and can't be changed any more. */
    isSaved: computed(() => steps.has('danger')),
    /** Its task has been completed as void: closing is all that is left. */
    isVoid: computed(() => type === 'SG' && steps.has('task')),
    id, type, isQuick, form, fields, opening, isSeveral, isBusy, problem, canRectifyAtOnce, check: duplicates.check,
    scan: place.scan, signInByBeacon: place.signInByBeacon, showSimilar: duplicates.showSimilar,
    submit, close: closeDanger, validateForm,
    rectifyAtOnce: () => openPage(profile.route, { isQuiklySubmit: 1 }),
    placeKeys,
    addPlace: () => void form.value.places.push(addedPlace(form.value.riskDescribe)),
    removePlace(index: number) {
      placeKeys.value.splice(index, 1)
      const places = form.value.places.filter((_, at) => at !== index)
      // A single place is edited in the form itself.
      form.value = { ...form.value, ...places[0], places: places.length > 1 ? places : [] }
    },
  })
}
export type DangerReport = ReturnType<typeof useDangerReport>

const quickHints = `①立即整改快速填报限仅对门店总经办人员、安全经理开通操作权限；
②通过立即整改快速填报提交的隐患直接进入隐患整改环节，填报审批流程自动跳过；
③隐患整改截止时间默认24小时内完成整改；`
