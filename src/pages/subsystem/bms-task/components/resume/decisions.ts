/** What can be decided on a candidate, by the codes that go over the wire. */
export const decisionNames: Record<string, string | undefined> = {
  1: '通过', 2: '回退', 7: '储备', 11: '重点储备', 8: '淘汰',
}
