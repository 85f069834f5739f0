import { close } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { dateLocale } from '@/core/dates/localForm'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import { IonContent } from '@/ui/ionic/IonContent'
import { ChoiceList } from '@/ui/lists/ChoiceList'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { IconButton } from '@/ui/page/IconButton'
import { useArgument } from '@/ui/page/PageContext'
import { withFirst } from './CountryListController'
import type { CountryListModel } from './CountryListModel'
import { nameOfCountry } from './nameOfCountry'

declare module '@/core/routes' {
  interface RouteArguments {
    /** Whether to show the dial codes. */
    '/countryListPage': boolean
  }
  interface RouteResults {
    '/countryListPage': CountryListModel
  }
}

/** A school's country is stored, and shown to others, under its English name. */
const englishName = ({ country = '' }: CountryListModel) => country

/** Closes with the chosen country as its result. */
export const CountryListPage = observer(function CountryListPage() {
  const showCountryCode = useArgument('/countryListPage')
  const [term, setTerm] = useState('')
  const navigator = find('Navigator')
  const nameOf = showCountryCode ? nameOfCountry : englishName
  const countries = inOrder(find('CountryListController').list, nameOf).filter((country) =>
    [nameOf(country), englishName(country)].some((name) => name.toLowerCase().includes(term)),
  )
  return (
    <>
      <CustomAppBar
        title={t(showCountryCode ? 'choose_country_code' : 'Choose Country')}
        showBack={false}
        actions={<IconButton icon={close} label={t('close')} onClick={() => navigator.back()} />}
      />
      <IonContent>
        <ChoiceList
          choices={countries.map((country) => ({
            value: country,
            start: nameOf(country),
            end: showCountryCode ? country.phoneCode : undefined,
          }))}
          onSearch={(text) => setTerm(text.toLowerCase())}
          onChoose={(country) => navigator.backFrom('/countryListPage', country)}
        />
      </IonContent>
    </>
  )
})

/** The server has sorted the countries by their English names. */
function inOrder(
  countries: readonly CountryListModel[],
  nameOf: typeof nameOfCountry,
): readonly CountryListModel[] {
  const locale = dateLocale()
  if (locale === 'en' || nameOf === englishName) return countries
  return withFirst(
    countries.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other), locale)),
  )
}
