import { asInteger, asText, type Kind } from '@/core/records/kinds'
import { t } from '@/core/texts/translations'

// A box holds the place in this list.
const types = ['camera', 'earbud', 'frame', 'mic'] as const

/** What the maker builds besides watches. */
export type ZubDeviceType = (typeof types)[number]

export const asZubDeviceType: Kind<ZubDeviceType> = {
  fromJson: (value, path) => zubDeviceTypeOf(asText.fromJson(value, path)),
  toJson: (type) => type.toUpperCase(),
  fromBox: (value, path) => types[asInteger.fromBox(value, path)] ?? 'camera',
  toBox: (type) => types.indexOf(type),
}

/** Takes any letter case; whatever the app doesn't know is a frame. */
function zubDeviceTypeOf(text: string): ZubDeviceType {
  return types.find((type) => type === text.toLowerCase()) ?? 'frame'
}

export function deviceModelTitle(type: ZubDeviceType): string {
  return t(`zorvan_${type}_model`)
}
