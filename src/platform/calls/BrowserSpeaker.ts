import type { PhoneSpeaker } from './PhoneSpeaker'

/** A browser calls its usual output the default one; any other stands for the loudspeaker. */
export class BrowserSpeaker implements PhoneSpeaker {
  async check(): Promise<{ hasChoice: boolean }> {
    return { hasChoice: 'setSinkId' in Audio.prototype && (await findOther()) !== undefined }
  }

  async turn({ isLoud }: { isLoud: boolean }): Promise<{ outputId?: string }> {
    return { outputId: isLoud ? await findOther() : '' }
  }
}

/** Outputs have names only as long as a microphone is allowed. */
async function findOther(): Promise<string | undefined> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  const outputs = devices.filter(({ kind, deviceId }) => kind === 'audiooutput' && deviceId)
  return outputs.find(({ deviceId }) => deviceId !== 'default')?.deviceId
}
