/** So many days to come may have hours of their own. */
const most = 7

/** What the user reads before he explains a change of so many days, beside those that are set already. */
export function quotaOf(count: number, set: string[]) {
  const left = most - count - set.length
  const days = set.map(day => `【${day}】`).join('')
  if (left < 0) return { isExceeded: true, notice: `${days}已设置为“自定义开闭店时间”，无法继续添加！(含本次修改天数大于7)` }
  return {
    isExceeded: false,
    notice: days
      && `温馨提示：${days}已设置为“自定义开闭店时间”，剩余配置权限(含本次修改)【${left}】日（自定义日期到达后，将释放权限天数），继续请点击确认！`,
  }
}
