/** The watch's own sounds, under the names by which the server knows them. */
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

/** Where the phone has the same sound. */
export const soundFileOf = (ringtone: Ringtone): string => `assets/sounds/${ringtone}.wav`
