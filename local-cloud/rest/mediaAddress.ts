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

/** The app tells pictures, videos and voices apart by the look of their addresses. */
export const mediaAddress = (cloud: LocalCloud, path: string) =>
  `${cloud.url}/v0/b/local/o/${encodeURIComponent(path)}?alt=media&name=/${path}`

/** Keeps a file that came without its type, and gives its path. */
export async function keepMedia(cloud: LocalCloud, folder: string, file: File): Promise<string> {
  const ending = extname(file.name).toLowerCase()
  const path = `${folder}/${randomUUID()}${ending}`
  const content = Buffer.from(await file.arrayBuffer())
  cloud.files.put(path, content, { contentType: types[ending] ?? file.type })
  return path
}
