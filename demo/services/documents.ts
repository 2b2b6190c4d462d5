/*
 * Takes applications for business documents, has them approved and hands out what was released.
 * Saving stores the application with status '1' and starts a process whose busKey is the
 * application's id, which is the link between the two. Downloads open only at status '2', which
 * these handlers read but do not set. The queries show a user nothing but their own applications.
 */
import { enterBusiness } from '../business.ts'
import { businessDocuments, documentProcess, type DocumentRequest, documentRequests } from '../documents.ts'
import { members } from '../organisation.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { copyTo, startProcess } from '../workflow.ts'

/**
 * Raised before it is used, so the first number handed out ends in 00121.
 */
let lastNo = 120

service('/api/api-project-app/project/app/doc/docApply', {
  'GET getProcessNumber': () => `ZZ${new Date().getFullYear()}${String(++lastNo).padStart(5, '0')}`,
  'GET getDocList': () => businessDocuments,
  'POST saveDocApply'({ user, body }: Call<Omit<DocumentRequest, 'id' | 'status' | 'account'>>) {
    enterBusiness(user)
    const request = { ...body, id: newId(), status: '1', account: user.account } as DocumentRequest
    // Put in front, so docApplyQuery lists the newest first without sorting.
    documentRequests.unshift(request)
    const instance = startProcess(documentProcess, {
      subject: `资质文档申请：${request.title}`, starter: user.account, busKey: request.id,
    })
    // copyUser is a comma-separated list of user ids, while copyTo wants accounts; ids that match
    // no member drop out.
    const receivers = members.filter(({ userId }) => request.copyUser.split(',').includes(userId))
    if (receivers.length) copyTo(instance, receivers.map(({ account }) => account), user)
    return null
  },
  'POST docApplyQuery'({ user, body }: Call<{ pageNo: number; pageSize: number; params: { keyword: string } }>) {
    enterBusiness(user)
    const found = documentRequests.filter(({ account, title, applyReason }) =>
      account === user.account && `${title}${applyReason}`.includes(body.params.keyword))
    return { data: pageOf(found, body.pageNo, body.pageSize), totalCount: found.length }
  },
  'POST docApplyDownQuery'({ user, body }: Call<{ page: number; pageSize: number; params: { applyId: string } }>) {
    const request = documentRequests.find(({ id }) => id === body.params.applyId)
    // Somebody else's application gets the same answer as an unknown id, so the reply does not
    // tell which ids exist.
    if (!request || request.account !== user.account) throw refuse('申请不存在')
    if (request.status !== '2') throw refuse('审批完成后才能下载')
    const released = businessDocuments.filter(({ id }) => request.applyDocArray.includes(id))
      .map(({ id, docName }) => ({ id: `document-${id}`, docName: `${docName}.pdf` }))
    return { data: pageOf(released, body.page, body.pageSize), total: released.length }
  },
})
