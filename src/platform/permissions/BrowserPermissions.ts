import type { Permission, PermissionStatus, PhonePermissions } from './PhonePermissions'

const askedByBrowsers: Partial<Record<Permission, PermissionName>> = {
  location: 'geolocation',
  camera: 'camera' as PermissionName,
  microphone: 'microphone' as PermissionName,
}

/** A browser asks for few things; what it doesn't know counts as granted. */
export class BrowserPermissions implements PhonePermissions {
  async check({ permission }: { permission: Permission }): Promise<{ status: PermissionStatus }> {
    const name = askedByBrowsers[permission]
    if (!name) return { status: 'granted' }
    try {
      const { state } = await navigator.permissions.query({ name })
      // A browser that was told "no" doesn't ask again.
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
      // The answer below says what came of it.
    }
    return this.check({ permission })
  }

  /** No page can open a browser's settings; the user finds them beside the address. */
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
