import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import styles from './FailedPart.module.css'
import { ViewStateWidget } from './ViewStateWidget'

/** A 'view' is a part of a page, such as a tab. */
export type Part = 'page' | 'view' | 'dialog' | 'row' | 'bubble'

interface Props {
  part: Part
  onTryAgain: () => void
  /** Closes the dialog. */
  onClose?: () => void
}

/** Replaces a part that couldn't be drawn, in the same size. */
export function FailedPart({ part, onTryAgain, onClose }: Props) {
  const words = { message: t('error'), buttonText: t('touch_screen_to_try_again') }
  if (part === 'row' || part === 'bubble')
    return (
      <button type="button" className={styles[part]} onClick={onTryAgain}>
        <span>{words.message}</span>
        <span className={styles.hint}>{words.buttonText}</span>
      </button>
    )
  const view = (
    <ViewStateWidget
      image={part === 'dialog' ? undefined : 'something-wrong'}
      {...words}
      onPressed={onTryAgain}
    />
  )
  if (part === 'view') return view
  return (
    <div className={styles[part]}>
      <div className={styles.view}>{view}</div>
      {part === 'page' ? (
        <div className={styles.back}>
          <CustomButton look="quiet" onClick={() => find('Navigator').back()}>
            {t('go_back')}
          </CustomButton>
        </div>
      ) : (
        <CustomButton look="quiet" onClick={onClose}>
          {t('close')}
        </CustomButton>
      )}
    </div>
  )
}
