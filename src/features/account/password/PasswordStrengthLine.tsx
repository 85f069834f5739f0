import { t } from '@/core/texts/translations'
import styles from './PasswordStrengthLine.module.css'
import { isTooShort, passwordStrength } from './passwordStrength'

/** Says how hard a password is to guess while it is typed. It may be taken all the same. */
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
