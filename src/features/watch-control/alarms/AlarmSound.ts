import { t } from '@/core/texts/translations'
import type { ControlSetupModel } from '../time-slots/ControlSetupArguments'
import { ringtones, type Ringtone } from './ringtones'

/** The sound of an alarm: one of the watch's ringtones or a parent's recording. */
export type AlarmSoundChoice =
  | { type: 'ringtone'; ringtone: Ringtone }
  | { type: 'voice'; title: string; voice: string | File }

/** The sound of an existing alarm. Undefined for a ringtone that this app doesn't know. */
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
