import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { mayDiscardTexts } from '@/ui/dialogs/mayDiscard'
import { TextInput } from '@/ui/form/TextInput'
import { AboutSelectionPage } from './AboutSelectionPage'

/**
 * Lets the user choose or write the short status of a profile. Resolves to undefined if the user
 * cancels, which needs a confirmation once there is a new status.
 */
export function chooseAbout(currentAbout: string): Promise<string | undefined> {
  const about = new TextInput({ text: currentAbout, filter: false })
  return dialogStack.open<string>(
    (close, leave) => (
      <AboutSelectionPage about={about} onBack={leave} onDone={() => close(about.text)} />
    ),
    { form: 'page', label: t('about'), mayClose: () => mayDiscardTexts(about) },
  )
}
