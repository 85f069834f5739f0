/** Files that another app has shared together. */
export interface SharedFiles {
  files: File[]
  /** The names of the files that can't be read. */
  unreadable: string[]
}

export type FollowSharedFiles = (tell: (shared: SharedFiles) => void) => () => void

/** The other app's description of a file. */
export interface Announced {
  name: string
  mimeType: string
  address: string
}

/** Reads all files. One that can't be read doesn't affect the others. */
export async function readAll(announced: readonly Announced[]): Promise<SharedFiles> {
  const shared: SharedFiles = { files: [], unreadable: [] }
  for (const { name, mimeType: type, address } of announced) {
    try {
      const answer = await fetch(address)
      if (!answer.ok) throw new Error(`${answer.status}`)
      shared.files.push(new File([await answer.blob()], name, { type }))
    } catch {
      shared.unreadable.push(name)
    }
  }
  return shared
}
