import { expect, test } from 'vitest'
import { formJsonOf, nodeExecutorsOf, shownHistory, stepKeyOf, stepRulesOf } from './workflow'

const options = [{ value: 'REFUSE', text: '驳回' }]
const nothing = { finishOptions: [], showOpinion: false, checkDisableForward: false, isCanRefuse: false }

test.for([
  ['no configuration', {}, { ...nothing, isCanRefuse: true }],
  [
    'one approver with options',
    { isCanRefuse: true, taskConfig: { multipleType: 'normal', showOpinion: true, options } },
    { ...nothing, finishOptions: options, showOpinion: true, isCanRefuse: true },
  ],
  ['one approver, empty options', { taskConfig: { multipleType: 'normal', showOpinion: true, options: [] } }, nothing],
  ['one approver, options switched off', { taskConfig: { multipleType: 'normal', options } }, nothing],
  [
    'several signers',
    { taskConfig: { multipleType: 'sign', signConfig: { options }, switchOptions: 'a,disableForward' } },
    { ...nothing, finishOptions: options, showOpinion: true, checkDisableForward: true },
  ],
  ['several signers without options', { taskConfig: { multipleType: 'sign', options } }, nothing],
] as const)('the rules of a step with %s', ([, info, expected]) => {
  expect(stepRulesOf(structuredClone(info) as Parameters<typeof stepRulesOf>[0])).toEqual(expected)
})

test('makes what a completion carries', () => {
  expect(formJsonOf({ formData: { data: [
    { boAlias: 'a', data: 1 }, { boAlias: 'b', data: 2 }, { boAlias: 'a', data: 3 },
  ] } })).toBe('{"a":3,"b":2}')
  expect(formJsonOf({})).toBe('{}')
  const one = [{ name: 'A' }]
  expect(nodeExecutorsOf({ nodeExecutors: [
    { nodeType: 'UserTask', nodeId: 'n1', executors: [], outcomeNodeUsers: [{ nodeId: 'n2', executors: one }] },
    { nodeType: 'Gateway', nodeId: 'n3', executors: one },
  ] })).toEqual({ n2: one })
})

test('reads the history newest first and names who must act', () => {
  const entry = { nodeId: 'n', nodeName: '', jumpTypeName: '', handlerUserName: 'x', hisId: '1', checkStatus: 'AGREE' }
  const open = {
    ...entry, hisId: '2', nodeId: 'm', checkStatus: 'UNHAND', taskExecutors: [{ name: '甲' }, { name: '乙' }],
  }
  expect(shownHistory([entry, open]).map(({ hisId, handlerUserName }) => [hisId, handlerUserName]))
    .toEqual([['2', '甲,乙'], ['1', 'x']])
  expect(shownHistory('oops')).toEqual([])
  expect([
    stepKeyOf({ bpmCheckHistories: [entry, open] }),
    stepKeyOf({ bpmTask: { key: 'k', taskId: '', name: '' }, bpmCheckHistories: [entry] }),
  ]).toEqual(['m', 'k'])
})
