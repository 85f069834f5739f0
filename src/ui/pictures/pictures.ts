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
  wifi,
} from 'ionicons/icons'
import { bare, drawings, type DrawingName, type Named } from './drawings'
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
  wifi,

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

export type IconName = Named<keyof typeof icons>

/** What `Picture` can show: an icon, or a drawing with colours of its own. */
export type PictureName = IconName | DrawingName

const iconsByName = new Map<string, string>(Object.entries(icons))

/** The icon's data for `IonIcon`; nothing for a drawing. */
export const iconOf = (name: string) => iconsByName.get(bare(name))

/** Tells the app's own pictures from web addresses and from names that it doesn't know. */
export function isPictureName(text: string): text is PictureName {
  return iconOf(text) !== undefined || drawings.some((drawing) => drawing === bare(text))
}
