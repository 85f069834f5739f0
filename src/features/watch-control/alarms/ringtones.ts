/** The watch's ringtones, by the server's names. */
export const ringtones = [
  'apex',
  'beacon',
  'bulletin',
  'by_the_seaside',
  'chimes',
  'circuit',
  'constellation',
  'cosmic',
  'crystals',
] as const

export type Ringtone = (typeof ringtones)[number]

/** The app's copy of the ringtone, for the preview. */
export const soundFileOf = (ringtone: Ringtone): string => `assets/sounds/${ringtone}.wav`
