import { App } from '@capacitor/app'

export type LifecycleState = 'resumed' | 'inactive' | 'hidden' | 'paused' | 'detached'

/** Tells when the app comes to the front and leaves it, until the returned function is called. */
export function followLifecycle(tell: (state: LifecycleState) => void): () => void {
  // Phone and browser both say these two; a browser's page may also go for good.
  const listeners = [
    App.addListener('resume', () => tell('resumed')),
    App.addListener('pause', () => {
      tell('hidden')
      tell('paused')
    }),
  ]
  const leave = () => tell('detached')
  addEventListener('pagehide', leave)
  return () => {
    removeEventListener('pagehide', leave)
    for (const listener of listeners) void listener.then((handle) => handle.remove())
  }
}
