import { t } from '@/core/texts/translations'
import { wait } from '@/core/wait'
import type { Answer } from '@/platform/http/BaseService'
import { ResponseEntity } from '@/platform/http/ResponseEntity'
import { lostResponses } from './lostResponses'

/**
 * Asks whether a lost write arrived: the record, failure 400 if it didn't, or any other failure if
 * that can't be told. Compare with the values that were sent, not with the page.
 */
type Look<T> = () => Answer<T>

/** ms after which a look at the server counts as failed. */
const PATIENCE = 10_000

/**
 * Sends the writes of one page. A connection often breaks after the request has arrived, so a write
 * without a response first looks at what the server has. The result still goes through `checkEntity`.
 */
export class SureWrite<Made = unknown> {
  /** One look for each write without a response, since its request may still arrive. */
  private readonly lost: Look<Made>[] = []

  /**
   * For requests that may be repeated. After a lost one, a refusal may only mean that the server has
   * done it already. Where a repetition changes nothing more, `write` can be its own `look`.
   */
  async send<T>(write: () => Answer<T>, look: Look<T & Made>): Answer<T> {
    const endWrite = lostResponses.beginWrite()
    const entity = await this.ask(write, look)
    endWrite(entity.isAnswer)
    return entity
  }

  private async ask<T>(write: () => Answer<T>, look: Look<T & Made>): Answer<T> {
    const entity = await write()
    if (!entity.isAnswer) this.lost.push(look)
    const isFinal = entity.success || entity.isOver || this.lost.length === 0
    const known = isFinal ? entity : await inTime(look())
    if (!known.success && !known.isOver) return entity
    this.lost.length = 0
    return known
  }

  /**
   * For creating. If a lost request did create it, `write` gets it as `made` and updates it, as the
   * form may have changed since.
   */
  async make<T>(write: (made?: Made) => Answer<T>, look: Look<T & Made>): Answer<T> {
    let made: Made | undefined
    for (const lookAgain of this.lost) {
      const found = await inTime(lookAgain())
      if (found.success) made = found.data
      else if (!found.isAnswer) return ResponseEntity.failure(found.message)
    }
    return this.send(() => write(made), look)
  }
}

/** Looks in the server's list for the entry that `isIt` accepts. */
export async function lookFor<T>(reading: Answer<T>, isIt: (one: T) => boolean): Answer<T> {
  const entity = await reading
  if (!entity.success) return entity
  const one = entity.dataList.find(isIt)
  return one === undefined ? ResponseEntity.failure('', 400) : ResponseEntity.found(one)
}

/** Succeeds if `isIt` accepts no entry of the server's list any more. */
export async function lookWhetherGone<T>(reading: Answer<T>, isIt: (one: T) => boolean): Answer {
  const entity = await reading
  if (!entity.success) return entity
  return entity.dataList.some(isIt) ? ResponseEntity.failure('', 400) : ResponseEntity.found()
}

/** Succeeds if `isDone` accepts the server's data. */
export async function lookWhether<T>(
  reading: Answer<T>,
  isDone: (data: T | undefined) => boolean,
): Answer<T> {
  const entity = await reading
  return !entity.success || isDone(entity.data) ? entity : ResponseEntity.failure('', 400)
}

/** Whether something has all of these values, whatever else it has. */
export const has =
  (values: object) =>
  (one: object): boolean =>
    Object.entries(values).every(([key, value]) => one[key as keyof typeof one] === value)

function inTime<T>(looking: Answer<T>): Answer<T> {
  const tooLate = wait(PATIENCE).then(() => ResponseEntity.failure<T>(t('connection_error')))
  return Promise.race([looking, tooLate])
}
