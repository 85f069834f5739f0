import type { Place, Shell } from './Shell'

interface PushMessage {
  data?: Record<string, unknown>
  notification?: { title: string; body: string }
}

/** The parts of a response in Nominatim's format "jsonv2". */
interface House {
  error?: string
  name?: string
  address?: Record<string, string>
}

/**
 * Runs in the page after `answerAsPhone`. Connects the plug-ins whose servers the local cloud replaces: for
 * push messages, codes by text message, switches, addresses and pages of others.
 */
export function reachServers({ cloudUrl }: Place): void {
  const shell = window as unknown as Shell
  const { answers, tell, notifications } = shell
  const ask = async <T = Record<string, string>>(path: string, body?: object): Promise<T> => {
    const headers = { 'content-type': 'application/json' }
    const request = body && { method: 'POST', headers, body: JSON.stringify(body) }
    return (await fetch(cloudUrl + path, request)).json() as Promise<T>
  }

  let channel: WebSocket | undefined
  const receive = ({ data, notification }: PushMessage) => {
    const id = crypto.randomUUID()
    // In the background, Android shows a message with a text itself, and doesn't tell the app.
    if (document.hidden && notification)
      notifications.set(id, `${notification.title}: ${notification.body}`)
    else
      tell('FirebaseMessaging.notificationReceived', {
        notification: { id, data: data ?? {}, ...notification },
      })
  }
  answers['FirebaseMessaging.getToken'] = () => {
    const token = localStorage.getItem('push token') ?? crypto.randomUUID()
    localStorage.setItem('push token', token)
    channel?.close()
    channel = new WebSocket(`${cloudUrl.replace('http', 'ws')}/push`)
    channel.addEventListener('open', ({ target }) =>
      (target as WebSocket).send(JSON.stringify({ token })),
    )
    channel.addEventListener('message', ({ data }: MessageEvent<string>) =>
      receive(JSON.parse(data) as PushMessage),
    )
    return { token }
  }
  // Answers before Google has deleted the token, which stays valid until then.
  answers['FirebaseMessaging.deleteToken'] = () =>
    void setTimeout(() => localStorage.removeItem('push token'), 1000)

  let switches = {}
  answers['FirebaseRemoteConfig.fetchAndActivate'] = async () => {
    const phone = { app_id: '1', app_instance_id: '1' }
    switches = (await ask<{ entries: object }>('/outside/flags', phone)).entries
    return { activated: true }
  }
  answers['FirebaseRemoteConfig.getAll'] = () => ({
    values: Object.fromEntries(
      Object.entries(switches).map(([key, value]) => [key, { value, source: 2 }]),
    ),
  })

  const accounts = '/identitytoolkit.googleapis.com/v1/accounts:'
  answers['FirebaseAuthentication.signInWithPhoneNumber'] = async ({ phoneNumber }) => {
    const { sessionInfo } = await ask(`${accounts}sendVerificationCode`, { phoneNumber })
    setTimeout(() => tell('FirebaseAuthentication.phoneCodeSent', { verificationId: sessionInfo }))
  }
  answers['FirebaseAuthentication.confirmVerificationCode'] = async (options) => {
    const { verificationId: sessionInfo, verificationCode: code } = options
    const user = await ask(`${accounts}signInWithPhoneNumber`, { sessionInfo, code })
    if (user.error) throw new Error('The verification code is invalid.')
    return { user }
  }

  answers['NativeGeocoder.reverseGeocode'] = async ({ latitude, longitude }) => {
    const point = `latitude=${String(latitude)}&longitude=${String(longitude)}`
    const { error, name, address = {} } = await ask<House>(`/outside/place?${point}`)
    if (error) throw new Error('Cannot get an address.')
    // What Android doesn't know is empty.
    const first = (...labels: string[]) => labels.map((label) => address[label]).find(Boolean) ?? ''
    const number = first('house_number')
    const found = {
      countryCode: first('country_code').toUpperCase(),
      countryName: first('country'),
      postalCode: first('postcode'),
      administrativeArea: first('state'),
      locality: first('city', 'town', 'village'),
      subLocality: first('suburb'),
      thoroughfare: first('road'),
      subThoroughfare: number,
      areasOfInterest: [name || number || first('road')],
    }
    return { addresses: [found] }
  }

  let frame: HTMLIFrameElement | undefined
  answers['InAppBrowser.openWebView'] = ({ url }) => {
    frame = Object.assign(document.createElement('iframe'), { src: url })
    frame.style.cssText = 'position: fixed; inset: 120px 0 0; width: 100%; z-index: 99999'
    document.body.append(frame)
    return { id: 'page' }
  }
  answers['InAppBrowser.close'] = ({ id }) => {
    frame?.remove()
    tell('InAppBrowser.closeEvent', { id })
  }
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (frame && source === frame.contentWindow && typeof data === 'string')
      tell('InAppBrowser.urlChangeEvent', { id: 'page', url: data })
  })
}
