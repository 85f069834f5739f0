import type { ScannedObject } from './QrScannerArguments'

/** The object that a code's text stands for; whoever asks checks what is in it. */
export function objectIn(text: string): ScannedObject {
  const value: unknown = JSON.parse(text)
  if (typeof value !== 'object' || value === null || Array.isArray(value))
    throw new Error('The code holds no object.')
  return value as ScannedObject
}

/** Devices may write their code in base64; any other text stays as it is. */
export function decryptWithCRC(text: string): string {
  try {
    const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return text
  }
}
