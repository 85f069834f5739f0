import { registerPlugin, WebPlugin, type PluginListenerHandle } from '@capacitor/core'

interface PhoneCalls {
  addListener(
    event: 'onCallAccepted',
    /** Unix time in ms, as text. */
    listener: (accepted: { time: string }) => void,
  ): Promise<PluginListenerHandle>
}

/** A browser accepts no phone calls. To try it out, dispatch this event to the window. */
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

/** Reports calls that were accepted outside the app. */
export const MyCallbackInterface = {
  /** Replaces the handler that was registered before. */
  registerCallback(handler: (acceptedAtMs: number) => void): void {
    void remove(listening)
    listening = phoneCalls.addListener('onCallAccepted', ({ time }) => handler(Number(time)))
    // Not every phone has this plug-in.
    listening.catch(() => {})
  },
}

async function remove(former: typeof listening): Promise<void> {
  const handle = await former?.catch(() => undefined)
  await handle?.remove()
}
