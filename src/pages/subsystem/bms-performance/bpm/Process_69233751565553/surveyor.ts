import { defineForm } from '@/utils/fields'

export const noSurveyor = { isNeeded: false, surveyUser: '', surveyUserName: '' }

export const surveyorFields = defineForm<typeof noSurveyor>([
  { key: 'isNeeded', label: '是否需要调查', kind: 'slot' },
  {
    key: 'surveyUser', textKey: 'surveyUserName', label: '指派调查人', kind: 'people', required: '请选择调查人',
    when: ({ isNeeded }) => Boolean(isNeeded),
  },
])
