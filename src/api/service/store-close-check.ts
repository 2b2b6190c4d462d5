import { postJson } from '@/api/http'
import type { OpenCloseTime } from '@/utils'

export const storeCloseCheckApi = {
  getOpenTime: postJson<OpenCloseTime | null,
    []>('/api/api-security-duty-app/securityDuty/app/sgys/portalTask/getOpenTime'),
}
