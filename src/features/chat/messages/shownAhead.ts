import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'

/**
 * Messages the user knows although they are newer than the last visit: seen ones dated ahead, and own
 * ones sent while the chat was closed. They don't count as unread.
 */
export const shownAhead = {
  /** Replaces the times of a chat's shown messages that are dated ahead. */
  keep(chatId: string, times: readonly number[]): void {
    const preferences = find('LocalStorage').sharedPreferences
    const key = keyOf(chatId)
    if (times.length > 0) inBackground('shownAhead', preferences.set(key, times.join()))
    else if (preferences.text(key)) inBackground('shownAhead', preferences.remove(key))
  },

  /** Adds an own message, until the next visit. */
  add(chatId: string, time: number): void {
    this.keep(chatId, [...new Set([...timesIn(chatId), time])])
  },

  countSince(chatId: string, time: number): number {
    return timesIn(chatId).filter((shown) => shown >= time).length
  },

  /** Called when the account is deleted. */
  erase: (): Promise<void> => find('LocalStorage').sharedPreferences.removeAll(keyOf('')),
}

function timesIn(chatId: string): number[] {
  const times = find('LocalStorage').sharedPreferences.text(keyOf(chatId))
  return times.split(',').filter(Boolean).map(Number)
}

function keyOf(chatId: string): string {
  return `shown ahead ${find('Session').fireStoreUserNo} ${chatId}`
}
