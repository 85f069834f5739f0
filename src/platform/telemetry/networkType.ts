import { Network } from '@capacitor/network'

export type NetworkType = 'wifi' | 'mobile' | 'none' | 'unknown'

/** "unknown" if the browser doesn't tell. */
export async function getNetworkType(): Promise<NetworkType> {
  const { connectionType } = await Network.getStatus().catch(() => ({ connectionType: 'unknown' }))
  if (connectionType === 'cellular') return 'mobile'
  return connectionType as NetworkType
}
