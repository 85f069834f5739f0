import { randomUUID } from 'node:crypto'
import type { LocalCloud } from '../LocalCloud'

/**
 * Puts an uploaded file into the file storage. Resolves to its address, which works for every phone.
 */
export async function keepFile(cloud: LocalCloud, file: File): Promise<string> {
  const path = `uploads/${randomUUID()}`
  const content = Buffer.from(await file.arrayBuffer())
  cloud.files.put(path, content, { contentType: file.type })
  return cloud.files.downloadAddress(path, new URL(cloud.url).host) ?? ''
}
