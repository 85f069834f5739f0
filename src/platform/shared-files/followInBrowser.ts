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

/** A browser shares nothing with a page, so that a server's page stands for the other app. */
export const follow: FollowSharedFiles = (tell) => {
  const address = environment('SHARED_FILES_URL')
  if (!address) return () => {}
  const url = new URL(address)
  url.searchParams.set('owner', find('Session').userModel?.fullname ?? '')
  let line: WebSocket
  let again: ReturnType<typeof setTimeout> | undefined
  const open = () => {
    line = new WebSocket(url)
    line.addEventListener('message', ({ data }: MessageEvent<string>) => {
      const files = JSON.parse(data) as Announcement[]
      const server = address.replace(/^ws/, 'http')
      const announced = files.map(({ path, ...file }) => {
        return { ...file, address: new URL(path, server).href }
      })
      inBackground('listenShareMediaFiles()', readAll(announced).then(tell))
    })
    line.onclose = () => (again = setTimeout(open, PAUSE))
  }
  open()
  return () => {
    line.onclose = null
    clearTimeout(again)
    line.close()
  }
}
