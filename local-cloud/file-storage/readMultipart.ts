import type { FileDetails } from './FileStorage'

const emptyLine = '\r\n\r\n'

/** Reads the two parts of an upload: the file's details as JSON, then its bytes. */
export function readMultipart(body: Buffer, contentType: string) {
  const boundary = /boundary="?([^";]+)/.exec(contentType)?.[1]
  const detailsStart = body.indexOf(emptyLine) + emptyLine.length
  const detailsEnd = body.indexOf(`\r\n--${boundary}`, detailsStart)
  const contentStart = body.indexOf(emptyLine, detailsEnd) + emptyLine.length
  const contentEnd = body.lastIndexOf(`\r\n--${boundary}--`)
  if (!boundary || detailsEnd < 0 || contentEnd < contentStart) {
    throw new Error('The parts of the upload cannot be told apart')
  }
  return {
    details: JSON.parse(body.toString('utf8', detailsStart, detailsEnd)) as FileDetails,
    content: body.subarray(contentStart, contentEnd),
  }
}
