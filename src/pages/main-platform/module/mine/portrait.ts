import { asset } from '@/runtime'
import type { UserRecord } from '@/utils'
import { fileUrl } from '@/utils/files'

export const portraitOf = ({ photo }: UserRecord) =>
  (photo ? fileUrl(photo) : asset('common/img/tabBarMine/header-user.png'))
