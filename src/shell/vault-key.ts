import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage'
import { keyStore } from '@/runtime/vault'

const name = 'vault'

/** The phone's own safe keeps the key that locks stored secrets; it goes into no backup. */
export const useKeyStore = () => void (keyStore.fetch = async () => {
  const kept = await SecureStorage.get(name)
  if (typeof kept === 'string') return Uint8Array.from(atob(kept), char => char.charCodeAt(0))
  const key = crypto.getRandomValues(new Uint8Array(32))
  await SecureStorage.set(
    name, btoa(String.fromCharCode(...key)), false, false, KeychainAccess.afterFirstUnlockThisDeviceOnly,
  )
  return key
})
