import { accountScope } from '@/core/accountScope'
import { formatPattern } from '@/core/dates/datePattern'

declare module '@/core/registry' {
  interface Registered {
    LogToFile: LogToFile
  }
}

const FILE = 'logs-output.txt'
/** ms. Lines come in bursts; each burst is one write. */
const PAUSE = 500
const LARGEST = 5_000_000

/** The log in a file. It is written only while the help desk needs it, and deleted with the account. */
export class LogToFile {
  enableLogToFile = false

  private waiting: string[] = []
  private writing: Promise<void> = Promise.resolve()

  constructor() {
    accountScope.whenClosing(() => {
      this.enableLogToFile = false
      return this.delete()
    })
  }

  writeToFile(line: string): void {
    if (!this.enableLogToFile) return
    if (this.waiting.length === 0) setTimeout(() => void this.flush(), PAUSE)
    this.waiting.push(`${this.logCurrentTimestamp()}: ${line}\n`)
  }

  logCurrentTimestamp(): string {
    return formatPattern(new Date(), 'y-MM-dd HH:mm:ss')
  }

  /** Resolves to the current file, or undefined if there is none. */
  async read(): Promise<File | undefined> {
    await this.flush()
    try {
      const folder = await navigator.storage.getDirectory()
      return await (await folder.getFileHandle(FILE)).getFile()
    } catch {
      return undefined
    }
  }

  async delete(): Promise<void> {
    this.waiting = []
    await this.writing
    const folder = await navigator.storage.getDirectory()
    await folder.removeEntry(FILE).catch(() => {})
  }

  private flush(): Promise<void> {
    const text = this.waiting.join('')
    this.waiting = []
    if (text) this.writing = this.writing.then(() => this.append(text))
    return this.writing
  }

  /** Deletes the older half of a full file. */
  private async append(text: string): Promise<void> {
    try {
      const folder = await navigator.storage.getDirectory()
      const handle = await folder.getFileHandle(FILE, { create: true })
      const file = await handle.getFile()
      const isFull = file.size + text.length > LARGEST
      const kept = isFull ? await file.slice(-LARGEST / 2).text() : ''
      const writable = await handle.createWritable({ keepExistingData: !isFull })
      await writable.write({ type: 'write', position: isFull ? 0 : file.size, data: kept + text })
      await writable.close()
    } catch (error) {
      // oxlint-disable-next-line no-console
      console.error('Error writing logs to file: ', error)
    }
  }
}
