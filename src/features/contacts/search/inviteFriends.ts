import { t } from '@/core/texts/translations'
import { internationalNumber } from '@/features/phone-numbers/internationalNumber'
import { LauncherUtils } from '@/platform/device/LauncherUtils'
import { environment } from '@/platform/environment'
import { DialogUtils } from '@/ui/dialogs/DialogUtils'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'

const MESSAGES = 0
const WHATSAPP = 1

/**
 * Sends people without an account links to the app, through the messaging app that the user chooses.
 */
export async function inviteFriends(numbers: readonly string[]): Promise<void> {
  if (numbers.length === 0) return
  const way = await DialogUtils.showPicker(t('invite_friends'), [
    { id: MESSAGES, label: t('messages') },
    { id: WHATSAPP, label: t('whatsapp') },
  ])
  const [ios, android] = [environment('IOS_STORE_URL'), environment('ANDROID_STORE_URL')]
  const words = t('i_m_using_zorvan_app_join_us_download_here')
  const message = `${words}\nIOS: ${ios}\nAndroid: ${android}`
  if (way?.id === MESSAGES) LauncherUtils.sendSMS(message, numbers)
  if (way?.id === WHATSAPP && !LauncherUtils.launchURL(chatLink(message, numbers)))
    ToastUtils.showToastWarning(t('app_not_installed'))
}

/**
 * The link can name one person. With several, the other app asks who gets the message. It takes numbers
 * without a plus.
 */
export function chatLink(message: string, numbers: readonly string[]): string {
  const [number = ''] = numbers.length === 1 ? numbers.map((one) => internationalNumber(one)) : []
  return `${environment('WHATSAPP_URL')}${number.replace('+', '')}?text=${encodeURIComponent(message)}`
}
