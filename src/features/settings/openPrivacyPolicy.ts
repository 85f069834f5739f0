import { find } from '@/core/registry'
import { environment } from '@/platform/environment'

export async function openPrivacyPolicy(): Promise<void> {
  const isJapanese = find('LocalStorage').langId === 'jp'
  const address = environment(isJapanese ? 'PRIVACY_POLICY_URL_JP' : 'PRIVACY_POLICY_URL')
  await find('Navigator').open('/webViewPage', address)
}
