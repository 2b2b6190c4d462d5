interface GaugeLook {
  /** Of the ring's line. */
  width: number
  colour: string | object
  /** What is not filled. */
  track: string
}

/** A rate as a ring that fills clockwise. Whether it is drawn may not change later: at 0 it is there, and not seen. */
export const gaugeOption = (rate: number, { width, colour, track }: GaugeLook) => ({
  series: [{
    type: 'gauge', startAngle: 90, endAngle: -270, radius: '100%', center: ['50%', '50%'], silent: true,
    pointer: { show: false }, anchor: { show: false }, axisTick: { show: false }, splitLine: { show: false },
    axisLabel: { show: false }, title: { show: false }, detail: { show: false },
    axisLine: { lineStyle: { width, color: [[1, track]] } },
    progress: { show: true, width, roundCap: true, itemStyle: { color: colour, opacity: rate > 0 ? 1 : 0 } },
    data: [{ value: rate }],
  }],
})
