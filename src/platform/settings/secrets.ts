import type { DBSchema } from 'idb'
import { fromBase64, toBase64 } from '@/core/base64'
import { Connection } from '../boxes/Connection'

const MARK = 'sealed:'
const ALGORITHM = 'AES-GCM'
const SALT_BYTES = 12

interface Schema extends DBSchema {
  keys: { key: string; value: CryptoKey }
}

const database = new Connection<Schema>('keys', (created) => void created.createObjectStore('keys'))

let opening: Promise<CryptoKey> | undefined

/**
 * The phone's encryption key. It can be used but not exported, so copied settings can't be decrypted
 * elsewhere.
 */
function phoneKey(): Promise<CryptoKey> {
  opening ??= openKey().catch((error: unknown) => {
    opening = undefined
    throw error
  })
  return opening
}

async function openKey(): Promise<CryptoKey> {
  const kept = await database.ask((keys) => keys.get('keys', 'settings'))
  if (kept) return kept
  const made = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  // Another window may have created a key meanwhile, and used it.
  return database.ask(async (keys) => {
    const { store } = keys.transaction('keys', 'readwrite')
    const other = await store.get('settings')
    if (!other) await store.put(made, 'settings')
    return other ?? made
  })
}

export async function sealBytes(text: string): Promise<ArrayBuffer> {
  const key = await phoneKey()
  const iv = crypto.getRandomValues(new Uint8Array(SALT_BYTES))
  const sealed = await crypto.subtle.encrypt(
    { name: ALGORITHM, iv },
    key,
    new TextEncoder().encode(text),
  )
  const whole = new Uint8Array(SALT_BYTES + sealed.byteLength)
  whole.set(iv)
  whole.set(new Uint8Array(sealed), SALT_BYTES)
  return whole.buffer
}

/** Rejects for data that was encrypted on another phone. */
export async function unsealBytes(sealed: ArrayBuffer): Promise<string> {
  const iv = sealed.slice(0, SALT_BYTES)
  const algorithm = { name: ALGORITHM, iv }
  const opened = await crypto.subtle.decrypt(algorithm, await phoneKey(), sealed.slice(SALT_BYTES))
  return new TextDecoder().decode(opened)
}

export async function seal(text: string): Promise<string> {
  return MARK + toBase64(new Uint8Array(await sealBytes(text)))
}

/** Decrypts a text. One that was never encrypted is returned unchanged. */
export async function unseal(text: string): Promise<string> {
  return text.startsWith(MARK) ? unsealBytes(fromBase64(text.slice(MARK.length)).buffer) : text
}
