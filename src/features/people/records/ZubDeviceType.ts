import { asInteger, asText, type Kind } from '@/core/records/kinds'
import { t } from '@/core/texts/translations'

// Boxes store the index, so keep the order.
const types = ['camera', 'earbud', 'frame', 'mic'] as const

/** The maker's devices other than watches. */
export type ZubDeviceType = (typeof types)[number]

export const asZubDeviceType: Kind<ZubDeviceType> = {
  fromJson: (value, path) => zubDeviceTypeOf(asText.fromJson(value, path)),
  toJson: (type) => type.toUpperCase(),
  fromBox: (value, path) => types[asInteger.fromBox(value, path)] ?? 'camera',
  toBox: (type) => types.indexOf(type),
}

/** Ignores upper and lower case. Unknown types count as a frame. */
function zubDeviceTypeOf(text: string): ZubDeviceType {
  return types.find((type) => type === text.toLowerCase()) ?? 'frame'
}

export function deviceModelTitle(type: ZubDeviceType): string {
  return t(`zorvan_${type}_model`)
}
