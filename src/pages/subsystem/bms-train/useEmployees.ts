/*
 * Joins the list of a shop's staff with the issues raised about them and the ways to open a person
 * or the form for an issue. The list comes first, because the issues take the order of people from
 * its rows. Both read the same `query`, so a change of merchant reaches the issues too.
 */
import { type EmployeeQuery, type TrainEmployee, trainApi } from '@/api/service/train'
import { openPage, openSheet, toast } from '@/runtime'
import { codeText } from '@/utils/text'
import AddQuestion from './shop-check/components/AddQuestion.vue'
import { useIssues } from './useIssues'
import { useTrainList } from './useTrainList'

/**
 * Needs no more than an id and checks nothing, so it also serves where there is no row of the
 * list.
 */
export const openRecord = (employee: Pick<TrainEmployee, 'id'>) =>
  openPage('pages/subsystem/bms-train/my-practice-detail/my-practice-detail', { userInfo: JSON.stringify(employee) })

/** A shop's staff with their training, and what the user finds amiss in it. */
export function useEmployees(
  query: () => EmployeeQuery, options: Parameters<typeof useTrainList<TrainEmployee, EmployeeQuery>>[2] = {},
) {
  const list = useTrainList(trainApi.queryPracticalReserveShopUserPage, query, options)
  // Passed as a function so that it is read anew: when the merchant changes, the people and their
  // photos are dropped from issues of kind "2" and "3".
  const issues = useIssues(list, () => query().merchantId)
  return {
    list,
    // Only a count of zero is stopped with a message; any other value leads to the record.
    open: (employee: TrainEmployee) => (codeText(employee.practicalReserves) === '0'
      ? toast('该员工未进行实操预约！', { icon: 'error' }) : openRecord(employee)),
    /** `backPage`: how many pages lie above the security check. */
    addQuestion: (merchantName: string, backPage: number) =>
      openSheet(AddQuestion, { issues, merchantName, backPage }, { firm: true }),
  }
}
