import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { AboutSelectionPage } from './AboutSelectionPage'

/**
 * Lets the user choose or write the short status of a profile. Resolves to undefined if the user
 * cancels.
 */
export function chooseAbout(currentAbout: string): Promise<string | undefined> {
  return dialogStack.open<string>(
    (close) => <AboutSelectionPage currentAbout={currentAbout} onEnd={close} />,
    { form: 'page', label: t('about') },
  )
}
