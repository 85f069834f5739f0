import { action, observable } from 'mobx'
import { find } from '@/core/registry'
import type { Film } from './Film'
import type { FullScreenVideoArgs } from './FullScreenVideoArgs'

const BEFORE_PLAYING = 700
const CONTROLS_STAY = 3000

/** A video in full screen, with controls that hide after a while. */
export class FullScreenVideoController {
  @observable accessor showMediaControls = false
  readonly film: Film

  private starting?: ReturnType<typeof setTimeout>
  private hiding?: ReturnType<typeof setTimeout>

  constructor(readonly args: FullScreenVideoArgs) {
    this.film = find('Films').get(args.videoLink)
  }

  onInit(): void {
    void find('Films').prepare(this.film)
  }

  /** Called once the page has slid in. */
  onReady(): void {
    this.starting = setTimeout(() => this.film.play(), BEFORE_PLAYING)
  }

  onClose(): void {
    clearTimeout(this.starting)
    clearTimeout(this.hiding)
  }

  @action showControls(): void {
    this.showMediaControls = true
    clearTimeout(this.hiding)
    this.hiding = setTimeout(() => this.hideControls(), CONTROLS_STAY)
  }

  toggle(): void {
    clearTimeout(this.starting)
    if (this.film.isPlaying) this.film.pause()
    else this.film.play()
  }

  toggleSound(): void {
    this.film.setVolume(this.film.volume === 0 ? 0.5 : 0)
  }

  /** Seeking also starts a paused video. */
  seek(position: number): void {
    this.film.seek(position)
    this.film.play()
  }

  @action private hideControls(): void {
    this.showMediaControls = false
  }
}
