import type { MaintenanceContract } from '@/api/service/maintenance'
import { contractSystems } from '@/utils/fire-systems'

const named = (codes: MaintenanceContract['contractConfigs'] = []) =>
  codes.flatMap(({ configCode }) => contractSystems.find(({ id }) => id === Number(configCode)) ?? [])

/** The systems that a contract names, as far as they are known. */
export const systemsOf = ({ contractConfigs }: Partial<MaintenanceContract>) => named(contractConfigs)
export const fixedSystems = contractSystems.filter(({ isFixed }) => isFixed).map(({ id }) => id)
