import type { Phone } from './Phone'

/**
 * Everything that the app has stored on the phone, except its messages. Encrypted settings are left
 * out, because their random letters now and then spell a short name.
 */
export const readStorage = ({ page }: Phone) =>
  page.evaluate(async () => {
    const settings = Object.entries(localStorage)
    const found: unknown[] = [settings.filter(([, value]) => !String(value).startsWith('sealed:'))]
    const promised = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error!)
      })
    for (const { name } of await indexedDB.databases()) {
      const database = await promised(indexedDB.open(name!))
      for (const store of database.objectStoreNames)
        found.push(
          name,
          store,
          await promised(database.transaction(store).objectStore(store).getAll()),
        )
      database.close()
    }
    return JSON.stringify(found)
  })

/** The content of the files in which the phone stores messages, as text. */
export const readMessageFiles = ({ page }: Phone): Promise<string> =>
  page.evaluate(async () => {
    const read = async (folder: FileSystemDirectoryHandle): Promise<string> => {
      let found = ''
      for await (const entry of folder.values())
        found +=
          entry.kind === 'directory'
            ? await read(entry)
            : new TextDecoder('latin1').decode(await (await entry.getFile()).arrayBuffer())
      return found
    }
    return read(await navigator.storage.getDirectory())
  })
