import { chatbubblesOutline, close as cross } from 'ionicons/icons'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { Button } from '@/ui/form/Button'
import { IconButton } from '@/ui/page/IconButton'
import { Icon } from '@/ui/pictures/Icon'
import { iconOf } from '@/ui/pictures/pictures'
import styles from './chooseShareTarget.module.css'

type ShareTarget = 'chat' | 'moments'

const MOST_PICTURES = 3

/** Asks whether the shared files go into a chat or the feed. */
export function chooseShareTarget(): Promise<ShareTarget | undefined> {
  return dialogStack.open<ShareTarget>(
    (close) => (
      <div className={styles.sheet}>
        <header>
          <h2>{t('share')}</h2>
          <IconButton icon={cross} label={t('close')} onClick={() => close()} />
        </header>
        <div className={styles.targets}>
          <Button onClick={() => close('chat')}>
            <Icon icon={chatbubblesOutline} />
            {t('chat')}
          </Button>
          <Button onClick={() => mayGoIntoFeed() && close('moments')}>
            <Icon icon={iconOf('quiro-solid')!} />
            {t('quiro_moments')}
          </Button>
        </div>
      </div>
    ),
    { form: 'sheet', label: t('share') },
  )
}

/** Tells the user why the files can't be one post. Another share may have replaced them by now. */
function mayGoIntoFeed(): boolean {
  const { files } = find('SharingImageVideController')
  const hasFilm = files.some(({ type }) => type.startsWith('video/'))
  if (hasFilm) ToastUtils.showToastWarning(t('You cannot upload video to Social Quiro'))
  else if (files.length > MOST_PICTURES)
    ToastUtils.showToastWarning(t('You can only upload up to 3 images'))
  else return true
  return false
}
