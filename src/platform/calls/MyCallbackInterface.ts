import { registerPlugin, WebPlugin, type PluginListenerHandle } from '@capacitor/core'

interface PhoneCalls {
  addListener(
    event: 'onCallAccepted',
    /** Milliseconds since 1970, as text. */
    listener: (accepted: { time: string }) => void,
  ): Promise<PluginListenerHandle>
}

/** No page takes calls for the phone: whoever tries the app dispatches this event to the window. */
class BrowserCalls extends WebPlugin {
  constructor() {
    super()
    addEventListener('onCallAccepted', ({ detail }) => {
      this.notifyListeners('onCallAccepted', { time: String(detail) })
    })
  }
}

declare global {
  interface WindowEventMap {
    onCallAccepted: CustomEvent<number>
  }
}

const phoneCalls = registerPlugin<PhoneCalls>('METHOD_CHANNEL_CALLS', {
  web: () => new BrowserCalls(),
})

let listening: Promise<PluginListenerHandle> | undefined

/** Tells of the calls that the phone itself has taken. */
export const MyCallbackInterface = {
  /** There is one handler, the last. */
  registerCallback(handler: (acceptedAtMs: number) => void): void {
    void remove(listening)
    listening = phoneCalls.addListener('onCallAccepted', ({ time }) => handler(Number(time)))
    // Some phones have no such channel.
    listening.catch(() => {})
  },
}

async function remove(former: typeof listening): Promise<void> {
  const handle = await former?.catch(() => undefined)
  await handle?.remove()
}
