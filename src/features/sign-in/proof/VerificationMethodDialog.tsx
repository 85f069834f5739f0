import { inOwnOrder } from '@/core/texts/inOwnOrder'
import { t } from '@/core/texts/translations'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SheetRow } from '@/ui/dialogs/SheetRow'
import type { OtpMode } from '@/features/account/AuthenticateService'
import styles from '@/ui/dialogs/Dialog.module.css'

const SMS = 1
const VOICE = 2
const WHATSAPP = 3

/** Asks how to send the one-time code. */
export function showVerificationMethodDialog(phoneNumber: string): Promise<OtpMode | undefined> {
  return dialogStack.open<OtpMode>(
    (close) => (
      <div className={styles.centred}>
        <h2>{t('verification_code')}</h2>
        <p className={styles.quiet}>{t('will_send_code_to', { '@%': inOwnOrder(phoneNumber) })}</p>
        <div className={styles.below}>
          <SheetRow onClick={() => close(SMS)}>
            {t('continue_with', { '{platform}': 'SMS' })}
          </SheetRow>
          <SheetRow onClick={() => close(WHATSAPP)}>
            {t('continue_with', { '{platform}': 'Whatsapp' })}
          </SheetRow>
          <SheetRow onClick={() => close(VOICE)}>{t('continue_with_voice')}</SheetRow>
        </div>
      </div>
    ),
    { form: 'sheet', label: t('verification_code') },
  )
}
