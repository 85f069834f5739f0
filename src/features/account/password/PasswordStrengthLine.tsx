import { t } from '@/core/texts/translations'
import styles from './PasswordStrengthLine.module.css'
import { isTooShort, passwordStrength } from './passwordStrength'

/** Shows how strong a password is while it is typed. Weak ones are allowed too. */
export function PasswordStrengthLine({ password }: { password: string }) {
  const { text, color } = passwordStrength(password)
  return (
    <div className={styles.strength}>
      <p role="status">
        {t('password_strength')}: <span className={styles[color]}>{t(text)}</span>
      </p>
      {isTooShort(password) && <p className={styles.hint}>{t('use_atleast_characters')}</p>}
    </div>
  )
}
