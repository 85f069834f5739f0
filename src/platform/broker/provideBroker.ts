import { provideForAccount } from '@/core/provideForAccount'
import { MqttUtils } from './MqttUtils'
import { WatchPingUtils } from './WatchPingUtils'

export function provideBroker(): void {
  provideForAccount('MqttUtils', () => new MqttUtils())
  provideForAccount('WatchPingUtils', () => new WatchPingUtils())
}
