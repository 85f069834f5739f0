import { t } from '@/core/texts/translations'

/** MB, for files in chats and their warnings. */
const maxFileSizeMb = 60
const MEGABYTE = 1_000_000

/** The error text for a file that is too large to be sent. */
export function fileSizeError({ size }: Blob): string | undefined {
  if (size <= maxFileSizeMb * MEGABYTE) return undefined
  const megabytes = Math.round(size / MEGABYTE)
  return `${t('maxfilesize')} ${maxFileSizeMb}MB\n\n${t('selectedfilesize')} ${megabytes}MB`
}
