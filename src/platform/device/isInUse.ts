/** Whether a camera or microphone couldn't be opened because another app uses it. */
export function isInUse(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotReadableError'
}
