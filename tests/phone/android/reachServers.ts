import type { Setup, Shell } from './Shell'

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
export function reachServers({ cloudUrl }: Setup): void {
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
    const known = localStorage.getItem('push token')
    const token = known ?? crypto.randomUUID()
    localStorage.setItem('push token', token)
    if (!known) tell('FirebaseMessaging.tokenReceived', { token })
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
  // Answers before Google has deleted the token, which stays valid until then. Offline it stays for good.
  answers['FirebaseMessaging.deleteToken'] = () =>
    void setTimeout(() => {
      if (channel?.readyState === WebSocket.OPEN) localStorage.removeItem('push token')
    }, 1000)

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

  /** Rejects with words like those of Google's client, by which the app tells the reasons apart. */
  const askAccounts = async (method: string, body: object) => {
    const path = `/identitytoolkit.googleapis.com/v1/accounts:${method}`
    const answer = await ask(path, body).catch(() => {
      throw new Error('A network error has occurred.')
    })
    if (answer.error) throw new Error('The number or the code is invalid.')
    return answer
  }
  // Answers at once. An event tells whether a code was sent.
  answers['FirebaseAuthentication.signInWithPhoneNumber'] = ({ phoneNumber }) =>
    void askAccounts('sendVerificationCode', { phoneNumber }).then(
      ({ sessionInfo: verificationId }) =>
        tell('FirebaseAuthentication.phoneCodeSent', { verificationId }),
      ({ message }: Error) => tell('FirebaseAuthentication.phoneVerificationFailed', { message }),
    )
  answers['FirebaseAuthentication.confirmVerificationCode'] = async (options) => {
    const { verificationId: sessionInfo, verificationCode: code } = options
    return { user: await askAccounts('signInWithPhoneNumber', { sessionInfo, code }) }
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

  /** The in-app browser, which covers the whole app until it is closed. */
  const browser = document.createElement('div')
  browser.style.cssText = 'position: fixed; inset: 0; z-index: 99999; background: white'
  const close = () => {
    browser.remove()
    tell('InAppBrowser.closeEvent', { id: 'page' })
  }
  const button = document.createElement('button')
  Object.assign(button, { textContent: 'Close the browser', onclick: close })
  const frame = document.createElement('iframe')
  frame.style.cssText = 'width: 100%; height: 90%'
  browser.append(button, frame)
  answers['InAppBrowser.openWebView'] = ({ url }) => {
    frame.src = String(url)
    document.body.append(browser)
    return { id: 'page' }
  }
  answers['InAppBrowser.close'] = close
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source === frame.contentWindow && typeof data === 'string')
      tell('InAppBrowser.urlChangeEvent', { id: 'page', url: data })
  })
}
