import type { Permission, PermissionStatus, PhonePermissions } from './PhonePermissions'

const askedByBrowsers: Partial<Record<Permission, PermissionName>> = {
  location: 'geolocation',
  camera: 'camera' as PermissionName,
  microphone: 'microphone' as PermissionName,
}

/** Browsers have only a few permissions. Those that they don't know count as granted. */
export class BrowserPermissions implements PhonePermissions {
  async check({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    const name = askedByBrowsers[permission]
    if (!name) return { status: 'granted' }
    try {
      const { state } = await navigator.permissions.query({ name })
      // After a refusal, browsers don't ask again.
      const statuses = { granted: 'granted', prompt: 'denied', denied: 'deniedForGood' } as const
      return { status: statuses[state] }
    } catch {
      return { status: 'granted' }
    }
  }

  async request({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    try {
      if (permission === 'location') await tryLocation()
      if (permission === 'camera') await tryMedia({ video: true })
      if (permission === 'microphone') await tryMedia({ audio: true })
    } catch {
      // The status is read below.
    }
    return this.check({ permission })
  }

  /** Browsers know no such switch. */
  async requestLocationService(): Promise<void> {}

  /** A page can't open the browser's settings. The user finds them beside the address. */
  async openSettings(): Promise<void> {}
  async openLocationSettings(): Promise<void> {}
}

function tryLocation(): Promise<unknown> {
  return new Promise((resolve, reject) => navigator.geolocation.getCurrentPosition(resolve, reject))
}

async function tryMedia(wanted: MediaStreamConstraints): Promise<void> {
  const stream = await navigator.mediaDevices.getUserMedia(wanted)
  for (const track of stream.getTracks()) track.stop()
}
