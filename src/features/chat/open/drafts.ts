import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'

/**
 * The unsent text of each chat. It is kept after signing out, and other users of this phone don't see
 * it.
 */
export const drafts = {
  getText(chatId: string): string {
    return find('LocalStorage').sharedPreferences.text(keyOf(chatId))
  },

  /** `getText` returns the text at once, while it is still being stored. */
  saveText(chatId: string, text: string): void {
    const preferences = find('LocalStorage').sharedPreferences
    const saving = text ? preferences.set(keyOf(chatId), text) : preferences.remove(keyOf(chatId))
    inBackground('drafts.saveText', saving)
  },

  /** Called when the account is deleted. */
  erase: (): Promise<void> => find('LocalStorage').sharedPreferences.removeAll(keyOf('')),
}

function keyOf(chatId: string): string {
  return `draft ${find('Session').fireStoreUserNo} ${chatId}`
}
