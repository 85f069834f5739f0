import { checkmarkCircle, closeCircle } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { t } from '@/core/texts/translations'
import { CustomTextField } from '@/ui/form/CustomTextField'
import { IonSpinner } from '@/ui/ionic/IonSpinner'
import { Icon } from '@/ui/pictures/Icon'
import type { PictureName } from '@/ui/pictures/pictures'
import type { UsernameCheck } from './UsernameCheck'
import styles from './UsernameField.module.css'

interface Props {
  check: UsernameCheck
  hintText: string
  prefixImage: PictureName
}

/** The field for a new user name. An icon at its end shows whether the name is free. */
export function UsernameField({ check, hintText, prefixImage }: Props) {
  return (
    <CustomTextField
      controller={check.usernameController}
      hintText={hintText}
      prefixImage={prefixImage}
      autoComplete="username"
      suffix={<Answer check={check} />}
    />
  )
}

const Answer = observer(function Answer({ check }: { check: UsernameCheck }) {
  const { username, isUsernameChecked, isUsernameAvailable } = check
  if (!username) return null
  if (!isUsernameChecked) return <IonSpinner name="lines-small" aria-label={t('loading')} />
  return isUsernameAvailable ? (
    <Icon icon={checkmarkCircle} className={styles.free} label={t('username_is_free')} />
  ) : (
    <Icon icon={closeCircle} className={styles.taken} label={t('username_already_exists')} />
  )
})
