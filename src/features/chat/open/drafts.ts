import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'

/** The unsent text of each chat. It outlives signing out, and nobody else on this phone sees it. */
export const drafts = {
  getText(chatId: string): string {
    return find('LocalStorage').sharedPreferences.text(keyOf(chatId))
  },

  /** Can be read at once; an empty text leaves nothing behind. */
  saveText(chatId: string, text: string): void {
    const preferences = find('LocalStorage').sharedPreferences
    const saving = text ? preferences.set(keyOf(chatId), text) : preferences.remove(keyOf(chatId))
    inBackground('drafts.saveText', saving)
  },

  /** For an account that is deleted. */
  erase: (): Promise<void> => find('LocalStorage').sharedPreferences.removeAll(keyOf('')),
}

function keyOf(chatId: string): string {
  return `draft ${find('Session').fireStoreUserNo} ${chatId}`
}
