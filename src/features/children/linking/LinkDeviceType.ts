import { t } from '@/core/texts/translations'

/** What a parent can link, in the order in which it is offered. */
export const linkDeviceTypes = ['nubo', 'frame', 'camera', 'phone'] as const
export type LinkDeviceType = (typeof linkDeviceTypes)[number]

const titles = {
  nubo: 'zorvan_nubo',
  frame: 'zorvan_frame',
  camera: 'zorvan_camera',
  phone: 'mobile_phone',
} as const

export const titleOf = (type: LinkDeviceType): string => t(titles[type])
