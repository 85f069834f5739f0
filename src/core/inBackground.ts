import { reportError } from './reportError'

/** Work that nobody waits for: where it fails, the crash reports say so under the module's name. */
export function inBackground(module: string, work: Promise<unknown>): void {
  work.catch((error: unknown) => reportError(module, error))
}
