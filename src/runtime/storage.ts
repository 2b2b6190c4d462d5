/** Local key-value storage. Values keep their JSON types; a missing key reads as the empty text. */
export const storage = {
  get<T = unknown>(key: string): T | '' {
    const text = localStorage.getItem(key)
    if (text === null) return ''
    try {
      return JSON.parse(text) as T
    } catch {
      return text as T // written by something else than this app
    }
  },
  set(key: string, value: unknown) {
    localStorage.setItem(key, JSON.stringify(value ?? ''))
  },
  remove(key: string) {
    localStorage.removeItem(key)
  },
}

/** Whose data lie on the phone, also while he has to sign in again. */
export const ownerKey = '$owner'
