import { action, observable } from 'mobx'

declare module '@/core/registry' {
  interface Registered {
    DownloadInfoprovider: DownloadInfoprovider
  }
}

/** How far the download of a picture or video to the phone's gallery is; zeros when none runs. */
export class DownloadInfoprovider {
  @observable accessor totalSizeBytes = 0
  @observable accessor downloadedPercent = 0

  @action calculatedownloaded(percent: number, totalSize: number): void {
    this.downloadedPercent = percent
    this.totalSizeBytes = totalSize
  }
}
