import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { find, openApp, reply, see, seeNot, show, tap, tapTwice, type, until } from '../../tests/app'
import { get } from '@/api/http'
import DataGrid from '@/components/data-grid/data-grid.vue'
import FieldList from '@/components/field-list/field-list.vue'
import FilterBar from '@/components/filter-bar/filter-bar.vue'
import PagedList from '@/components/paged-list/paged-list.vue'
import { appInFront, glance } from '@/runtime'
import { toDate } from '@/utils/dates'
import { fieldErrors, type Field, type Model } from '@/utils/fields'
import type { Option, OptionQuery } from '@/utils/options'
import { pickDate, pickFrom, pickPath, pickRange } from './pick'
import { submit } from './submit'
import { useShownTimer } from './timers'
import { type Filters, useFilters } from './useFilters'
import { usePagedList } from './usePagedList'
import { useTicked } from './useTicked'

beforeEach(() => openApp('', { as: 'worker' }))

interface Row {
  id: number
  isOpen: boolean
}
const pageOf = (page: number) => Array.from({ length: 10 }, (_, at) => ({ id: (page - 1) * 10 + at, isOpen: at === 0 }))

test('rows filtered on the phone do not end a list, ticks outlive what loads, and by hand means by hand', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[]>>
  let ticked!: ReturnType<typeof useTicked<Row>>
  const asked: number[] = []
  const least = ref(0)
  show(defineComponent(() => {
    list = usePagedList({
      fetch: page => Promise.resolve((asked.push(page), page < 3 ? pageOf(page) : [])), rows: (rows: Row[]) => rows,
      shows: ({ id, isOpen }) => isOpen && id >= least.value, byHand: true,
    })
    ticked = useTicked<Row>(() => list.rows, ({ id }) => id)
    return () => h('div', { style: 'height: 300px' }, h(PagedList<Row>, { list }, {
      default: ({ row }: { row: Row }) => h('button', { onClick: () => ticked.toggle(row) }, `第${row.id}行`),
    }))
  }))
  await tap('第0行')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(asked).toEqual([1])
  await tap('上拉加载更多')
  await see('第10行')
  expect([list.rows.map(({ id }) => id), ticked.chosen.map(({ id }) => id), ticked.all]).toEqual([[0, 10], [0], false])
  ticked.toggleAll()
  expect(ticked.chosen).toHaveLength(2)
  least.value = 5
  expect(ticked.chosen.map(({ id }) => id)).toEqual([10])
  await tap('上拉加载更多')
  await see('已经到底了')
})

test('a timer reloads what is shown without a word, and waits while the user loads', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[]>>
  let timer!: ReturnType<typeof useShownTimer>
  const offline = new Error('offline')
  const answers = [pageOf(1), pageOf(2), offline, offline, pageOf(3), pageOf(4)]
  let ticks = 0
  show(defineComponent(() => {
    list = usePagedList({
      fetch: async () => {
        const answer = answers.shift()!
        if (answer instanceof Error) throw answer
        return answer
      },
      rows: (rows: Row[]) => rows, byHand: true,
    })
    timer = useShownTimer(20, () => ticks++)
    return () => h('div', { style: 'height: 300px' }, h(PagedList<Row>, { list }, {
      default: ({ row }: { row: Row }) => `第${row.id}行`,
    }))
  }))
  await see('第9行')
  await list.loadMore()
  await list.reload({ quiet: true })
  expect([list.rows.length, list.isFailed, find('网络开小差了')]).toEqual([20, false, undefined])
  await list.reload({ quiet: true })
  expect(list.rows.map(({ id }) => id)).toEqual([...pageOf(3), ...pageOf(4)].map(({ id }) => id))

  await until(() => ticks > 1, 'the timer runs')
  await timer.during(async () => {
    ticks = 0
    await new Promise(resolve => setTimeout(resolve, 80))
    expect(ticks).toBe(0)
  })
  await until(() => ticks, 'it runs again')
})

test('a timer waits for its last reload, and asks what was asked last, not what is being typed', async () => {
  const asked: string[] = []
  let answer = (_: string[]) => {}
  let text = '甲'
  let list!: ReturnType<typeof usePagedList<string, string[], string>>
  show(defineComponent(() => {
    list = usePagedList({
      query: () => text, rows: (rows: string[]) => rows,
      fetch: (_, query) => new Promise<string[]>(resolve => (asked.push(query), (answer = resolve))),
    })
    return () => list.rows.join()
  }))
  await until(() => asked.length, 'it is asked for')
  answer(['一号'])
  await see('一号')
  text = '甲乙'
  void list.reload({ quiet: true })
  await list.reload({ quiet: true })
  answer(['二号'])
  await see('二号')
  expect(asked).toEqual(['甲', '甲'])
})

test('after an action, and for who comes back, a search that is only typed decides nothing', async () => {
  const asked: string[] = []
  let filters!: Filters<{ floor: string }>
  let list!: ReturnType<typeof usePagedList<string, string[], string>>
  show(defineComponent(() => {
    filters = useFilters([], { floor: '' }, { pause: Infinity })
    list = usePagedList({
      filters, fresh: true, query: () => filters.values.text + filters.values.floor, rows: (rows: string[]) => rows,
      fetch: async (_, text) => (asked.push(text), ['一号']),
    })
    return () => list.rows.join()
  }))
  await see('一号')
  filters.values.text = '二'
  list.renew()
  filters.apply()
  await until(() => asked.length === 3, 'it is searched')
  filters.values.text = '三'
  list.renew()
  await until(() => !list.isLoading && !list.isSpent, 'it has loaded')
  appInFront(false)
  appInFront(true)
  await until(() => asked.length === 5, 'it loads again')
  expect(asked).toEqual(['', '', '二', '二', '二'])
  await until(() => !list.isLoading, 'it has loaded')
  // What was chosen without a load holds from the next one on, also by a timer.
  Object.assign(filters.values, { text: '二', floor: 'B1' })
  void list.reload({ quiet: true })
  expect(asked.at(-1)).toBe('二B1')
})

test('a fresh list loads again as its page is shown again, where the user was, also after a failure', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[]>>
  const asked: number[] = []
  let isBroken = false
  show(defineComponent(() => {
    list = usePagedList({
      fetch: async page => (asked.push(page), isBroken ? Promise.reject(new Error('offline')) : pageOf(page)),
      rows: (rows: Row[]) => rows, byHand: true, fresh: true,
    })
    return () => h('div', { style: 'height: 300px' }, h(PagedList<Row>, { list }, {
      default: ({ row }: { row: Row }) => `第${row.id}行`,
    }))
  }))
  await see('第9行')
  await list.loadMore()
  const comeBack = async (count: number) => {
    asked.length = 0
    appInFront(false)
    appInFront(true)
    await until(() => asked.length === count && !list.isLoading, 'it has loaded again')
  }
  await comeBack(2)
  expect([asked, list.rows.length]).toEqual([[1, 2], 20])
  isBroken = true
  await comeBack(2)
  await see('显示的可能不是最新')
  isBroken = false
  await tap('重新加载')
  await until(() => !list.isFailed && !list.isLoading, 'it has loaded again')
  expect([asked, list.rows.length]).toEqual([[1, 2, 1, 2], 20])
})

test('after an action no row can be tapped until a reload has arrived, and its word is not covered', async () => {
  const sent: string[] = []
  let answer = (_: Response) => {}
  reply('/api/rows', () => new Promise<Response>(resolve => (answer = resolve)))
  let list!: ReturnType<typeof usePagedList<string, string[] | null>>
  show(defineComponent(() => {
    list = usePagedList({ fetch: get<string[] | null>('/api/rows'), rows: rows => rows })
    const act = (row: string) => submit('', async () => sent.push(row), { done: '好了', then: list.renew })
    return () => h('div', { style: 'height: 300px' }, h(PagedList<string>, { list }, {
      default: ({ row }: { row: string }) => h('button', { class: 'h-80', onClick: () => act(row) }, row),
    }))
  }))
  const said = async (body: object) => {
    await until(() => list?.isLoading, 'it is asked for')
    answer(Response.json(body))
    await until(() => !list.isLoading, 'it has ended')
  }
  await said({ code: 200, success: true, data: ['一号', '二号'] })
  await tap('一号')
  await until(() => list.isSpent, 'the rows are spent')
  const { left, top } = find('二号')!.getBoundingClientRect()
  expect(document.elementFromPoint(left + 2, top + 2)?.closest('button')).toBeNull()
  await said({ code: 500, success: false, message: '系统繁忙' })
  await see('显示的可能不是最新')
  expect([find('好了') !== undefined, list.isSpent, sent]).toEqual([true, true, ['一号']])
  await tap('重新加载')
  await said({ code: 200, success: true, data: null })
  await see('暂无数据')
  expect(list.isSpent).toBe(false)
})

interface NamedRow {
  id?: string
  name: string
  state?: string
  within?: unknown[]
}
test.each<[string, (row: NamedRow) => NamedRow, { key?: (row: NamedRow) => unknown }, boolean]>([
  ['key', row => row, { key: ({ name }) => name }, false],
  ['id', row => ({ ...row, id: row.name, within: [row.state] }), {}, false],
  ['content', row => ({ ...row, unitId: '1' }), {}, true],
  ['content, for want of a key', row => row, { key: ({ id }) => id }, true],
  ['own rows', row => ({ ...row, id: row.name, within: [{ id: row.state }] }), {}, true],
])('rows that by their %s have taken others’ places take no tap until an eye can have followed', async (...by) => {
  const [, rowOf, key, isAnother] = by
  const rowsOf = (text: string) => text.split(' ').map(([name = '', state]) => rowOf({ name, state }))
  let list!: ReturnType<typeof usePagedList<NamedRow, NamedRow[]>>
  let rows = 'a1 b1'
  show(defineComponent(() => {
    list = usePagedList({
      fetch: () => (rows ? Promise.resolve(rowsOf(rows)) : Promise.reject(new Error('offline'))),
      rows: rows => rows, ...key,
    })
    return () => list.rows.map(({ name, state }) => `${name}${state}`).join()
  }))
  await see('a1,b1')
  glance.ms = 100
  const reloaded = async (latest: string) => {
    rows = latest
    await list.reload()
    return list.isSpent
  }
  expect([await reloaded('a1 b2 c1'), await reloaded('b2 a1 c1')]).toEqual([isAnother, true])
  await until(() => !list.isSpent, 'they can be tapped again')
  expect(await reloaded(''), 'a note has moved them').toBe(true)
  await until(() => !list.isSpent, 'they can be tapped again')
})

test('what a page repeats of the one before is shown once; rows that only share their key are all shown', async () => {
  const pages: NamedRow[][] = [
    [{ id: '1', name: 'a' }, { id: '2', name: 'b' }, { id: '2', name: 'c' }, { name: 'd' }],
    [{ id: '2', name: 'c' }, { name: 'd' }, { id: '3', name: 'e' }],
  ]
  let list!: ReturnType<typeof usePagedList<NamedRow, NamedRow[]>>
  show(defineComponent(() => {
    list = usePagedList({
      fetch: page => Promise.resolve(pages[page - 1]!), rows: rows => rows, key: ({ id }) => id, size: 4,
    })
    return () => list.rows.map(({ name }) => name).join()
  }))
  await see('a,b,c,d')
  await list.loadMore()
  await see('a,b,c,d,d,e')
})

test('on the oldest phones rows are closed only while they are spent', async () => {
  const { prototype } = HTMLElement
  const known = Object.getOwnPropertyDescriptor(prototype, 'inert')!
  onTestFinished(() => void Object.defineProperty(prototype, 'inert', known))
  delete (prototype as Partial<HTMLElement>).inert
  await import(/* @vite-ignore */ new URL('../runtime/old-phones.ts?anew', import.meta.url).href)
  const isSpent = ref(false)
  show(defineComponent(() => () => h('p', { inert: isSpent.value }, '一号')))
  const row = await see('一号')
  expect(row.matches('[inert]')).toBe(false)
  isSpent.value = true
  await nextTick()
  expect([row.matches('[inert]'), getComputedStyle(row).pointerEvents]).toEqual([true, 'none'])
})

test('rows of former filters do not pass for those of the new ones when these fail to load', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[], string>>
  const state = ref('open')
  let isBroken = false
  show(defineComponent(() => {
    list = usePagedList({
      query: () => state.value, rows: (rows: Row[]) => rows, more: () => false,
      fetch: async () => (isBroken ? Promise.reject(new Error('offline')) : Promise.resolve(pageOf(1))),
    })
    return () => h(PagedList<Row>, { list }, { default: ({ row }: { row: Row }) => `第${row.id}行` })
  }))
  await see('第9行')
  isBroken = true
  await list.reload()
  expect(list.rows).toHaveLength(10)
  state.value = 'closed'
  await list.reload()
  await seeNot('第9行')
  isBroken = false
  await tap('重新加载')
  await see('第9行')
})

test('rows that an earlier visit has kept stay when the next page fails to load', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[], string>>
  show(defineComponent(() => {
    list = usePagedList({
      query: () => '甲', rows: (rows: Row[]) => rows, start: { pages: 1, rows: pageOf(1) },
      fetch: () => Promise.reject(new Error('offline')),
    })
    return () => h('p', `共${list.rows.length}行`)
  }))
  await see('共10行')
  await list.loadMore()
  expect(list.rows).toHaveLength(10)
})

test('a list asks once for each change of its filters, names those that are set, and clears them', async () => {
  const asked: object[] = []
  let filters!: Filters<{ order: string; state: string }>
  show(defineComponent(() => {
    filters = useFilters([
      { key: 'order', label: '排序', kind: 'choice', options: [{ value: 'new', text: '最新' }] },
      { key: 'state', label: '状态', kind: 'choice', options: [{ value: '0', text: '离岗' }] },
    ], { order: 'new', state: '' }, { pause: 50 })
    const list = usePagedList({
      filters, query: () => ({ ...filters.values }), rows: (rows: Row[]) => rows, more: () => false,
      fetch: async (_, query) => (asked.push(query), query.state || query.text ? [] : pageOf(1)),
    })
    return () => [
      h('input', { placeholder: '搜索', onInput: ({ target }: Event) => {
        filters.values.text = (target as HTMLInputElement).value
      } }),
      h(FilterBar, { filters }), h(PagedList<Row>, { list }, { default: ({ row }: { row: Row }) => `第${row.id}行` }),
    ]
  }))
  await see('第9行')
  await tap('状态')
  await tap('离岗')
  await see('没有符合条件的数据')
  await type('搜索', '门')
  await see('关键字：门；状态：离岗')
  await until(() => asked.length === 3, 'a pause searches')
  expect(filters.count).toBe(1)
  await tap('清除筛选')
  await see('第9行')
  await new Promise(resolve => setTimeout(resolve, 100))
  const start = { text: '', order: 'new', state: '' }
  expect(asked).toEqual([start, { ...start, state: '0' }, { ...start, state: '0', text: '门' }, start])
})

test('options that the server has come by level, by search and by page', async () => {
  const asked: Partial<OptionQuery>[] = []
  const source = ({ parent, keyword, page }: OptionQuery): Promise<{ options: Option[]; hasMore: boolean }> => {
    asked.push({ parent: parent?.value as never, keyword, page })
    const level: Option[] = parent ? [{ value: 'a', text: '云澜广场' }] : [{ value: 'east', text: '华东大区', children: [] }]
    const options = keyword ? [{ value: `${keyword}${page}`, text: `${keyword}广场${page}` }] : level
    return Promise.resolve({ options, hasMore: keyword !== '' && page < 2 })
  }
  const chosen = pickFrom(source, { multiple: true, selected: [{ value: 'old', text: '旧广场' }], top: '集团' })
  await tap('华东大区')
  await tap('云澜广场')
  await type('搜索', '星')
  await tap('星广场2')
  await tap('移除旧广场')
  await tap('确定(2)')
  expect((await chosen)!.map(({ value }) => value)).toEqual(['a', '星2'])
  expect(asked).toEqual([
    { keyword: '', page: 1 }, { parent: 'east', keyword: '', page: 1 }, { keyword: '星', page: 1 },
    { keyword: '星', page: 2 },
  ])

  const path = pickPath([{ value: 1, text: '上海', children: [{ value: 2, text: '浦东' }] }])
  await tap('上海')
  await tap('浦东')
  expect((await path)!.map(({ text }) => text)).toEqual(['上海', '浦东'])
})

test('a single choice waits for its button, can be taken back, and a search may heed the case of letters', async () => {
  const ticks: string[] = []
  const options = [{ value: 'a', text: '泵A' }, { value: 'b', text: '泵b' }]
  const open = (needed?: string) => pickFrom(() => Promise.resolve(options), {
    done: '完成', needed, top: '', narrows: true, exact: true, selected: [{ value: 'b', text: '泵b' }],
    onTick: chosen => ticks.push(chosen.map(({ text }) => text).join()), typed: 'b', onType: text => ticks.push(text),
  })
  const first = open('请选择设备')
  await tap('泵b')
  await tap('完成')
  await see('请选择设备')
  expect(find('泵A')).toBeUndefined()
  await type('搜索', 'a')
  await seeNot('泵b')
  expect(find('泵A')).toBeUndefined()
  await type('搜索', 'A')
  await tap('泵A')
  await tap('完成')
  expect([(await first)!.map(({ value }) => value), ticks]).toEqual([['a'], ['', 'a', 'A', '泵A']])
  const second = open()
  await tap('泵b')
  await tap('完成')
  expect(await second).toEqual([])
})

test('a range is chosen in the unit that the user takes, and starts where it stood', async () => {
  const range = pickRange(['2020-03-05', '2020-05-06'], { units: { year: '查询年', month: '查询月', day: '查询日' } })
  await tap('查询月')
  await see('2020-03')
  await tap('确定')
  expect(await range).toEqual(['2020-03', '2020-05', 'month'])
})

test('a moment may be a time alone or bring a second choice, days may be several, and periods have names', async () => {
  const today = toDate().format('YYYY-MM-DD')
  const halves = [{ value: '上午', text: '上午' }, { value: '下午', text: '下午' }]
  const record = ref<Model>({ opens: '', from: '', half: '', days: [], first: '', last: '' })
  const fields: Field[] = [
    { key: 'opens', label: '开店', kind: 'date', unit: 'time', start: '09:00' },
    { key: 'from', label: '请假', kind: 'date', besideKey: 'half', beside: halves },
    { key: 'days', label: '日期', kind: 'date', several: true, min: today },
    { key: 'first', endKey: 'last', label: '周期', kind: 'range', periods: ['今天', '近7天'] },
  ]
  show(defineComponent(() => () => h(FieldList, {
    modelValue: record.value, fields, 'onUpdate:modelValue': (value: object) => void (record.value = value as Model),
  })))
  await tap('开店')
  await tap('10时')
  await tap('确定')
  await tap('请假')
  await tap('下午')
  await tap('确定')
  await see(`${today} 下午`)
  await tap('日期')
  await tap('今天')
  await tap('确定')
  await tap('周期')
  await tap('近7天')
  await tap('确定')
  await until(() => record.value.last, 'the period is there')
  expect(record.value).toEqual({
    opens: '10:00', from: today, half: '下午', days: [today],
    first: toDate().subtract(6, 'day').format('YYYY-MM-DD'), last: today,
  })
})

test('a button reads what stands under a wheel that still turns', async () => {
  const moment = pickDate('09:30', { unit: 'time' })
  const wheel = (await see('09时')).closest('.van-picker-column')!
  for (const [kind, clientY] of Object.entries({ touchstart: 200, touchmove: 80, touchend: 80 })) {
    const touch = new Touch({ identifier: 1, target: wheel, clientY })
    wheel.dispatchEvent(new TouchEvent(kind, { touches: [touch], bubbles: true, cancelable: true }))
  }
  const button = find('确定')!
  button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  await nextTick()
  button.click()
  expect(Number((await moment)!.slice(0, 2))).toBeGreaterThan(9)
})

test('a wheel turns on at each of two quick taps', async () => {
  const moment = pickDate('09:30', { unit: 'time' })
  await tapTwice('10时')
  await tap('确定')
  expect(await moment).toBe('11:30')
})

test('a day that is tapped twice begins a range and ends it', async () => {
  const range = pickRange([], { calendar: true })
  await tapTwice('今天')
  await tap('确定')
  const today = toDate().format('YYYY-MM-DD')
  expect((await range)!.slice(0, 2)).toEqual([today, today])
})

test('a calendar opens at today', async () => {
  const day = pickDate('', { calendar: true })
  await until(() => {
    const { top = 0 } = find('今天')?.getBoundingClientRect() ?? {}
    return top > innerHeight / 3 && top < innerHeight
  }, 'today is in sight')
  await tap('今天')
  await tap('确定')
  expect(await day).toBe(toDate().format('YYYY-MM-DD'))
})

test('a range with an open end begins with one day and runs as long as it may', async () => {
  const max = toDate().add(1, 'year').format('YYYY-MM-DD')
  const range = pickRange([], { calendar: true, openEnd: true, max })
  const day = (await see('今天')).closest('[role=gridcell]')!
  let place = 0
  day.addEventListener('click', () => (place = day.getBoundingClientRect().top), { once: true })
  await tap('今天')
  await see('未选结束日期时，不限截止时间')
  expect(day.getBoundingClientRect().top, 'another day must not come below the thumb').toBe(place)
  await tap('确定')
  expect((await range)!.slice(0, 2)).toEqual([toDate().format('YYYY-MM-DD'), max])
})

test('every failure stands below its row, and goes with the next attempt', async () => {
  const fields: Field[] = [
    { key: 'title', label: '标题', required: '请输入标题！' },
    { key: 'mobile', label: '电话', check: value => !/^1\d{10}$/.test(String(value)) && '手机号有误！' },
  ]
  const record = { title: '', mobile: '12' }
  const errors = ref(fieldErrors(fields, record))
  show(defineComponent(() => () => h(FieldList, { modelValue: record, fields, errors: errors.value })))
  await see('请输入标题！')
  await see('手机号有误！')
  errors.value = fieldErrors(fields, { title: 'x', mobile: '' })
  await seeNot('手机号有误！')
  expect(errors.value).toEqual({})
  const [blank, blanks] = [{ title: ' ' }, fields.map(field => ({ ...field, blanks: true }))]
  expect([fieldErrors(fields, blank).title, fieldErrors(blanks, blank).title]).toEqual(['请输入标题！', undefined])
})

test('a grid keeps 0 where asked, writes a column its own way, and a tap names the column', async () => {
  const picked: unknown[] = []
  show(DataGrid, {
    rows: [{ name: '一号', count: 0, rate: 0.5 }], zero: true,
    columns: [
      { key: 'name', title: '设备' }, { key: 'count', title: '次数' },
      { key: 'rate', title: '比率', format: (value: unknown) => `${Number(value) * 100}%`, tone: () => 'rgb(200, 0, 0)' },
    ],
    onPick: (_: object, column?: { key: string }) => picked.push(column?.key),
  })
  await until(() => find('0'), 'zero is shown')
  const rate = await see('50%')
  expect(getComputedStyle(rate).color).toBe('rgb(200, 0, 0)')
  await tap('50%')
  expect(picked).toEqual(['rate'])
})

test('all columns beside the fixed ones fold away, and come back', async () => {
  show(DataGrid, {
    rows: [{ area: '华东', all: 3, paid: null }], missing: '',
    columns: [
      { key: 'area', title: '大区', fixed: true }, { key: 'all', title: '项目\n总数', folds: true },
      { key: 'paid', title: '已回款', folds: true },
    ],
  })
  await see('项目')
  expect([...document.querySelectorAll('[role=cell]')].map(cell => cell.textContent.trim())).toEqual(['华东', '3', ''])
  await tap('收起已回款')
  await tap('收起项目总数')
  await seeNot('项目')
  await tap('展开全部列')
  await see('已回款')
})

test('a list whose size grows at a tap keeps the user’s place by one request', async () => {
  let list!: ReturnType<typeof usePagedList<Row, Row[]>>
  const asked: number[] = []
  show(defineComponent(() => {
    list = usePagedList({
      fetch: async page => {
        asked.push(page)
        return Array.from({ length: 10 * 2 ** (page - 1) }, (_, id) => ({ id, isOpen: true }))
      },
      rows: (rows: Row[]) => rows, more: (_, page) => page < 3, replace: true, byHand: 'tap',
    })
    return () => h('div', { style: 'height: 300px' }, h(PagedList<Row>, { list }, {
      default: ({ row }: { row: Row }) => `第${row.id}行`,
    }))
  }))
  const scroller = (await see('第9行')).closest('.overflow-y-auto')!
  scroller.scrollTop = 9999
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(asked).toEqual([1])
  await tap('上拉加载更多')
  await see('第19行')
  await list.reload({ keep: true })
  expect([asked, list.rows.length]).toEqual([[1, 2, 2], 20])
  await tap('上拉加载更多')
  await see('已经到底了')
})

test('an action that judges by the rows waits for those on their way, and reads why they did not come', async () => {
  await openApp('', { as: 'worker' })
  let answer = (_: Response) => {}
  reply('rows', () => new Promise<Response>(resolve => (answer = resolve)))
  let list!: ReturnType<typeof usePagedList<string, string[]>>
  show(defineComponent(() => {
    list = usePagedList({ fetch: get<string[]>('/api/rows'), rows: rows => rows })
    return () => h('p', list.rows.join())
  }))
  const needed = async (body: object) => {
    const rows = list.need().then(() => [...list.rows], (reason: Error) => reason.message)
    await until(() => list.isLoading, 'it is asked for')
    answer(Response.json(body))
    return rows
  }
  await until(() => list?.isLoading, 'the first are on their way')
  expect(await needed({ code: 500, success: false, message: '系统繁忙' })).toBe('系统繁忙')
  expect(await needed({ code: 200, success: true, data: ['一号'] })).toEqual(['一号'])
})
