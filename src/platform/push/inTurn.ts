/**
 * Notifications are shown and listed one after the other, by pages and service worker alike:
 * Chromium loses one for good, though it stands on the screen, when it is listed while being shown.
 */
export const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks.request('notifications', work)
