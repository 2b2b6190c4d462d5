/** The plazas' local time, "YYYY-MM-DD HH:mm:ss", so many hours ago. */
export const hoursAgo = (hours = 0) =>
  new Date(Date.now() - hours * 3_600_000 + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')
