import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import type { LocalCloud } from '../LocalCloud'

const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.mp4': 'video/mp4',
  '.m4a': 'audio/mp4',
  '.aac': 'audio/aac',
}

/** The app recognises pictures, videos and voice clips by their addresses. */
export const mediaAddress = (cloud: LocalCloud, path: string) =>
  `${cloud.url}/v0/b/local/o/${encodeURIComponent(path)}?alt=media&name=/${path}`

/** Stores a file whose type may be missing, and resolves to its path. */
export async function keepMedia(cloud: LocalCloud, folder: string, file: File): Promise<string> {
  const ending = extname(file.name).toLowerCase()
  const path = `${folder}/${randomUUID()}${ending}`
  const content = Buffer.from(await file.arrayBuffer())
  cloud.files.put(path, content, { contentType: types[ending] ?? file.type })
  return path
}
