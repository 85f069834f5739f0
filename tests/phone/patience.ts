import { inject, vi } from 'vitest'

declare module 'vitest' {
  interface ProvidedContext {
    /** For how long a test waits for one thing to happen, in milliseconds. */
    patience: number
  }
}

// Of all that waits in a test, only this one can't be told by the settings.
const { waitFor } = vi
vi.waitFor = (check, options = inject('patience')) => waitFor(check, options)
