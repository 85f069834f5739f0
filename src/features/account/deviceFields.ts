import { find } from '@/core/registry'
import { localeMapping } from '@/core/texts/languageCodes'

/** Describes this phone to the server when somebody signs in. */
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

/** The language of the texts that the server sends to this phone. */
export function selectedTranslation(): string {
  return (localeMapping[find('LocalStorage').langId] ?? 'en').replaceAll('-', '')
}
