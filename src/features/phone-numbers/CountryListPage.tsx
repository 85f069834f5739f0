import { IonContent } from '@ionic/react'
import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { ChoiceList } from '@/ui/lists/ChoiceList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import type { CountryListModel } from './CountryListModel'
import styles from './CountryListPage.module.css'

declare module '@/core/routes' {
  interface RouteArguments {
    /** Whether to show the dial codes. */
    '/countryListPage': boolean
  }
  interface RouteResults {
    '/countryListPage': CountryListModel
  }
}

/** Closes with the chosen country as its result. */
export const CountryListPage = observer(function CountryListPage() {
  const showCountryCode = useArgument('/countryListPage')
  const [term, setTerm] = useState('')
  const navigator = find('Navigator')
  const countries = find('CountryListController').list.filter(
    ({ country }) => !term || country?.toLowerCase().includes(term.toLowerCase()),
  )
  return (
    <>
      <CustomAppBar
        title={showCountryCode ? t('choose_country_code') : 'Choose Country'}
        showBack={false}
        actions={<IconButton icon={close} label={t('close')} onClick={() => navigator.back()} />}
      />
      <IonContent>
        <ChoiceList
          choices={countries.map((country) => ({
            value: country,
            start: country.country,
            end: showCountryCode ? country.phoneCode : undefined,
          }))}
          onSearch={setTerm}
          onChoose={(country) => navigator.backFrom('/countryListPage', country)}
        />
        {countries.length === 0 && <p className={styles.nothing}>{t('nosearchresult')}</p>}
      </IonContent>
    </>
  )
})
