import type { MaintenanceContract } from '@/api/service/maintenance'
import { contractSystems } from '@/catalogue/fire-systems'

/** The systems that a contract names, as far as they are known. */
export const systemsOf = ({ contractConfigs }: Partial<MaintenanceContract>) =>
  (contractConfigs ?? []).flatMap(({ configCode }) => contractSystems.find(({ id }) => id === Number(configCode)) ?? [])
/** Of a moment as contracts keep them; a record may lack it. */
export const dayOf = (time?: string | null) => (time ?? '').split(' ')[0]!
export const fixedSystems = contractSystems.filter(({ isFixed }) => isFixed).map(({ id }) => id)
