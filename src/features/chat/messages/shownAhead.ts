import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'

/**
 * Messages that the user knows although no visit to their chat is late enough to cover them: those
 * that are dated ahead, and the user's own that went out while the chat wasn't open. They are taken off
 * the count of what is new.
 */
export const shownAhead = {
  /** The times of a chat's messages that were shown and lie ahead now. */
  keep(chatId: string, times: readonly number[]): void {
    const preferences = find('LocalStorage').sharedPreferences
    const key = keyOf(chatId)
    if (times.length > 0) inBackground('shownAhead', preferences.set(key, times.join()))
    else if (preferences.text(key)) inBackground('shownAhead', preferences.remove(key))
  },

  /** Until the next visit. */
  add(chatId: string, time: number): void {
    this.keep(chatId, [...timesIn(chatId), time])
  },

  countSince(chatId: string, time: number): number {
    return timesIn(chatId).filter((shown) => shown >= time).length
  },
}

function timesIn(chatId: string): number[] {
  const times = find('LocalStorage').sharedPreferences.text(keyOf(chatId))
  return times.split(',').filter(Boolean).map(Number)
}

function keyOf(chatId: string): string {
  return `shown ahead ${find('Session').fireStoreUserNo} ${chatId}`
}
