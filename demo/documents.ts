/*
 * Seeds requests for company documents and ties them to an approval process. The process knows a
 * request by its id, passed as busKey: one callback looks the request up to show its details, the
 * other to write the decision into its status.
 */
import { accounts } from './people.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'
import { defineApproval } from './workflow.ts'

/**
 * Ids follow the position, from '3001' to '3006'. The seeded requests refer to '3001' and '3003',
 * so a name inserted further up would change what they point to.
 */
export const businessDocuments = [
  '营业执照', '安全生产许可证', '消防设施工程专业承包资质', '电子与智能化工程专业承包资质', '质量管理体系认证', '信息安全管理体系认证',
].map((docName, index) => ({ id: String(3001 + index), docName }))

export interface DocumentRequest {
  id: string
  title: string
  applyNo: string
  applyUserName: string
  applyTime: string
  applyDocArray: string[]
  applyDocName: string
  applyReason: string
  copyUser: string
  sign: string
  status: string
  /** Who asked: only he sees it and what is released for it. */
  account: string
}

const { fullName } = accounts.find(({ account }) => account === 'manager')!
/**
 * Numbers fall as age grows: the first is 第12次 with 00112 and 9 days old, the last 第1次 with 00101
 * and 229 days old.
 */
export const documentRequests = table<DocumentRequest>(() => Array.from({ length: 12 }, (_, index) => ({
  id: `2700000000000000${String(index + 1).padStart(3, '0')}`, title: `第${12 - index}次投标资质`,
  applyNo: `ZZ2026${String(112 - index).padStart(5, '0')}`, applyUserName: fullName,
  applyTime: hoursAgo(24 * (9 + index * 20)).slice(0, 10), applyDocArray: ['3001', '3003'],
  applyDocName: '营业执照,消防设施工程专业承包资质', applyReason: '星汇广场智慧消防', copyUser: '', sign: '投标需要', status: '2',
  account: 'manager',
})))

export const documentProcess = 'Process_qualification_documents'
defineApproval({
  code: documentProcess, name: '资质文档申请', approvers: ['admin'],
  blocks(busKey) {
    const request = documentRequests.find(({ id }) => id === busKey)
    return request ? [{ type: 'kv_table', subTitle: '申请信息', rows: [
      { key: '标题', content: request.title }, { key: '申请文档', content: request.applyDocName },
      { key: '用途', content: `仅供${request.applyReason}项目使用` }, { key: '申请事由', content: request.sign },
    ] }] : []
  },
  // Agreement gives '2', refusal '3'; an unknown busKey changes nothing.
  decided(busKey, isAgreed) {
    const request = documentRequests.find(({ id }) => id === busKey)
    if (request) request.status = isAgreed ? '2' : '3'
  },
})
