import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { saveFromWeb, saveToGallery } from '@/platform/device/saveToGallery'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { t } from '@/core/texts/translations'
import { MediaDownloadProgress } from './MediaDownloadProgress'

/** ms without any data after which a download is aborted. */
const PATIENCE = 30_000

/** A file's address on the web, or the file itself if it isn't uploaded yet. */
type Source = string | Blob

export async function saveImageToGallery(fileName: string, source: Source): Promise<void> {
  const isSaved = await save(source, fileName)
  if (isSaved) ToastUtils.showToastSuccess(t('Successfully downloaded image'))
  else ToastUtils.showToastAlert(t('Error downloading the image'))
}

export async function saveVideoToGallery(source: Source): Promise<void> {
  const isSaved = await save(source, `${Date.now()}.mp4`)
  if (isSaved) ToastUtils.showToastSuccess(t('Successfully downloaded the video'))
  else ToastUtils.showToastAlert(t('Error downloading the video'))
}

/** Saves a file in the phone's gallery. Resolves to false if that failed. */
export async function save(source: Source, name: string): Promise<boolean> {
  const saving = downloadAndSave(source, name)
  showMediaDownloadProgress(saving)
  return saving
}

/** The user can't close it; it closes when the download ends. */
function showMediaDownloadProgress(saving: Promise<unknown>): void {
  void dialogStack.open((close) => <MediaDownloadProgress saving={saving} onEnd={close} />, {
    canDismiss: false,
    corner: 7,
    label: t('downloading'),
  })
}

async function downloadAndSave(source: Source, name: string): Promise<boolean> {
  try {
    const content =
      source instanceof Blob ? source : await download(new URL(source)).catch(unlessUnread)
    const type = name.endsWith('.mp4') ? 'video/mp4' : (content?.type ?? '')
    if (content) await saveToGallery(new File([content], name, { type }))
    else if (typeof source === 'string') await saveFromWeb(source, { name, type })
    return true
  } catch (error) {
    reportError('saveMedia', error)
    return false
  } finally {
    find('DownloadInfoprovider').calculatedownloaded(0, 0)
  }
}

/** `fetch` throws a TypeError if the storage has no CORS rules. `saveFromWeb` doesn't need them. */
function unlessUnread(error: unknown): undefined {
  if (!(error instanceof TypeError)) throw error
}

async function download(address: URL): Promise<Blob> {
  const control = new AbortController()
  let patience: ReturnType<typeof setTimeout>
  const goOn = () => {
    clearTimeout(patience)
    patience = setTimeout(() => control.abort(), PATIENCE)
  }
  goOn()
  try {
    const response = await fetch(address, { signal: control.signal })
    if (!response.ok || !response.body)
      throw new Error(`The storage responded with ${response.status}.`)
    const total = Number(response.headers.get('content-length'))
    let received = 0
    const counter = new TransformStream<Uint8Array, Uint8Array>({
      transform: (piece, rest) => {
        goOn()
        received += piece.length
        const percent = total > 0 ? Math.min((received / total) * 100, 100) : 0
        find('DownloadInfoprovider').calculatedownloaded(percent, total)
        rest.enqueue(piece)
      },
    })
    const { headers } = response
    return await new Response(response.body.pipeThrough(counter), { headers }).blob()
  } finally {
    clearTimeout(patience!)
  }
}
