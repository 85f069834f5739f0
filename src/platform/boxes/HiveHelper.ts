import { accountScope } from '@/core/accountScope'
import { asIs, asText, type Kind } from '@/core/records/kinds'
import { ResponseEntity } from '../http/ResponseEntity'
import { Box, type BoxDeclaration } from './Box'
import { boxDatabase, rangeOf } from './boxDatabase'

declare module '@/core/registry' {
  interface Registered {
    HiveHelper: HiveHelper
  }
}

/** A box that is deleted at sign-out. Without a kind it holds plain values. */
export function accountBox<T>(name: string, kind = asIs as Kind<T>): BoxDeclaration<T> {
  return { name, kind, store: 'account' }
}

/** A box that stays on the phone, whoever is signed in. */
export function phoneBox<T>(name: string, kind = asIs as Kind<T>): BoxDeclaration<T> {
  return { name, kind, store: 'phone' }
}

/** The last successful response of a few requests, as JSON text. */
export const apiResultCache = accountBox('apiResultCache', asText)

/** Opens, reads and deletes the local boxes. */
export class HiveHelper {
  private readonly open = new Map<string, { store: string; box: Box<unknown> }>()

  constructor() {
    accountScope.whenClosing(() => this.deleteAccountBoxes())
  }

  /** Returns the same instance while the box is open. */
  async getBox<T>(declaration: BoxDeclaration<T>): Promise<Box<T>> {
    const { name, store } = declaration
    const box = (this.open.get(name)?.box as Box<T> | undefined) ?? new Box(declaration)
    this.open.set(name, { store, box: box as Box<unknown> })
    await box.read()
    return box
  }

  getListItems<T>(box: Box<T>): T[] {
    return box.values
  }

  updateBoxItemList<T>(box: Box<T>, items: T[]): Promise<void> {
    return box.replaceAll(items)
  }

  async deleteBox({ name, store }: Pick<BoxDeclaration<unknown>, 'name' | 'store'>): Promise<void> {
    this.close(name)
    await boxDatabase.ask((database) => database.delete(store, rangeOf(name)))
  }

  /**
   * Passes the stored copy of a response to `onResult` first, then the server's, which is stored.
   * `onError` gets errors of reading or storing the copy, and a failed request if there was no copy.
   */
  async cacheApiCall<T>(
    apiCall: Promise<ResponseEntity<T>>,
    cacheKey: string,
    decoder: (json: unknown) => T,
    onError: (text: string) => void,
    onResult: (entity: ResponseEntity<T>, fromCache: boolean) => void,
  ): Promise<void> {
    if (!cacheKey.trim()) onError('cacheKey cannot be empty')
    const box = await this.getBox(apiResultCache)
    const stored = box.get(cacheKey)
    let isServed = false
    if (stored !== undefined) {
      try {
        const entity = ResponseEntity.fromJson(JSON.parse(stored), decoder)
        isServed = true
        onResult(entity, true)
      } catch (error) {
        await box.delete(cacheKey)
        onError(String(error))
      }
    }
    const fresh = await apiCall
    if (!fresh.success) {
      if (!isServed) onError(fresh.message)
      return
    }
    onResult(fresh, false)
    try {
      if (fresh.rawJson) await box.store(cacheKey, JSON.stringify(fresh.rawJson))
    } catch (error) {
      onError(String(error))
    }
  }

  private async deleteAccountBoxes(): Promise<void> {
    for (const [name, { store }] of this.open) if (store === 'account') this.close(name)
    await boxDatabase.ask((database) => database.clear('account'))
  }

  private close(name: string): void {
    this.open.get(name)?.box.close()
    this.open.delete(name)
  }
}
