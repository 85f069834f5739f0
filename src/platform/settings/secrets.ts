import { openDB } from 'idb'

const MARK = 'sealed:'
const ALGORITHM = 'AES-GCM'
const SALT_BYTES = 12

let opening: Promise<CryptoKey> | undefined

/** The phone's own key. It can be used but not read, so a copied file of settings opens nothing. */
function phoneKey(): Promise<CryptoKey> {
  opening ??= openKey()
  return opening
}

async function openKey(): Promise<CryptoKey> {
  const database = await openDB('keys', 1, {
    upgrade: (created) => void created.createObjectStore('keys'),
  })
  const kept = (await database.get('keys', 'settings')) as CryptoKey | undefined
  if (kept) return kept
  const made = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await database.put('keys', made, 'settings')
  return made
}

export async function seal(text: string): Promise<string> {
  const iv = crypto.getRandomValues(new Uint8Array(SALT_BYTES))
  const algorithm = { name: ALGORITHM, iv }
  const sealed = await crypto.subtle.encrypt(
    algorithm,
    await phoneKey(),
    new TextEncoder().encode(text),
  )
  return MARK + btoa(String.fromCharCode(...iv, ...new Uint8Array(sealed)))
}

/** What was never sealed comes back as it is; what another phone sealed is an error. */
export async function unseal(text: string): Promise<string> {
  if (!text.startsWith(MARK)) return text
  const bytes = Uint8Array.from(atob(text.slice(MARK.length)), (letter) => letter.charCodeAt(0))
  const algorithm = { name: ALGORITHM, iv: bytes.slice(0, SALT_BYTES) }
  const opened = await crypto.subtle.decrypt(algorithm, await phoneKey(), bytes.slice(SALT_BYTES))
  return new TextDecoder().decode(opened)
}
