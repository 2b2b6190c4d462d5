import type { Weather } from '@/api/service/mechatronics'

const timeIn = (text?: string | null) => text?.split(' ')[1]
/** Where the weather names them. */
export const sunTimes = ({ value }: Weather) => ({ rise: timeIn(value?.sunRise), set: timeIn(value?.sunSet) })
