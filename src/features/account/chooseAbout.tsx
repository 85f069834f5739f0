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
  const mayClose = () => mayDiscardTexts(about)
  return dialogStack.open<string>(
    (close) => (
      <AboutSelectionPage
        about={about}
        onBack={async () => {
          if (await mayClose()) close()
        }}
        onDone={() => close(about.text)}
      />
    ),
    { form: 'page', label: t('about'), mayClose },
  )
}
