import type { IncomingMessage } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { Fields } from './Fields'
import { refuse } from './Refusal'

export type Upload = [name: string, file: File]

/** Reads a JSON body or a form, with the files in it. */
export async function readBody(request: IncomingMessage) {
  const uploads: Upload[] = []
  const type = request.headers['content-type'] ?? ''
  const content = await buffer(request)

  if (!type.startsWith('multipart/form-data'))
    return { body: new Fields(asObject(content), false), uploads }

  const form = await new Response(new Uint8Array(content), { headers: { 'content-type': type } })
    .formData()
    .catch(() => {
      throw refuse('The form cannot be read', 400)
    })
  const entries = [...form].filter(([name, value]) => {
    if (typeof value !== 'string') uploads.push([name, value])
    return typeof value === 'string'
  })
  return { body: new Fields(gather(entries), true), uploads }
}

export const readQuery = (url: URL) => new Fields(gather(url.searchParams), true)

/** If a name comes several times, its value is a list. */
function gather(entries: Iterable<[string, unknown]>): Record<string, unknown> {
  const values: Record<string, unknown> = {}
  for (const [name, value] of entries) {
    values[name] = name in values ? [values[name], value].flat() : value
  }
  return values
}

function asObject(content: Buffer): Record<string, unknown> {
  if (!content.length) return {}
  try {
    const value: unknown = JSON.parse(content.toString())
    if (value && typeof value === 'object' && !Array.isArray(value)) return { ...value }
  } catch {}
  throw refuse('The body is not a JSON object', 400)
}
