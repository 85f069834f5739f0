import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'

/**
 * Messages that were seen on this phone although they are dated ahead. No visit is late enough to
 * cover them, so they are taken off the count of what is new.
 */
export const shownAhead = {
  /** The times of a chat's messages that were shown and lie ahead now. */
  keep(chatId: string, times: readonly number[]): void {
    const preferences = find('LocalStorage').sharedPreferences
    const key = keyOf(chatId)
    if (times.length > 0) inBackground('shownAhead', preferences.set(key, times.join()))
    else if (preferences.text(key)) inBackground('shownAhead', preferences.remove(key))
  },

  countSince(chatId: string, time: number): number {
    const times = find('LocalStorage').sharedPreferences.text(keyOf(chatId)).split(',')
    return times.filter((shown) => Number(shown) >= time).length
  },
}

function keyOf(chatId: string): string {
  return `shown ahead ${find('Session').fireStoreUserNo} ${chatId}`
}
