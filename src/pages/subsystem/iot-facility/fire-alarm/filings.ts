/*
 * Describes the forms for filing an alarm as data: the rows each one shows, the request it sends
 * and the rule its photos must meet. A page first gets the form's values from the alarm it was
 * opened with, then draws the rows that the entry builds for the building, and at last hands the
 * filled form with the alarm's id to the entry's send function. All entries share one shape of
 * form, so rows and request bodies can be reused between them. A row writes under its key, and
 * under its textKey where it has one; a body picks the values it needs by the same names.
 */
import { fireAlarmTestApi, type Person } from '@/api/service/fire-alarm-test'
import { pickOption } from '@/hooks/pick'
import { defineForm, type Field, type FieldOf } from '@/utils/fields'
import type { MediaItem } from '@/utils/files'
import { toOptions } from '@/utils/options'
import { type ListedAlarm, plainPhotos } from './listed-alarm'

/** What the forms that file an alarm hold between them. */
export const emptyFiling = {
  pointCode: '', pointDesc: '', firstTime: '',
  causeId: '', fireRemark: '', testUnitId: '', testUnit: '', tester: '', organizer: '',
  isWalkingStreet: '', standardCost: '', checkerId: '', checkUser: '',
  /** Seconds from the alarm to the first photo, '' without one. */
  checkTime: '' as number | string,
  photos: [] as MediaItem[], videos: [] as MediaItem[],
  /** Addresses of the photos that go out: those of the alarm, until others are uploaded. */
  paths: [] as string[],
  cause: '',
}
/**
 * Taken from the empty form, so a new value is added in one place. The casts there matter: without
 * them checkTime would be plain text and the lists could hold nothing.
 */
export type FilingForm = typeof emptyFiling

/**
 * The optional texts double as switches: an entry without tooEarly or needsTime leaves that check
 * of the photos unstated.
 */
export interface Filing {
  title: string
  /** The other way to file the same alarm. */
  twin: { title: string; page: string }
  /**
   * A function, because the choice of checkers is loaded for one building.
   */
  fields: (buildingId: string) => Field[]
  send: (form: FilingForm, alarm: { id: string; isBatch: '1' | '' }) => Promise<unknown>
  done?: string
  /** What stops a run time of 0 or less. */
  tooEarly?: string
  /** A photo that says nothing of its time proves nothing. */
  needsTime?: boolean
}

// ---- rows ---------------------------------------------------------------------------------------------

const row = (field: FieldOf<FilingForm>) => field
const people = (data: Person[] | null) => toOptions(data, 'userId', 'fullName')

const walkingStreet = [{ value: '0', text: '否' }, { value: '1', text: '是' }]
const street = row({
  key: 'isWalkingStreet', label: '步行街点位', kind: 'ask', required: '请选择步行街点位', placeholder: '请选择',
  // Answers a change of two values at once, so the standard time follows the street: '1' sets
  // 150秒, '0' sets 180秒. When nothing is chosen the empty answer is handed on and no value is
  // given.
  async ask({ isWalkingStreet }) {
    const chosen = await pickOption(walkingStreet, String(isWalkingStreet), { title: '步行街点位' })
    // Who runs to the walking street has less time.
    return chosen && { isWalkingStreet: chosen.value, standardCost: chosen.value === '1' ? '150秒' : '180秒' }
  },
  // Before a choice the value is '', which matches no option, so the row gets an empty text.
  format: value => walkingStreet.find(option => option.value === value)?.text ?? '',
})
/**
 * Filled by the street row but not read-only, so a choice made there later overwrites what was
 * typed here.
 */
const standard = row({ key: 'standardCost', label: '标准用时', required: '不能为空', placeholder: '请输入' })
/**
 * Keeps the person's id under checkerId and the name under checkUser; the bodies send both.
 */
const runner = (buildingId: string) => row({
  key: 'checkerId', textKey: 'checkUser', label: '核实人员', kind: 'choice', required: '请选择核实人员', placeholder: '请选择',
  source: async () => people((await fireAlarmTestApi.getPaoDianName(buildingId)).data),
})
/**
 * Can't be typed. Being required, it stops the submission for as long as no photo has given a
 * time.
 */
const run = row({
  key: 'checkTime', label: '跑点用时', readonly: true, required: '跑点用时不能为空', empty: '上传照片后自动计算',
})
const causes = row({
  key: 'causeId', textKey: 'fireRemark', label: '误报原因', kind: 'choice', required: '请选择误报原因', placeholder: '请选择',
  // A missing answer counts as no causes, and causes without text are left out, since the text is
  // what gets sent as fireRemark.
  source: async () => toOptions(
    (await fireAlarmTestApi.wbyysz_1_jkt() ?? []).filter(({ configStrVal }) => configStrVal), 'id', 'configStrVal',
  ),
})
/** The alarm may bring photos that will do. */
const photos = (label: string) => row({
  key: 'photos', label, kind: 'photos', required: ({ paths }) => ((paths as string[]).length ? false : '请上传图片'),
  props: { limit: 3, isGetExif: true, sizeType: ['original'] },
})
const problem = row({ key: 'cause', label: '存在问题', kind: 'long', required: '不能为空', placeholder: '请输入', max: 500 })
/**
 * Shows a value that only the alarm can supply. The message is built from the label: 点位描述 gives
 * 点位描述不能为空, which is what a user sees when the alarm came without it.
 */
const fixed = (key: 'pointCode' | 'pointDesc' | 'firstTime', label: string, empty: string) =>
  row({ key, label, readonly: true, required: `${label}不能为空`, empty })

// ---- bodies -------------------------------------------------------------------------------------------

const fileFalseAlarm: Filing['send'] = (
  { fireRemark, checkUser, checkerId, isWalkingStreet, paths, checkTime }, { id, isBatch },
) => fireAlarmTestApi.commitAttentionManually({
  fireRemark, checkUser, checkerId, isWalkingStreet, id, paths: paths.join(','), checkTime: String(checkTime), isBatch,
})
/**
 * Values are picked by name, so that the uploaded files themselves and the ids of unit and cause
 * stay out of the request. Unlike the body for a false alarm, this one includes the standard time.
 */
const fileRunTest: Filing['send'] = (form, { id, isBatch }) => {
  const { testUnit, tester, organizer, checkUser, checkerId, isWalkingStreet, paths, cause, standardCost, checkTime } =
    form
  return fireAlarmTestApi.submitTestFireInfo({
    testUnit, tester, organizer, checkUser, checkerId, isWalkingStreet, paths: paths.join(','), cause, standardCost,
    checkTime: String(checkTime), typeSubdivision: '1', id, isBatch,
  })
}

// ---- the forms ----------------------------------------------------------------------------------------

const runTest = (photoLabel: string): Pick<Filing, 'fields' | 'send' | 'tooEarly'> => ({
  // Shared by two entries that differ only in title, twin and the label of the photos; both
  // therefore file with the same typeSubdivision.
  fields: buildingId => defineForm<FilingForm>([
    {
      key: 'testUnitId', textKey: 'testUnit', label: '测试单位', kind: 'choice', required: '请选择测试单位', placeholder: '请选择',
      source: async () => people((await fireAlarmTestApi.getTestUnitName()).data),
    },
    { key: 'tester', label: '测试人员', required: '测试人员不能为空', placeholder: '点击输入各级检查人员' },
    { key: 'organizer', label: '单店组织人员', required: '单店组织人员不能为空', placeholder: '点击输入' },
    street, standard, runner(buildingId), run, photos(photoLabel), problem,
  ]),
  send: fileRunTest,
  tooEarly: '请上传报警之后的图片',
})

/**
 * With satisfies each entry is checked against Filing while the keys stay literal, which
 * FilingKind relies on. Entries come in pairs whose twins name each other; page is plain text, so
 * a renamed key has to be changed in its twin by hand.
 */
export const filings = {
  'filling-auto': {
    title: '自动填报', twin: { title: '人工填报', page: 'filling-man' }, done: '提交成功！', send: fileFalseAlarm,
    // Checker, run time and photos are only shown here, as they come from the proved run; cause,
    // street and standard time are left to fill in.
    fields: () => defineForm<FilingForm>([
      causes, street, standard, { key: 'checkUser', label: '核实人员', readonly: true, empty: '' }, run,
      { key: 'paths', label: '核实照片', kind: 'slot' },
    ]),
  },
  'filling-man': {
    title: '人工填报', twin: { title: '自动填报', page: 'filling-auto' }, needsTime: true, send: fileFalseAlarm,
    tooEarly: '上传照片非报警核实原图',
    // Files through the same request as the automatic form, but the checker is chosen and new
    // photos may replace those of the alarm.
    fields: buildingId => defineForm<FilingForm>([causes, street, standard, runner(buildingId), run, photos('核实照片')]),
  },
  'equipment-test': {
    title: '设备测试', twin: { title: '跑点测试', page: 'run-test' },
    fields: () => defineForm<FilingForm>([
      fixed('pointCode', '点位编号', '点击输入'), fixed('pointDesc', '点位描述', '点击输入点位描述'),
      fixed('firstTime', '报警时间', '点击输入'),
    ]),
    // Nothing on this form can be edited, so it is ignored; the spread adds just id and isBatch.
    send: (_, alarm) => fireAlarmTestApi.submitTestFireInfo({ typeSubdivision: '0', ...alarm }),
  },
  'run-test': {
    title: '跑点测试', twin: { title: '设备测试', page: 'equipment-test' }, ...runTest('反馈照片（上传的照片需为原图）'),
  },
  'test-fire': { title: '演示测试', twin: { title: '真实火警', page: 'true-fire' }, ...runTest('反馈照片') },
  'true-fire': {
    title: '真实火警', twin: { title: '演示测试', page: 'test-fire' }, needsTime: true, tooEarly: '请上传报警之后的图片',
    // Has no row for the run time, although the time still goes out with the body.
    fields: () => defineForm<FilingForm>([
      problem, photos('现场照片（上传的照片需为原图）'),
      {
        key: 'videos', label: '现场视频（上传火警现场15秒微信小视频，不压缩）', kind: 'videos', required: '请上传视频', props: { limit: 1 },
      },
    ]),
    // The row allows one video, so the first is the one that counts; its address is sent as
    // videoUrl.
    send: ({ cause, videos, paths, checkTime }, { id, isBatch }) => fireAlarmTestApi.submitTestFireInfo({
      cause, videoUrl: videos[0]?.url ?? '', paths: paths.join(','), typeSubdivision: '2', checkTime: String(checkTime),
      id, isBatch,
    }),
  },
} satisfies Record<string, Filing>
export type FilingKind = keyof typeof filings

/** What a form starts with: the run that was proved before, if there was one. */
export function startOf(kind: FilingKind, alarm: Partial<ListedAlarm>): FilingForm {
  const { pointCode = '', pointDesc = '', firstTime = '', picList, checkTime = '', checkUser = '', checkerId = '' } =
    alarm
  const isFixed = kind === 'filling-auto'
  // A run time is taken over only with photos to back it, except on the manual form: '95' without
  // a picList stays '95' there and becomes '' on the run test. The checker is carried into the
  // automatic form alone, the one that can't choose him. That form also gets the photo addresses
  // without brackets, while the others keep them as recorded and start with an empty list if there
  // are none.
  return {
    ...emptyFiling, pointCode, pointDesc, firstTime, ...(isFixed && { checkUser, checkerId }),
    checkTime: picList || kind === 'filling-man' ? checkTime : '',
    paths: (isFixed ? plainPhotos(alarm) : (picList ?? [])).map(({ path }) => path),
  }
}
