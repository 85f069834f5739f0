import { t } from '@/core/texts/translations'
import { maxFileSizeMb } from '@/features/chat/chatLimits'

const MEGABYTE = 1_000_000

/** Tells the user that a file is too large to be sent; nothing when it isn't. */
export function fileSizeError({ size }: Blob): string | undefined {
  if (size <= maxFileSizeMb * MEGABYTE) return undefined
  const megabytes = Math.round(size / MEGABYTE)
  return `${t('maxfilesize')} ${maxFileSizeMb}MB\n\n${t('selectedfilesize')} ${megabytes}MB`
}
