import {
  add,
  alertCircle,
  call,
  cameraOutline,
  cardOutline,
  chatbubbleEllipses,
  chatbubbleEllipsesOutline,
  chatbubbles,
  checkmarkCircle,
  chevronForward,
  createOutline,
  downloadOutline,
  footsteps,
  happyOutline,
  headsetOutline,
  heart,
  helpBuoyOutline,
  helpCircleOutline,
  home,
  homeOutline,
  imageOutline,
  informationCircle,
  layersOutline,
  locate,
  locationOutline,
  lockClosedOutline,
  logoFacebook,
  logoGoogle,
  micOutline,
  notifications,
  notificationsOff,
  notificationsOutline,
  optionsOutline,
  people,
  peopleCircleOutline,
  peopleOutline,
  personAddOutline,
  personCircleOutline,
  phonePortraitOutline,
  qrCodeOutline,
  removeCircle,
  scanOutline,
  search,
  settings,
  settingsOutline,
  sparklesOutline,
  star,
  textOutline,
  timeOutline,
  trash,
  trashOutline,
  videocam,
  videocamOutline,
} from 'ionicons/icons'
import { gif, pushpin, pushpinOff, smilingWatch, smilingWatchSolid } from './ownIcons'

/** Pictures in the colour of the text around them. */
const icons = {
  'home-solid': home,
  'home-line': homeOutline,
  'chat-solid': chatbubbleEllipses,
  'chat-line': chatbubbleEllipsesOutline,
  'bell-solid': notifications,
  'bell-line': notificationsOutline,
  'settings-solid': settings,
  'settings-line': settingsOutline,

  'toast-success': checkmarkCircle,
  'toast-alert': alertCircle,
  'toast-info': informationCircle,

  'arrow-right-1': chevronForward,
  plus: add,
  edit: createOutline,
  download: downloadOutline,
  delete: trashOutline,
  camera: cameraOutline,
  photo: imageOutline,

  'lock-alt': lockClosedOutline,
  mobile: phonePortraitOutline,
  'logo-google': logoGoogle,
  'logo-facebook': logoFacebook,
  'qr-code': qrCodeOutline,

  // The roles: family, friends, besties, acquaintances.
  'group-0': heart,
  'group-1': people,
  'group-2': star,
  'group-3': chatbubbles,
  'social-group-0': heart,
  'social-group-1': people,
  'social-group-2': star,
  'social-group-3': chatbubbles,

  Target: locate,
  layout: layersOutline,
  'Maps-Search': search,
  'call-voice': call,
  'call-video': videocam,
  activity: footsteps,
  'icon-logo': smilingWatch,
  'icon-new-chat': chatbubbleEllipsesOutline,
  'icon-add-contact': personAddOutline,
  'icon-qr': scanOutline,
  'helpdesk-qa': helpCircleOutline,

  'Chat-text': textOutline,
  'Chat-emoji-face': happyOutline,
  'Chat-camera': cameraOutline,
  'Chat-giphy': gif,
  'emoji-normal': happyOutline,
  'emoji-recent': timeOutline,
  'emoji-animation': sparklesOutline,
  'pin-chat-solid': pushpin,
  'unpin-chat': pushpinOff,
  'mute-chat-solid': notificationsOff,
  'bin-solid': trash,
  'leave-group': removeCircle,
  'chat-short': chatbubbles,
  'quiro-solid': smilingWatchSolid,

  my_account: personCircleOutline,
  subscription: cardOutline,
  'icon-contacts': peopleOutline,
  'my-family': peopleCircleOutline,
  ic_smart_location: locationOutline,
  general_2x: optionsOutline,
  'icon-helpdesk': helpBuoyOutline,
  'device-camera': videocamOutline,
  'device-earbud': headsetOutline,
  'device-frame': imageOutline,
  'device-mic': micOutline,
} as const

/** Pictures with colours of their own: each is a file, loaded when it is first shown. */
export const drawings = [
  'logo',
  'Vu-Rov',
  'WatchMenu0',
  'WatchMenu1',
  'WatchMenu2',
  'WatchMenu3',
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

type Named<Name extends string> = Name | `assets/images/${Exclude<Name, `assets/${string}`>}.png`

export type IconName = Named<keyof typeof icons>
export type DrawingName = Named<(typeof drawings)[number]>

/** A picture may be named bare ("avatar") or by its path ("assets/images/avatar.png"). */
export type PictureName = IconName | DrawingName

const bare = (name: string) => name.replace(/^assets\/images\/(.+)\.png$/, '$1')

const iconsByName = new Map<string, string>(Object.entries(icons))

/** The icon's data for `IonIcon`; nothing for a drawing. */
export const iconOf = (name: string) => iconsByName.get(bare(name))

/** Where a drawing's file is loaded from, for images, canvases and map markers. */
export function drawingAddress(name: DrawingName) {
  const path = name.startsWith('assets/') ? name : `assets/images/${name}.png`
  return `/${path.replace(/\.\w+$/, '.svg')}`
}

/** Tells the app's own pictures from web addresses and from names that it doesn't know. */
export function isPictureName(text: string): text is PictureName {
  return iconOf(text) !== undefined || drawings.some((drawing) => drawing === bare(text))
}
