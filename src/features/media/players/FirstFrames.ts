import { accountScope } from '@/core/accountScope'
import { wait } from '@/core/wait'
import { playFrom } from './playFrom'

/** Each film is opened only for its first picture, and so many at once. */
const MOST_PLAYERS = 2
const MOST_KEPT = 40
/** The longer side, as large as a bubble is on a sharp screen. */
const SIZE = 640
const PATIENCE = 20_000

interface Wish {
  name: string
  source: string | Blob
  signal: AbortSignal
  tell: (frame: ImageBitmap) => void
}

/** How films begin: the picture that stands for a film where it doesn't play. */
class FirstFrames {
  private readonly kept = new Map<string, ImageBitmap>()
  private wishes: Wish[] = []
  private players = 0

  constructor() {
    accountScope.whenClosing(() => this.kept.clear())
  }

  /** The picture, if it was drawn before. */
  peek(name: string): ImageBitmap | undefined {
    return this.kept.get(name)
  }

  /**
   * Tells the picture of a film, from the web or on the phone, once there is one. The answer takes
   * the wish back.
   */
  follow(name: string, source: string | Blob, tell: (frame: ImageBitmap) => void): () => void {
    const control = new AbortController()
    const { signal } = control
    // What came into sight last is seen now.
    this.wishes.unshift({ name, source, signal, tell })
    this.work()
    return () => control.abort()
  }

  private work(): void {
    if (this.players >= MOST_PLAYERS) return
    this.wishes = this.wishes.filter(({ signal }) => !signal.aborted)
    const wish = this.wishes.shift()
    if (!wish) return
    this.players++
    void this.fulfil(wish).finally(() => {
      this.players--
      this.work()
    })
  }

  /** A film that can't be opened has no picture. */
  private async fulfil({ name, source, signal, tell }: Wish): Promise<void> {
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
  // With less than that, some browsers have no picture to give before the film plays.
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

/** A busy browser has the picture only some moments after it has told that the film is there. */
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
