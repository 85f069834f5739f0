import { t } from '@/core/texts/translations'

/** Kinds of device that a parent can link, in the order of the menu. */
export const linkDeviceTypes = ['nubo', 'frame', 'camera', 'phone'] as const
export type LinkDeviceType = (typeof linkDeviceTypes)[number]

const titles = {
  nubo: 'zorvan_nubo',
  frame: 'zorvan_frame',
  camera: 'zorvan_camera',
  phone: 'mobile_phone',
} as const

export const titleOf = (type: LinkDeviceType): string => t(titles[type])
