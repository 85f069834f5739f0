import { afterEach, vi } from 'vitest'
import { providePhone } from '../providePhone'

// Gives every test the boxes and caches that pages need.
providePhone()

// No test gets the clock or the replaced functions of another one.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})
