import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { find } from '@/core/registry'
import type { LanguageModel } from '@/core/texts/LanguageModel'
import { t } from '@/core/texts/translations'
import { Show } from '@/ui/dialogs/Show'
import { IonContent } from '@/ui/ionic/IonContent'
import { ChoiceList } from '@/ui/lists/ChoiceList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'

declare module '@/core/routes' {
  interface RouteArguments {
    /** True if it was opened from the general settings. */
    '/languagesPage': boolean | undefined
  }
}

export const LanguagesPage = observer(function LanguagesPage() {
  const isFromSettings = useArgument('/languagesPage')
  const controller = find('LanguagesController')
  const navigator = find('Navigator')
  useEffect(() => controller.resetSearchTerm(), [controller])

  const choose = async (language: LanguageModel) => {
    if (isFromSettings) {
      void controller.changeLanguage(language)
      await navigator.open('/chooseLanguagePage', true)
      return
    }
    await Show.during(() => controller.changeLanguage(language))
    await navigator.back()
  }

  return (
    <>
      <CustomAppBar
        title="Choose Language"
        showBack={false}
        actions={<IconButton icon={close} label={t('close')} onClick={() => navigator.back()} />}
      />
      <IonContent>
        <ChoiceList
          choices={controller.languageList.map((language) => ({
            value: language,
            start: language.native,
            end: language.language,
          }))}
          onSearch={(term) => controller.setSearchTerm(term)}
          onChoose={choose}
        />
      </IonContent>
    </>
  )
})
