import { chevronDown } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { Button } from '@/ui/form/Button'
import { Icon } from '@/ui/pictures/Icon'
import styles from './CountryField.module.css'
import { nameOfCountry } from './nameOfCountry'
import type { PrefixCodeSelection } from './PrefixCodeSelection'

export const CountryField = observer(function CountryField(props: {
  selection: PrefixCodeSelection
}) {
  const { selection } = props
  const { selectedCountry } = selection
  return (
    <Button className={styles.field} onClick={() => selection.chooseCountry()}>
      {selectedCountry ? (
        nameOfCountry(selectedCountry)
      ) : (
        <span className={styles.hint}>{t('please_choose_your_country')}</span>
      )}
      <Icon icon={chevronDown} />
    </Button>
  )
})
