import { expect, test } from 'vitest'
import { contentPolicy } from './contentPolicy'
import { setEnvironment } from './environment'

/** The hosts that a directive allows. */
function hostsOf(name: string): string[] {
  const directive = contentPolicy()
    .split('; ')
    .find((one) => one.startsWith(name))!
  return directive.split(' ').filter((source) => source.includes('.'))
}

test('pictures and requests are allowed only to the servers of the settings and to the listed hosts', () => {
  setEnvironment(`
    PROD_BASE_URL=https://api.example.com/v2
    MQTT_SERVER=broker.example.com
    PLACE_NAMES_URL=https://places.example.com/at?latitude={latitude}
    MAPS_SEARCH_URL=https://maps.example.com/search/
    PROD_SUB_CALL_BACK=https://back.example.com/shop
    BROKER_PASSWORD=a.b
    MEDIA_HOSTS=https://*.pictures.example.com https://tiles.example.com
    CLOUD_LOCAL_HOST=127.0.0.1:8400
    CALLS_LOCAL_URL=ws://127.0.0.1:8400/calls`)
  const hosts = [
    'https://api.example.com',
    'https://places.example.com',
    'ws://127.0.0.1:8400',
    'wss://broker.example.com:443',
    'http://127.0.0.1:8400',
    'https://*.pictures.example.com',
    'https://tiles.example.com',
  ]
  expect(hostsOf('img-src')).toEqual(hosts)
  expect(hostsOf('connect-src')).toEqual(hosts)
  expect(hostsOf('script-src')).toEqual([])
})

test('the call service is allowed only if calls go through it', () => {
  setEnvironment('PROD_BASE_URL=https://api.example.com')
  // These are the domains in the service's firewall guide.
  for (const domain of ['agora.io', 'sd-rtn.com', 'rtnsvc.com', 'rtesvc.com'])
    expect(hostsOf('connect-src')).toContain(`wss://*.${domain}:*`)
  expect(hostsOf('img-src')).not.toContain('https://*.agora.io:*')
})
