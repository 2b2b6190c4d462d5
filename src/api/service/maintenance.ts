import { fireAlarmTestApi } from './fire-alarm-test'
import { faultApi } from './fault'

export const maintenanceApi = {
  findSgTeamInfoById: fireAlarmTestApi.findSgTeamInfoById,
  getRepair: faultApi.getRepair,
}
