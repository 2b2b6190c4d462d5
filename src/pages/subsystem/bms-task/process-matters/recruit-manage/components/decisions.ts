import { reactive } from 'vue'
import { type Candidate, recruitApi, type RecruitPost } from '@/api/service/recruit'
import { taskOrgApi } from '@/api/service/task-organisation'
import { warnBeforeLeaving } from '@/hooks/leaving'
import { pickOption } from '@/hooks/pick'
import { send, submit } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { sheetForm, usePageForms } from '@/hooks/usePageForms'
import { confirm, openSheet } from '@/runtime'
import { readUser } from '@/utils'
import { isEmptyValue, type Model } from '@/utils/fields'
import { toOptions } from '@/utils/options'
import { codeText } from '@/utils/text'
import ProgressSheet from './progress-sheet.vue'
import ResultSheet from './result-sheet.vue'

const postKinds: Record<string, string | undefined> = { 1: '兼职', 2: '全职', 3: '实习' }

/** A write of this service is done when it answers nothing; otherwise it says why not. */
export const doneWhenEmpty = (call: () => Promise<unknown>) => send(call, reply =>
  isEmptyValue(reply) || String((reply as { message?: string }).message ?? ''))

/** Whom a verdict is about: `recordId` is that of his interview, or in the pool his own. */
export interface Subject {
  recordId: string
  applyPostId: string
  userName?: string
}

/**
 * What the holder of a candidate or talent can do with him. `type` is his stage, '' in the pool; `after` runs after
 * each change.
 */
export function useDecisions(
  after: () => unknown, { type = () => '', isPool = false }: { type?: () => string; isPool?: boolean } = {},
) {
  const openForm = usePageForms()
  /** Who belongs to the group has to give his reasons; until that is known everybody has. */
  const member = useLoad(() => taskOrgApi.getIsTargetUser('RWXT_HXBZCY'), false as unknown, { retry: true })
  /** Opinions that have been typed and not sent, by whom they are about. */
  const drafts = reactive(new Map<string, string>())
  warnBeforeLeaving(() => [...drafts.values()].some(Boolean))

  return {
    decide(operate: string, subject: Subject) {
      const sent = () => {
        openForm.forget(`back ${subject.applyPostId}`)
        return after()
      }
      return openSheet(ResultSheet, { operate, subject, type: type(), isPool, member, drafts, sent }, { firm: true })
    },

    rollBack: ({ id = '', applyPostId }: { id?: string; applyPostId: string }) =>
      openForm(`back ${applyPostId}`, async () => sheetForm('回退至上一环节', { eval: '' }, [
        { key: 'eval', label: '回退意见', kind: 'long', max: 100, placeholder: '请填写回退意见，最多100字' },
      ], form => send(
        () => recruitApi.operateApplyPost({ applyPostId, operate: '2', ...form }), reply => reply === true || '回退失败！',
      ), { after() {
        drafts.delete(id)
        return after()
      } })),

    adjust: (candidate: Candidate) =>
      openSheet(ProgressSheet, { candidate, openForm, sent: after }, { firm: true }),

    /** A step of the pool that takes no more than a question. */
    async step(question: string, operate: string, applyPostId = '') {
      if (!(await confirm(question, { title: '确认提示' }))) return
      await submit('确认中...', () => recruitApi.operateApplyPost({ applyPostId, operate, eval: '' }), {
        ok: reply => reply === true || '审批失败！', then: after,
      })
    },

    tag: (refId: string) => openForm(`tag ${refId}`, async () =>
      sheetForm('评价标签', { label: '', reportStatus: '1', recorder: readUser().fullName ?? '' }, [
        { key: 'recorder', label: '记录人：', kind: 'read' },
        {
          key: 'label', label: '标签内容：', kind: 'long', max: 200, required: '标签内容不能为空!',
          placeholder: '可填写人员特点、推荐岗位、薪资建议等',
        },
        {
          key: 'reportStatus', label: '通知人力：', kind: 'boxes', keeps: true,
          options: [{ value: '1', text: '通知' }, { value: '0', text: '不通知' }],
        },
      ], ({ label, reportStatus }) =>
        doneWhenEmpty(() => recruitApi.addEvaluationTag({ refId, label, reportStatus })), { after })),

    movePost: (talentId: string) => openForm(`post ${talentId}`, async () => {
      const posts = (await recruitApi.getPostDetailPage({ pageNo: 1, pageSize: 200, params: { status: '' } }))?.data
      return postForm(talentId, posts ?? [], after)
    }),
  }
}

function postForm(userIds: string, posts: RecruitPost[], after: () => unknown) {
  const options = toOptions(posts, 'id', 'positionName').map(option => ({ ...option, hint: option.record?.deptName }))
  async function ask({ jobId }: Model) {
    const chosen = await pickOption(options, jobId as string, { title: '调整后岗位', search: '请输入关键字查询' })
    if (!chosen?.record) return
    const { id, positionName, unitName = '', deptName = '', location = '', positionType } = chosen.record
    return {
      jobId: id, jobName: positionName, unitName, deptName, location,
      positionTypeName: postKinds[codeText(positionType)] ?? '',
    }
  }
  const read = <Key extends string>(key: Key, label: string) =>
    ({ key, label, kind: 'read' as const, empty: '选中新岗位后展示' })
  const start = { jobId: '', jobName: '', unitName: '', deptName: '', location: '', positionTypeName: '' }
  return sheetForm('调整岗位', start, [
    {
      key: 'jobId', textKey: 'jobName', label: '调整后岗位：', kind: 'ask', ask, required: '岗位不能为空!',
      placeholder: '选择调整后的岗位，支持关键字查询',
    },
    read('unitName', '所属单位：'), read('deptName', '所属部门：'), read('location', '工作地点：'),
    read('positionTypeName', '岗位性质：'),
  ], ({ jobId }) => doneWhenEmpty(() => recruitApi.adjustTalentPost({ jobId, userIds })), {
    sure: '是否确认执行调岗？', after,
  })
}
