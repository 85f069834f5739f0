/** Coloured pictures, each in a file that loads when it is first shown. */
export const drawings = [
  'logo',
  'Vu-Rov',
  'WatchMenu0',
  'WatchMenu1',
  'WatchMenu2',
  'WatchMenu3',
  'screenshot0',
  'screenshot1',
  'screenshot2',
  'outline',
  'scan-phone',
  'onboarding-1',
  'onboarding-2',
  'onboarding-3',
  'onboarding-4',
  'permissions',
  'assets/svgs/congrats.svg',

  'nothing-here',
  'something-wrong',
  'no-connection',
  'crying-kid',
  'empty-alarm',
  'empty-chats',
  'empty-class-mode',
  'empty-safe-zone',
  'empty-subscription',
  'empty-tracking-mode',

  'AMEX',
  'Mastercard',
  'Visa',

  'avatar',
  'default-avatar',
  'chat-group-icon',
  'camera-icon',
  'ic_scan_camera_1x',
  'assets/images/img_not_available.jpeg',

  'pictures',
  'street',
  'satellite',
  'assets/lottie/map_loading.json',
  'map-arrow',
  'map-end',
  'map-start',
  '3.0x/smart-curriculums-4x',
  '3.0x/smart-home-4x',
  '3.0x/smart-library-4x',
  '3.0x/smart-mall-4x',
  '3.0x/smart-other-4x',
  '3.0x/smart-park-4x',
  '3.0x/smart-school-4x',
  '3.0x/smart-sport-4x',

  'assets/svgs/notification-information.svg',
  'assets/svgs/notification-profile.svg',
  'assets/svgs/notification-shout-out.svg',
  'assets/svgs/notification-sos.svg',
  'assets/svgs/notification-warning.svg',

  'lock',
  'emoji-lock',
  'k2-icon-disabled',
  'kk-background',
  'pin-kk',
  'assets/svgs/number/0.svg',
  'assets/svgs/number/1.svg',
  'assets/svgs/number/2.svg',
  'assets/svgs/number/3.svg',
  'assets/svgs/number/4.svg',
  'assets/svgs/number/5.svg',
  'assets/svgs/number/6.svg',
  'assets/svgs/number/7.svg',
  'assets/svgs/number/8.svg',
  'assets/svgs/number/9.svg',
] as const

/** Pictures can be named in short ("avatar") or by path ("assets/images/avatar.png"). */
export type Named<Name extends string> =
  | Name
  | `assets/images/${Exclude<Name, `assets/${string}`>}.png`

export type DrawingName = Named<(typeof drawings)[number]>

export const bare = (name: string) => name.replace(/^assets\/images\/(.+)\.png$/, '$1')

/** The address of a drawing's file, for images, canvases and map markers. */
export function drawingAddress(name: DrawingName) {
  const path = name.startsWith('assets/') ? name : `assets/images/${name}.png`
  return `/${path.replace(/\.\w+$/, '.svg')}`
}
