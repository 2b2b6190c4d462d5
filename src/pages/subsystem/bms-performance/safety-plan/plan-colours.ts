/** Of the states of a plan that is under way. */
export const planColours: Record<string, string | undefined> = { 填报中: '#276ef4', 审批中: '#fe8511' }
