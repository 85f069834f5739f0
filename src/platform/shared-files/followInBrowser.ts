import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { environment } from '../environment'
import { readAll, type FollowSharedFiles } from './SharedFiles'

interface Announcement {
  name: string
  mimeType: string
  path: string
}

const PAUSE = 5000

/** Browsers can't share files with a page, so a page of the local cloud plays the other app. */
export const follow: FollowSharedFiles = (tell) => {
  const address = environment('SHARED_FILES_URL')
  if (!address) return () => {}
  const url = new URL(address)
  url.searchParams.set('owner', find('Session').userModel?.fullname ?? '')
  let channel: WebSocket
  let again: ReturnType<typeof setTimeout> | undefined
  const open = () => {
    channel = new WebSocket(url)
    channel.addEventListener('message', ({ data }: MessageEvent<string>) => {
      const files = JSON.parse(data) as Announcement[]
      const server = address.replace(/^ws/, 'http')
      const announced = files.map(({ path, ...file }) => {
        return { ...file, address: new URL(path, server).href }
      })
      inBackground('followInBrowser', readAll(announced).then(tell))
    })
    channel.onclose = () => (again = setTimeout(open, PAUSE))
  }
  open()
  return () => {
    channel.onclose = null
    clearTimeout(again)
    channel.close()
  }
}
