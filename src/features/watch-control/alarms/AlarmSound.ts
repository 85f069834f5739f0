import { t } from '@/core/texts/translations'
import type { ControlSetupModel } from '../time-slots/ControlSetupArguments'
import { ringtones, type Ringtone } from './ringtones'

/** What an alarm sounds like: one of the watch's own sounds, or a voice that a parent recorded. */
export type AlarmSoundChoice =
  | { type: 'ringtone'; ringtone: Ringtone }
  | { type: 'voice'; title: string; voice: string | File }

/** Of an alarm that the watch has already. A sound that this app doesn't know counts as none. */
export function soundOf({ voiceAlarm, displayTitle, ringtone }: ControlSetupModel = {}) {
  if (voiceAlarm) return voiceSound(voiceAlarm, displayTitle)
  const known = ringtones.find((one) => one === ringtone)
  return known && ({ type: 'ringtone', ringtone: known } satisfies AlarmSoundChoice)
}

export function voiceSound(voice: string | File, title = ''): AlarmSoundChoice {
  return { type: 'voice', title: title || t('my_voicenote'), voice }
}

export function nameOfSound(sound: AlarmSoundChoice | undefined): string {
  if (sound?.type === 'voice') return sound.title
  return t(sound?.ringtone ?? 'ringtone')
}
