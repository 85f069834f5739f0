/** What another app has handed over at once. */
export interface SharedFiles {
  files: File[]
  /** The names of those that can't be read. */
  unreadable: string[]
}

export type FollowSharedFiles = (tell: (shared: SharedFiles) => void) => () => void

/** What another app says of a file. */
export interface Announced {
  name: string
  mimeType: string
  /** Absent when the file is lost. */
  address?: string
}

/** Reads all of them; one that can't be read holds up no other. */
export async function readAll(announced: readonly Announced[]): Promise<SharedFiles> {
  const shared: SharedFiles = { files: [], unreadable: [] }
  for (const { name, mimeType: type, address } of announced) {
    try {
      if (!address) throw new Error('It is lost.')
      const answer = await fetch(address)
      if (!answer.ok) throw new Error(`${answer.status}`)
      shared.files.push(new File([await answer.blob()], name, { type }))
    } catch {
      shared.unreadable.push(name)
    }
  }
  return shared
}
