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

/** A box that signing out empties. Without a kind it holds plain values. */
export function accountBox<T>(name: string, kind = asIs as Kind<T>): BoxDeclaration<T> {
  return { name, kind, store: 'account' }
}

/** A box that stays on the phone, whoever is signed in. */
export function phoneBox<T>(name: string, kind = asIs as Kind<T>): BoxDeclaration<T> {
  return { name, kind, store: 'phone' }
}

/** The last good reply of a few calls, as JSON text. */
export const apiResultCache = accountBox('apiResultCache', asText)

/** Opens, reads and deletes the local boxes. */
export class HiveHelper {
  private readonly open = new Map<string, { store: string; box: Box<unknown> }>()

  constructor() {
    accountScope.whenClosing(() => this.deleteAccountBoxes())
  }

  /** Opening a box that is open already gives the same one. */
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
   * Shows the stored copy of a reply first and the server's own after it, which is then stored.
   * `onResult` may so be called twice; `onError` tells of a copy that can't be read or stored, and
   * of a failed call that leaves the caller with nothing.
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
