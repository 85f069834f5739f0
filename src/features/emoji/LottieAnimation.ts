import { DotLottie } from '@lottiefiles/dotlottie-web'
import playerAddress from '@lottiefiles/dotlottie-web/dotlottie-player.wasm?url'
import { find } from '@/core/registry'
import { isCalm } from '@/platform/device/isCalm'

DotLottie.setWasmUrl(new URL(playerAddress, document.baseURI).href)

/** Canvas size in px, twice that of the largest copy on screen. */
const SIZE = 200

/** One player for each animation file, which draws on all canvases that show it. */
export class LottieAnimation {
  private static readonly playing = new Map<string, LottieAnimation>()

  private readonly frame = new OffscreenCanvas(SIZE, SIZE)
  private readonly canvases = new Set<HTMLCanvasElement>()
  private player?: DotLottie
  readonly loaded: Promise<void>

  /** Draws the animation on a canvas until `end` is called. */
  static show(address: string, canvas: HTMLCanvasElement) {
    const animation = this.playing.get(address) ?? new LottieAnimation(address)
    this.playing.set(address, animation)
    canvas.width = canvas.height = SIZE
    animation.canvases.add(canvas)
    // A paused animation draws no new frame for this canvas.
    animation.draw()
    return { loaded: animation.loaded, end: () => animation.leave(canvas) }
  }

  private constructor(private readonly address: string) {
    this.loaded = this.load()
  }

  leave(canvas: HTMLCanvasElement): void {
    this.canvases.delete(canvas)
    if (this.canvases.size > 0) return
    LottieAnimation.playing.delete(this.address)
    this.player?.destroy()
  }

  private async load(): Promise<void> {
    const bounds = { width: SIZE, height: SIZE }
    const src = await find('CustomCacheManager').load(this.address, bounds)
    if (this.canvases.size === 0) return
    const player = new DotLottie({
      src,
      canvas: this.frame,
      loop: true,
      autoplay: !isCalm(),
      renderConfig: { autoResize: false, freezeOnOffscreen: false, devicePixelRatio: 1 },
    })
    this.player = player
    player.addEventListener('render', () => this.draw())
    await new Promise<void>((resolve, reject) => {
      player.addEventListener('load', () => resolve())
      player.addEventListener('loadError', ({ error }) => reject(error))
    })
  }

  private draw(): void {
    for (const canvas of this.canvases) {
      const context = canvas.getContext('2d')!
      context.clearRect(0, 0, SIZE, SIZE)
      context.drawImage(this.frame, 0, 0)
    }
  }
}
