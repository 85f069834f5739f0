import { registerPlugin } from '@capacitor/core'

/** Where the other one of a call is heard: at the ear, or by everybody. */
export interface PhoneSpeaker {
  check(): Promise<{ hasChoice: boolean }>
  /** A browser tells which output to play at; a phone sees to it by itself. */
  turn(options: { isLoud: boolean }): Promise<{ outputId?: string }>
}

export const phoneSpeaker = registerPlugin<PhoneSpeaker>('PhoneSpeaker', {
  web: () => import('./BrowserSpeaker').then(({ BrowserSpeaker }) => new BrowserSpeaker()),
})
