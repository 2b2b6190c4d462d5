import { computed, ref, watch } from 'vue'
import { silently } from '@/api/http'
import { type TrainEmployee, trainApi } from '@/api/service/train'
import { useUnsaved } from '@/hooks/leaving'
import { useLoad } from '@/hooks/useLoad'
import type { PagedList } from '@/hooks/usePagedList'
import { publicFileUrl } from '@/utils/files'
import { toOptions } from '@/utils/options'
import { emptyIssue, type Issue, nameAndType, portraitKind, type RelatedPhoto } from './issue'
import { photoKinds, practicePhotos } from './practice'

/**
 * What the user says of a shop's staff, one issue of each kind; it stays while his page does. The photos of the people
 * he names join by themselves.
 */
export function useIssues(employees: PagedList<TrainEmployee>, merchantId: () => string) {
  const types = useLoad(async () => toOptions(await trainApi.getAllNonKoUserType(), 'value', 'name'), [])
  const kind = ref('1')
  const issues = ref<Record<string, Issue>>(Object.fromEntries(['1', '2', '3'].map(one => [one, emptyIssue(one)])))
  useUnsaved(() => issues.value)
  // Who works elsewhere has no part in it.
  watch(merchantId, () => ['2', '3'].forEach(one => Object.assign(issues.value[one]!, { people: [], related: [] })))

  // ---- their photos ------------------------------------------------------------------------------------------

  const practices = new Map<string, ReturnType<typeof practicePhotos>>()
  function photoOf({ id, photo, ...person }: TrainEmployee, photoKind: string): RelatedPhoto[] {
    const practice = practices.get(id)?.find(({ key }) => key === photoKind)
    const [fileId, fileName] = photoKind === portraitKind
      ? [photo, nameAndType(person)] : [practice?.photo, practice?.title]
    if (!fileId || !fileName) return []
    return [{ fileId, fileName, userId: id, photoKind, name: fileName, url: publicFileUrl(fileId), fileType: 'image' }]
  }
  /** Adds these photos of these people, where they are not there yet. */
  function join(issue: Issue, people: TrainEmployee[], kinds: string[]) {
    const isThere = (userId: string, photoKind: string) =>
      issue.related.some(photo => photo.userId === userId && photo.photoKind === photoKind)
    issue.related.push(...people.flatMap(person =>
      kinds.filter(one => !isThere(person.id, one)).flatMap(one => photoOf(person, one))))
  }
  /** In the order in which one person's photos stand. */
  const kindsOf = (issue: Issue) =>
    [portraitKind, ...photoKinds.map(({ key }) => key)].filter(one => issue.photoKinds.includes(one))

  const loads = new Map<string, Promise<void>>()
  /** The photos of somebody's practice; what did not arrive is asked for again when it is next needed. */
  function loadPractice({ id }: TrainEmployee) {
    const load = loads.get(id) ?? silently(() => trainApi.getPracticeDetailByUserId({ userId: id })).then(detail => {
      practices.set(id, practicePhotos(detail?.practicalReserve))
      const issue = issues.value[3]!
      join(issue, issue.people.filter(person => person.id === id), kindsOf(issue).filter(one => one !== portraitKind))
    }).catch(() => void loads.delete(id))
    loads.set(id, load)
    return load
  }

  // ---- what the user changes -----------------------------------------------------------------------------------

  const current = computed({
    get: () => issues.value[kind.value]!,
    set(next) {
      if (next.kind !== kind.value) return void (kind.value = next.kind)
      const ticked = [next.portrait, ...next.practice.split(',')].filter(Boolean)
      const former = next.photoKinds.filter(one => ticked.includes(one))
      const added = ticked.filter(one => !former.includes(one))
      issues.value[kind.value] = {
        ...next, photoKinds: [...former, ...added],
        related: next.related.filter(({ photoKind }) => ticked.includes(photoKind)),
      }
      join(current.value, next.people, added)
    },
  })

  /** As they stand in the list; whom an earlier search has found comes first. */
  function inOrder(people: TrainEmployee[]) {
    const placeOf = ({ id }: TrainEmployee) => employees.rows.findIndex(row => row.id === id)
    return people.sort((one, other) => placeOf(one) - placeOf(other))
  }
  function toggle(person: TrainEmployee) {
    const issue = current.value
    const others = issue.people.filter(({ id }) => id !== person.id)
    if (others.length < issue.people.length) {
      issue.people = others
      issue.related = issue.related.filter(({ userId }) => userId !== person.id)
      return
    }
    issue.people = inOrder([...others, person])
    join(issue, [person], kindsOf(issue))
    if (issue.kind === '3') void loadPractice(person)
  }

  /** Waits for the photos that are still on their way; answers whose did not come. */
  async function complete() {
    const { people, practice } = current.value
    if (kind.value !== '3' || !practice) return []
    await Promise.all(people.map(loadPractice))
    return people.filter(({ id }) => !practices.has(id)).map(({ userName }) => userName)
  }

  return { current, types, employees, toggle, loadPractice, complete }
}
export type Issues = ReturnType<typeof useIssues>
