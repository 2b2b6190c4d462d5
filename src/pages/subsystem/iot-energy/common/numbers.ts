/** Cut down to two decimals; what binary fractions add is no reason to lose a hundredth. */
export const roundEnergyValue = (value: number) =>
  (Number.isInteger(value) ? value : Math.floor(Number((value * 100).toFixed(6))) / 100)

/** Short enough for a strip of figures: from 10,000 on in 万. */
export const formatEnergyValue = (value: number): number | string =>
  (value < 10_000 ? roundEnergyValue(value) : `${Math.round(roundEnergyValue(value / 10_000))}万`)
