const BREAK = '-BREAK-'

/** All content is sent and stored as Base64 of its UTF-8 bytes, as other apps expect. */
export function encodeContent(text: string): string {
  const bytes = new TextEncoder().encode(text)
  let binary = ''
  for (const byte of bytes) binary += String.fromCharCode(byte)
  return btoa(binary)
}

/** Returns text that isn't encoded as it is. */
export function decodeContent(content: string): string {
  try {
    const binary = atob(content)
    // `atob` skips whitespace, which encoded text never contains.
    if (/\s/.test(content) || content.length % 4 !== 0) return content
    const bytes = Uint8Array.from(binary, (character) => character.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes)
  } catch {
    return content
  }
}

/** The information about its file in the content of a picture, video or voice message. */
export interface MediaContent {
  /** A web address, or the name of this phone's own copy until the file is uploaded. */
  location: string
  /** JSON with the size and length of a video. */
  information?: string
  name?: string
}

export function readMedia(content: string): MediaContent {
  const [location = '', information, name] = decodeContent(content).split(BREAK)
  return { location, information, name }
}

export function writeMedia({ location, information, name }: MediaContent): string {
  const parts = name === undefined ? [location] : [location, information ?? '', name]
  return encodeContent(parts.join(BREAK))
}
