import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { useTryAgain } from './useTryAgain'

/** Replaces what couldn't be loaded, until the user taps or the connection is back. */
export function TryAgainButton({ onTryAgain }: { onTryAgain: () => Promise<void> }) {
  useTryAgain(onTryAgain)
  return (
    <CustomButton look="quiet" onClick={onTryAgain}>
      {t('touch_screen_to_try_again')}
    </CustomButton>
  )
}
