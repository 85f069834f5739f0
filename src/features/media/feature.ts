import { provide } from '@/core/registry'
import { DownloadInfoprovider } from './saving/DownloadInfoprovider'

export function provideMedia(): void {
  provide('DownloadInfoprovider', () => new DownloadInfoprovider())
}
