import { environment } from '../environment'

/** A full address is used as it stands; a bare host means an encrypted connection. */
export function brokerAddress(): string {
  const server = environment('MQTT_SERVER')
  if (!server) throw new Error('The setting MQTT_SERVER is missing.')
  if (server.includes('://')) return server
  return `wss://${server}:${environment('MQTT_PORT') || 443}${environment('MQTT_PATH')}`
}
