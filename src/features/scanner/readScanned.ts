import type { ScannedObject } from './QrScannerArguments'

/** Parses a code that contains a JSON object. Callers have to check its fields. */
export function objectIn(text: string): ScannedObject {
  const value: unknown = JSON.parse(text)
  if (typeof value !== 'object' || value === null || Array.isArray(value))
    throw new Error('The code contains no JSON object.')
  return value as ScannedObject
}

/** Decodes base64, which some devices use for their code. Any other text stays as it is. */
export function decryptWithCRC(text: string): string {
  try {
    const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return text
  }
}
