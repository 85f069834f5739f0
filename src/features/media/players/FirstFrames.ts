import { accountScope } from '@/core/accountScope'
import { wait } from '@/core/wait'
import { playFrom } from './playFrom'

/** The most videos that are opened at the same time to read their first frames. */
const MOST_PLAYERS = 2
const MOST_KEPT = 40
/** px of the longer side, enough for a chat bubble on a high-resolution screen. */
const SIZE = 640
const PATIENCE = 20_000

interface FrameRequest {
  name: string
  source: string | Blob
  signal: AbortSignal
  tell: (frame: ImageBitmap) => void
}

/** Loads and caches the first frames of videos, which are shown where a video doesn't play. */
class FirstFrames {
  private readonly kept = new Map<string, ImageBitmap>()
  private requests: FrameRequest[] = []
  private players = 0

  constructor() {
    accountScope.whenClosing(() => this.kept.clear())
  }

  /** The frame, if it is cached. */
  peek(name: string): ImageBitmap | undefined {
    return this.kept.get(name)
  }

  /**
   * Calls `tell` once the first frame of a video, from the web or the phone, is available. Returns a
   * function that cancels this.
   */
  follow(name: string, source: string | Blob, tell: (frame: ImageBitmap) => void): () => void {
    const control = new AbortController()
    const { signal } = control
    // The newest first, since the user has just scrolled to it.
    this.requests.unshift({ name, source, signal, tell })
    this.work()
    return () => control.abort()
  }

  private work(): void {
    if (this.players >= MOST_PLAYERS) return
    this.requests = this.requests.filter(({ signal }) => !signal.aborted)
    const request = this.requests.shift()
    if (!request) return
    this.players++
    void this.load(request).finally(() => {
      this.players--
      this.work()
    })
  }

  /** Never calls `tell` if the video can't be opened. */
  private async load({ name, source, signal, tell }: FrameRequest): Promise<void> {
    const frame = this.kept.get(name) ?? (await drawFirst(source, signal).catch(() => undefined))
    if (!frame) return
    this.keep(name, frame)
    if (!signal.aborted) tell(frame)
  }

  private keep(name: string, frame: ImageBitmap): void {
    this.kept.delete(name)
    this.kept.set(name, frame)
    if (this.kept.size > MOST_KEPT) this.kept.delete(this.kept.keys().next().value!)
  }
}

export const firstFrames = new FirstFrames()

async function drawFirst(source: string | Blob, signal: AbortSignal): Promise<ImageBitmap> {
  const player = document.createElement('video')
  player.muted = true
  player.playsInline = true
  // With `metadata`, some browsers have no frame before the video plays.
  player.preload = 'auto'
  const stop = playFrom(player, source)
  try {
    await new Promise((resolve, reject) => {
      player.onloadeddata = resolve
      player.onerror = reject
      signal.addEventListener('abort', reject)
      setTimeout(reject, PATIENCE)
    })
    return await draw(player)
  } finally {
    stop()
  }
}

/** A busy browser may have the frame only some moments after `loadeddata`. */
async function draw(player: HTMLVideoElement, tries = 40): Promise<ImageBitmap> {
  const { videoWidth: width, videoHeight: height } = player
  const scale = Math.min(1, SIZE / Math.max(width, height))
  try {
    return await createImageBitmap(player, {
      resizeWidth: Math.max(1, Math.round(width * scale)),
      resizeHeight: Math.max(1, Math.round(height * scale)),
    })
  } catch (error) {
    if (tries === 1) throw error
    await wait(50)
    return draw(player, tries - 1)
  }
}
