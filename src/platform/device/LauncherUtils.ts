/** Opens links in other apps. */
export const LauncherUtils = {
  /** Returns false, without opening it, for an invalid or unsafe address. */
  launchURL(url: string): boolean {
    try {
      // These two would run in this app. All others open another app or the browser.
      if (['javascript:', 'data:'].includes(new URL(url).protocol)) return false
    } catch {
      return false
    }
    window.open(url, '_blank', 'noopener')
    return true
  },

  sendSMS(message: string, phoneNumbers: readonly string[]): boolean {
    return this.launchURL(smsLink(message, phoneNumbers))
  },
}

/** The message may be encoded already. A plain "%" in it stays. */
export function smsLink(message: string, phoneNumbers: readonly string[]): string {
  return `sms:${phoneNumbers.join(',')}?body=${encodeURIComponent(decoded(message))}`
}

function decoded(message: string): string {
  try {
    return decodeURIComponent(message)
  } catch {
    return message
  }
}
