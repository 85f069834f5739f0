import { reportError } from './reportError'

/** Work that nobody awaits. Its errors go to the crash reports under the module's name. */
export function inBackground(module: string, work: Promise<unknown>): void {
  work.catch((error: unknown) => reportError(module, error))
}
