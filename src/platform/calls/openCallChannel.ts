import { environment } from '../environment'
import type { CallChannel, ChannelOptions } from './CallChannel'

/** Loads the code of the channel only when a call begins. */
export async function openCallChannel(options: ChannelOptions): Promise<CallChannel> {
  const address = environment('CALLS_LOCAL_URL')
  if (address) {
    const { LocalCallChannel } = await import('./LocalCallChannel')
    return new LocalCallChannel(address, options)
  }
  const { AgoraCallChannel } = await import('./AgoraCallChannel')
  return AgoraCallChannel.open(environment('AGORA_APP_ID'), options)
}
