export const red = '#F25555'
/** How an alarm may be confirmed, and the colours of that. */
export const verdicts = [
  { fireType: '0', text: '误报火警', colour: '#FFAC00' }, { fireType: '1', text: '测试火警', colour: '#3175FC' },
  { fireType: '2', text: '确认火警', colour: red },
]
export const verdictText = (fireType: unknown, other: string) =>
  verdicts.find(verdict => verdict.fireType === String(fireType))?.text ?? other
export const colourOf = (fireType: string) => verdicts.find(verdict => verdict.fireType === fireType)?.colour ?? red
