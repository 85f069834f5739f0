import { accountScope } from '@/core/accountScope'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import type { Path } from '@/platform/documents/documentTypes'
import { userSettingPath } from '@/platform/documents/paths'

/**
 * The debug log. The developers switch it on for a single user, and receive it once they switch it off.
 */
export class DebugLog {
  private isFollowing = false

  start(): void {
    const user = find('Session').fireStoreUserNo
    if (!user || this.isFollowing) return
    const flags = userSettingPath(user, 'debug_flags')
    const stop = find('Documents').follow(flags, (snapshot) => {
      if (snapshot.data) this.switch(snapshot.data.enableLogToFile === true)
      // While offline, the document only seems to be missing.
      else if (snapshot.isFromServer) this.createFlags(flags)
    })
    this.isFollowing = true
    accountScope.hold(() => {
      stop()
      this.isFollowing = false
    })
  }

  async upload(): Promise<void> {
    const file = find('LogToFile')
    const log = await file.read()
    if (!log) return
    const { success } = await find('ProfileService').uploadLogFile(log)
    if (success) await file.delete()
  }

  private createFlags(flags: Path): void {
    inBackground('DebugLog', find('Documents').merge(flags, { enableLogToFile: false }))
  }

  private switch(isEnabled: boolean): void {
    const file = find('LogToFile')
    if (file.enableLogToFile && !isEnabled) inBackground('DebugLog', this.upload())
    file.enableLogToFile = isEnabled
  }
}
