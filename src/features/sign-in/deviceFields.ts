import { find } from '@/core/registry'
import { localeMapping } from '@/core/texts/languageCodes'

/** How the server knows the phone that signs in. */
export function deviceFields() {
  const { osVersion, model, manufacturer, imei } = find('DeviceDetails')
  return {
    os: 'android',
    osversion: osVersion,
    devicemodel: model,
    manufacture: manufacturer,
    imei,
    btmac: imei,
  }
}

/** The language in which the server writes to this phone. */
export function selectedTranslation(): string {
  return (localeMapping[find('LocalStorage').langId] ?? 'en').replaceAll('-', '')
}
