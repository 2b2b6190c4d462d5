/** Address of a file that the app carries, as in `asset('common/img/empty.svg')`. */
export const asset = (path: string) => `${import.meta.env.BASE_URL}static/${path}`
