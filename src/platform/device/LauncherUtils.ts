/** Hands links to other apps. */
export const LauncherUtils = {
  /** False when nobody here can open it. */
  launchURL(url: string): boolean {
    if (!URL.canParse(url)) return false
    // What an address begins with says who opens it; a script would be opened by this app.
    const { protocol } = new URL(url)
    if (protocol === 'javascript:' || protocol === 'data:') return false
    window.open(url, '_blank', 'noopener')
    return true
  },

  sendSMS(message: string, phoneNumbers: readonly string[]): boolean {
    return this.launchURL(smsLink(message, phoneNumbers))
  },
}

/** Callers may hand over a message that is encoded already; a "%" of its own stays. */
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
