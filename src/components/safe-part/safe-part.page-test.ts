import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { find, openApp, see, seeNot, show, tap } from '../../../tests/app'
import DataGrid from '@/components/data-grid/data-grid.vue'
import PagedList from '@/components/paged-list/paged-list.vue'
import RecordRows from '@/components/record-rows/record-rows.vue'
import SectionCard from '@/components/section-card/section-card.vue'
import { usePagedList } from '@/hooks/usePagedList'

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await openApp('', { as: 'worker' })
})

interface Row {
  id: number
  name?: string
}
/** Fails for a row without a name, as a component of a page may. */
const RowName = defineComponent({ props: ['row'], setup: ({ row }: { row: Row }) => {
  const text = `${row.name!.slice(0, 1)}${row.id}`
  return () => h('p', text)
} })
const rows: Row[] = Array.from({ length: 25 }, (_, id) => ({ id, name: '门' }))

test.each([
  ['a row', (row: Row) => `${row.name!.slice(0, 1)}${row.id}`],
  ['a component in a row', (row: Row) => h(RowName, { row })],
])('%s that can\'t be drawn leaves the others, and is tried again with its list', async (_, draw) => {
  let answer: Row[] = rows.map(row => (row.id === 3 ? { id: 3 } : row))
  let list!: ReturnType<typeof usePagedList<Row, Row[]>>
  show(defineComponent(() => {
    list = usePagedList({ fetch: () => Promise.resolve(answer), rows: (all: Row[]) => all, more: () => false })
    return () => h('div', { style: 'height: 300px' }, h(PagedList<Row>, { list }, {
      default: ({ row }: { row: Row }) => draw(row),
    }))
  }))
  await see('未能显示，点击重试')
  expect([2, 4, 24].filter(id => !find(`门${id}`))).toEqual([])
  answer = rows
  await list.reload()
  await see('门3')
  await seeNot('未能显示，点击重试')
})

test('a table, a record and a section say where they can\'t show something', async () => {
  const name = ref<string>()
  const first = (value: unknown) => (value as string).slice(0, 1)
  show(defineComponent(() => () => [
    h(DataGrid<Row>, {
      rows: [{ id: 1 }, { id: 2, name: '水泵' }], columns: [{ key: 'name', title: '名称', format: first }],
    }),
    h(RecordRows, { record: { code: 7, place: 'B1' }, rows: [
      { label: '编号', value: 'code', format: first }, { label: '位置', value: 'place' },
    ] }),
    h(SectionCard, { title: '概况' }, { default: () => h('p', `${name.value!.slice(0, 2)}正常`) }),
    h(SectionCard, { title: '公告' }, { default: () => '今日停水' }),
  ]))
  await see('未能显示，点击重试')
  expect(['水', 'B1', '未能显示', '概况', '今日停水'].filter(text => !find(text))).toEqual([])
  name.value = '电梯'
  await tap('未能显示，点击重试')
  await see('电梯正常')
})
