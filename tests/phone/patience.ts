import { inject, vi } from 'vitest'

declare module 'vitest' {
  interface ProvidedContext {
    /** ms that a test waits for one thing to happen. */
    patience: number
  }
}

// Vitest has no setting for the timeout of these.
const { waitFor, waitUntil } = vi
vi.waitFor = (check, options = inject('patience')) => waitFor(check, options)
vi.waitUntil = (check, options = inject('patience')) => waitUntil(check, options)
