/**
 * Shows or lists notifications one at a time, across pages and the service worker. A notification that
 * Chromium shows while they are being listed never appears in its lists again.
 */
export const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks.request('notifications', work)
