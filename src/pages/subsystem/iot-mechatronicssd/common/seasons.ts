interface Season {
  name: string
  colour: string
  /** First and last day of each part, month and day. */
  ranges: [from: string, to: string][]
}
export const seasons: Season[] = [
  { name: '供冷季', colour: '#3076fc', ranges: [['04.21', '10.15']] },
  { name: '过渡季', colour: '#ffaf23', ranges: [['03.16', '04.20'], ['10.16', '11.15']] },
  { name: '供热季', colour: '#f25555', ranges: [['11.16', '12.31'], ['01.01', '03.15']] },
]
/** Of a day of any year, "MM.DD". */
export const seasonOf = (day: string) =>
  seasons.find(({ ranges }) => ranges.some(([from, to]) => day >= from && day <= to)) ?? seasons[1]!
