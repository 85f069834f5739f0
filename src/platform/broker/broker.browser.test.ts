import { expect, inject, test } from 'vitest'
import { provide } from '@/core/registry'
import type { DeviceDetails } from '../device/DeviceDetails'
import { Documents } from '../documents/Documents'
import { setEnvironment } from '../environment'
import { Logger } from '../log/Logger'
import { MqttUtils } from './MqttUtils'
import { WatchPingUtils } from './WatchPingUtils'

const mia = '860000000000011'

test('a WebView reaches the watches too', async () => {
  const { host } = new URL(inject('cloudUrl'))
  setEnvironment(
    `MQTT_SERVER=ws://${host}/mqtt
     BROKER_USERNAME=quiro-app
     BROKER_PASSWORD=quiro-local`,
  )
  const project = { projectId: 'demo-quiro', apiKey: 'local', appId: 'local', localHost: host }
  provide('Documents', () => new Documents({ ...project, storageBucket: 'demo-quiro.local' }))
  provide('DeviceDetails', () => ({ imei: 'phone-of-anna' }) as DeviceDetails)
  provide('Logger', () => new Logger(() => {}))

  expect(await new WatchPingUtils().pingWatch(mia)).toBe('good')
  const broker = new MqttUtils()
  expect(await broker.watchSoftwareUpdate(mia)).toMatch(/^(starting|refused)$/)
  broker.disconnectMQTT()
})
