import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { Picture } from '@/ui/pictures/Picture'
import type { Emoji } from './Emoji'
import styles from './showLockedEmoji.module.css'

/** Explains how to unlock an emoji, and opens the page for it. */
export function showLockedEmoji({ unlockmessage }: Emoji): Promise<void> {
  return dialogStack.open(
    (close) => (
      <div className={styles.dialog}>
        <Picture name="emoji-lock" size={50} />
        <h2>Glyfie</h2>
        <p>{unlockmessage || 'This Glyfie is locked'}</p>
        <button
          type="button"
          onClick={() => {
            close()
            void find('Navigator').open('/addFriendsPage')
          }}
        >
          {t('unlock_now')}
        </button>
      </div>
    ),
    { label: 'Glyfie', corner: 20 },
  )
}
