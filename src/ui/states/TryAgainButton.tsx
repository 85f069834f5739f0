import { t } from '@/core/texts/translations'
import { CustomButton } from '../form/CustomButton'
import { useTryAgain } from './useTryAgain'

/** In place of what couldn't be loaded, until somebody taps or the line is back. */
export function TryAgainButton({ onTryAgain }: { onTryAgain: () => Promise<void> }) {
  useTryAgain(onTryAgain)
  return (
    <CustomButton look="quiet" onClick={onTryAgain}>
      {t('touch_screen_to_try_again')}
    </CustomButton>
  )
}
