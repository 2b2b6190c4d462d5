/*
 * Serves staff files with their projects, contracts, insurers and salary adjustments. The list
 * demands a right, while a single file is open to colleagues too; the user is passed on to the
 * functions that build files and adjustments, so that the reply can depend on who asks. Projects
 * and contracts also cover trainees, who are kept in a table of their own.
 */
import type { Sorted, StaffFilter } from '../../src/api/service/recruit.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { unitsBelow } from '../organisation.ts'
import { projectsOf } from '../resumes.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import {
  adjustmentsOf, authorisedFields, contractsOf, contractSubjects, insurers, listedFile, staffFileBy, staffFiles,
  wholeFile,
} from '../staff-files.ts'
import { tags } from '../recruitment.ts'
import { traineeContracts } from '../trainee-origins.ts'
import { trainees } from '../trainees.ts'
import { pageReply } from './tasks.ts'

/**
 * Turns a missing file into a refusal, so callers can use the result without a check.
 */
function found(id: string) {
  const file = staffFileBy(id)
  if (!file) throw refuse('员工档案不存在')
  return file
}

service('/api/jpaas-task/task/core/recruit', {
  'POST queryStaffFileList'({ user, body }: Call<PageQuery<StaffFilter & Sorted & { dutyStatus: string }>>) {
    demand(user, 'StaffFiles')
    // What is left in texts are the fields searched by part of their text; those named here are
    // compared in ways of their own.
    const { dutyStatus, dept, label, workPlace, highestEducationLevel, specialities, ...texts } = body.params
    // dept is a path of ids joined by commas, and its last one counts: "a,b,c" selects c and what
    // lies below it. A set is built once so that the test for each file is quick.
    const departments = dept && new Set(unitsBelow(dept.split(',').at(-1)!).map(({ id }) => id))
    // An empty filter sets no condition. Labels hang on tags that may point to the file or to its
    // refId, so both are tried.
    const rows = staffFiles.filter(file =>
      (!dutyStatus || file.dutyStatus === dutyStatus) && (!departments || departments.has(file.deptId))
        && (!workPlace || file.workPlace === workPlace) && (!specialities || file.specialities === specialities)
        && (!highestEducationLevel || file.highestEducationLevel === highestEducationLevel)
        && (['userName', 'positionName', 'homeAddress', 'hometown'] as const)
          .every(key => String(file[key] ?? '').includes(texts[key] ?? ''))
        && (!label || tags.some(tag => [file.id, file.refId].includes(tag.refId) && tag.label!.includes(label))))
    return pageReply(rows.map(file => listedFile(file, user)), body)
  },
  /** From their profiles colleagues open it, too; what somebody earns they don't read. */
  'POST getStaffFile': ({ user, body }) => wholeFile(found(String(body.id)), user),
  'POST queryProjectList': ({ body }: Call<{ params: { refId: string } }>) => {
    // Despite its name, the field may hold the id of a trainee or of a staff file. Trainees are
    // tried first; an id that fits neither is refused.
    const { refId: id } = body.params
    const trainee = trainees.find(one => one.id === id)
    const { refId } = trainee ?? found(id)
    // Someone without a refId has projects under the id itself.
    return projectsOf(refId || id)
  },
  'POST getInsure': () => ({ data: insurers }),
  'POST queryContract': ({ body }: Call<{ userNo: string }>) =>
    ({ records: [
      ...staffFiles.filter(({ userNo }) => userNo !== '' && userNo === body.userNo).flatMap(contractsOf),
      ...traineeContracts(body.userNo),
    ] }),
  'POST querySalaryAdjustList': ({ user, body }) => adjustmentsOf(found(String(body.id)), user),
})
service('/api/jpaas-task/task/core', { 'POST contractSubjectDict/query': () => ({ data: contractSubjects }) })
service('/api/api-task/task/core', {
  'GET employeeFieldAuthorize/fieldAuthorizeList': ({ user }) => authorisedFields(user),
})
