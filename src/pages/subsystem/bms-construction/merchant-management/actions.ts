import { type Merchant, merchantApi } from '@/api/service/merchant'
import { isEmptyValue } from '@/utils/fields'
import { codeText } from '@/utils/text'

export interface MerchantAction {
  text: string
  colour?: string
  /** What the user has to confirm. */
  question: string
  busy: string
  done: string
  when: (merchant: Merchant) => boolean
  send: (id: string) => Promise<unknown>
}

export const isState = ({ deleted }: Merchant, state: string) => codeText(deleted) === state
const has = (...values: unknown[]) => !values.some(isEmptyValue)

/** What may become of a merchant, as far as its lease allows it. */
export const actions: MerchantAction[] = [
  {
    text: '失效租赁', question: '商户失效后将在列表及小程序端隐藏进入待处理商户列表！', busy: '处理中...', done: '确认失效租赁成功！',
    when: one => isState(one, '0') && has(one.leaseBunkId) && !has(one.zlMerchantId),
    send: id => merchantApi.inactiveMerchantById({ id }),
  },
  {
    text: '租赁生效', question: '客户生效后将在列表及小程序端展示！', busy: '处理中...', done: '确认租赁生效成功！',
    when: one => isState(one, '3') && has(one.leaseBunkId, one.contractId),
    send: id => merchantApi.activeMerchantById({ id }),
  },
  {
    text: '删除', colour: '#d92d20', question: '确定要删除吗?删除后可通过合同主ID再同步。', busy: '删除中...',
    done: '确认失效删除成功！',
    when: one => isState(one, '3') || (isState(one, '0') && (codeText(one.merchantSource) === '0'
      || (codeText(one.merchantSource) === '1' && codeText(one.zlContractStatus) === '1'))),
    send: merchantId => merchantApi.updateDelMerchantById({ merchantId, deleted: '1' }),
  },
  {
    text: '恢复', question: '确定要恢复吗？', busy: '恢复中...', done: '确认恢复成功！',
    when: one => isState(one, '1') && !has(one.leaseBunkId),
    send: merchantId => merchantApi.updateDelMerchantById({ merchantId, deleted: '0' }),
  },
]
