import { dangerDictApi, type DangerRecord, hiddenDangerApi } from '@/api/service/hidden-danger'
import { choosePeople, type PickerItem } from '@/hooks/choosePeople'
import { useCompletion } from '@/hooks/completion'
import { sheetForm, type SheetForm } from '@/hooks/usePageForms'
import { isForSubmit, Refusal, useSteps } from '@/hooks/submit'
import { busyWhile, showMessage } from '@/runtime'
import { dateFormats, toDate } from '@/utils/dates'
import type { Model } from '@/utils/fields'
import { type MediaItem, toPreviewFileList } from '@/utils/files'
import { toOptions } from '@/utils/options'

const photos = <Key extends string>(key: Key, label: string, required: string) => ({
  key, label, required, kind: 'photos' as const, props: { addText: '添加照片' },
})
const files = <Key extends string>(key: Key, required = '') => ({
  key, label: '附件', required, kind: 'files' as const, props: { addText: '添加附件' },
})
const none: MediaItem[] = []
const midnight = (day: string) => `${day} 00:00:00`

const dictionary = async (key: string) => toOptions(await dangerDictApi.getTreeByKey(key), 'value', 'name')

/**
 * What the rectifier may do with a danger, by name; each loads first what it needs. `taskId` is that of
 * the open task.
 */
export const dangerActions = (danger: DangerRecord, taskId: string): Record<string, () => Promise<SheetForm>> => ({
  隐患整改: async () => {
    const { id, belongUnit, rectifyUnit } = danger
    // Each round shows by photos of its own what has been done; documents of a former one stay.
    const afterFiles = toPreviewFileList(danger.afterFiles)
    const steps = useSteps()
    const completion = useCompletion(taskId)
    return sheetForm('隐患整改', {
      id, actualTime: toDate().format(dateFormats.second), afterImages: none, afterFiles, opinion: '', taskId,
    }, [
      photos('afterImages', '整改完成照片', '请上传整改完成照片'),
      files('afterFiles'),
      {
        key: 'opinion', label: '整改意见', kind: 'long', max: 200, required: '请填写意见',
        readonly: () => steps.has('task'),
      },
    ], async result => {
      // A completed task can't be completed again: a second try goes on with the photos.
      await steps.step('task', async () => {
        const isDone = await told('正在校验隐患整改信息...', async () => {
          if (await completion.isDone()) return true
          await hiddenDangerApi.rectifyCheck({ id, belongUnit, rectifyUnit })
        }, '校验隐患整改时失败了')
        if (isDone) return
        await told('校验通过，提交隐患整改流程...', () => completion.complete(result.opinion), '隐患整改提交流程时失败了')
      }, { once: true })
      await told('提交成功，更新隐患数据...', () => hiddenDangerApi.afterRectifyDeal(result), '隐患整改提交流程后更新数据失败了')
      steps.reset()
    }, { loses: () => (completion.isInDoubt() || steps.has('task') ? '整改照片还没有保存，离开后无法再补传。' : undefined) })
  },

  延期申请: async () => {
    const deadline = toDate(danger.rectifyDeadlineTime)
    const day = (days: number) => deadline.add(days, 'day').format(dateFormats.day)
    return sheetForm('延期申请', { riskId: danger.id, delayTime: '', delayFiles: none, delayReason: '', taskId }, [
      { key: 'delayTime', label: '延期时间', kind: 'date', min: day(1), max: day(30), required: '请选择延期时间' },
      { key: 'delayReason', label: '延期事由', kind: 'long', max: 200, required: '请填写延期事由' },
      files('delayFiles'),
    ], delay => hiddenDangerApi.riskDelay({ ...delay, delayTime: midnight(delay.delayTime) }))
  },

  隐患转交: async () => {
    const [{ user }, superior] = await Promise.all([
      dangerDictApi.getMenusByAppKey(), hiddenDangerApi.getSuperUnitId(danger.id),
    ])
    const start = {
      riskId: danger.id, applicant: user.userId, applicantName: user.fullName, transferor: '', transferorName: '',
      reason: '', transferorUser: [] as PickerItem[], taskId,
    }
    const ask = async ({ transferorUser }: Model) => {
      const groupId = superior?.superUnitId
      const chosen = await choosePeople({
        title: '转交人', multiple: true, selected: transferorUser as PickerItem[],
        ...(groupId && { isScreen: true, groupId }),
      })
      return chosen
        && { transferor: chosen.ids.join(','), transferorName: chosen.names.join(','), transferorUser: chosen.items }
    }
    return sheetForm('隐患转交', start, [
      { key: 'transferor', textKey: 'transferorName', label: '转交人', kind: 'ask', ask, required: '请选择转交人' },
      { key: 'reason', label: '转交原因', kind: 'long', max: 200, required: '请填写原因' },
    ], hiddenDangerApi.riskTransfer)
  },

  隐患上诉: async () =>
    sheetForm('隐患上诉', { id: danger.id, appealReason: '', appealFiles: none, taskId }, [
      { key: 'appealReason', label: '上诉理由', kind: 'long', max: 200, required: '请填写上诉理由' },
      files('appealFiles', '请上传相关附件'),
    ], hiddenDangerApi.riskAppeal),

  转交商户整改: async () => {
    const { id, belongUnit: piazzaId, tenantId } = danger
    const { data } = await hiddenDangerApi.getMerchantPage({
      page: 1, pageSize: 500, params: { merchantName: '', piazzaId, tenantId, active: '1' },
    })
    return sheetForm('转交商户整改', { id, merchant: '', merchantName: '', transferReason: '' }, [
      {
        key: 'merchant', textKey: 'merchantName', label: '商户名称', kind: 'choice', search: true,
        options: toOptions(data, 'id', 'merchantName'), required: '请选择商户名称',
      },
      { key: 'transferReason', label: '转交原因', kind: 'long', max: 200, required: '请填写转交原因' },
    ], hiddenDangerApi.transferMerchant)
  },

  隐患上诉判定: async () => {
    const {
      id: riskId, tenantId, rectifyUnit, rectifyUnitName, riskLevel, riskLevelName, riskType, riskTypeName,
      rectifyDeadlineTime,
    } = danger
    const [levels, types, units, appeal] = await Promise.all([
      dictionary('yh_risk_level'), dictionary('yh_risk_type'), hiddenDangerApi.getProjectPage({ tenantId, name: '' }),
      hiddenDangerApi.getApprovelDetail({ riskId, type: 'appeal' }),
    ])
    const now = (text: string) => text && `现为${text}`
    return sheetForm('隐患上诉判定', {
      riskId,
      rectifyUnitOld: rectifyUnit, rectifyUnitOldName: rectifyUnitName, riskLevelOld: riskLevel,
      riskLevelOldName: riskLevelName,
      riskTypeOld: riskType, riskTypeOldName: riskTypeName, rectifyDeadlineTimeOld: rectifyDeadlineTime,
      rectifyUnit: '', rectifyUnitName: '', riskLevel: '', riskLevelName: '', riskType: '', riskTypeName: '',
      rectifyDeadlineTime: '', taskId,
      ...(appeal?.id && { id: appeal.id }),
    }, [
      {
        key: 'rectifyUnit', textKey: 'rectifyUnitName', label: '整改单位', kind: 'choice', search: true,
        options: toOptions(units, 'id', 'name'), placeholder: now(rectifyUnitName), required: '请选择整改单位',
      },
      {
        key: 'riskLevel', textKey: 'riskLevelName', label: '隐患级别', kind: 'choice', options: levels,
        placeholder: now(riskLevelName), required: '请选择隐患级别',
      },
      {
        key: 'riskType', textKey: 'riskTypeName', label: '隐患类别', kind: 'choice', options: types,
        placeholder: now(riskTypeName), required: '请选择隐患类别',
      },
      {
        key: 'rectifyDeadlineTime', label: '整改截止日期', kind: 'date', placeholder: now(rectifyDeadlineTime?.slice(0, 10)),
        required: '请选择整改截止日期',
      },
    ], judged => hiddenDangerApi.appealSecondApprovel({
      ...judged, rectifyDeadlineTime: midnight(judged.rectifyDeadlineTime),
    }))
  },
})

/** One of several requests: the user reads how far they have come, and at which one they failed. */
async function told<Reply>(text: string, call: () => Promise<Reply>, failure: string): Promise<Reply> {
  try {
    return await busyWhile(call, text)
  } catch (reason) {
    // It may have been done, or waits for its user: then it has no failure's name.
    if (isForSubmit(reason)) throw reason
    const why = reason instanceof Refusal ? [reason.message] : []
    showMessage({ type: 'error', lines: [failure, ...why] }, 3000)
    throw new Refusal('')
  }
}
