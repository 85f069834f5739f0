import { action, computed, observable } from 'mobx'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { heard } from './heard'

/** Plays one sound: a voice message, an alarm or a spoken comment. */
export class SoundPlayerXController {
  @observable accessor state: 'stopped' | 'playing' | 'paused' = 'stopped'
  @observable accessor isLoading = false
  /** In seconds, as is `duration`. */
  @observable accessor position = 0
  @observable accessor duration = 0

  private readonly engine = new Audio()
  private ownAddress?: string

  constructor(
    /** With a name, playback continues after the player is unmounted. */
    readonly name?: string,
  ) {
    const { engine } = this
    engine.preload = 'metadata'
    engine.onloadedmetadata = engine.ondurationchange = () => this.measure()
    engine.ontimeupdate = () => this.move()
    engine.onplaying = () => this.show('playing')
    engine.onpause = () => this.show(engine.ended ? 'stopped' : 'paused')
    engine.onended = () => this.show('stopped')
  }

  /** Takes a web address or a local copy. Ignored until the current sound has ended. */
  updateUrl(source: string | Blob): void {
    if (this.state !== 'stopped') return
    this.forgetAddress()
    if (source instanceof Blob) this.ownAddress = URL.createObjectURL(source)
    this.engine.src = this.ownAddress ?? (source as string)
  }

  /** The share that has been played, from 0 to 1. */
  @computed get progress(): number {
    if (this.state === 'stopped' || this.duration === 0) return 0
    return Math.min(this.position / this.duration, 1)
  }

  async playOrPause(): Promise<void> {
    if (this.state === 'playing') return this.pause()
    if (heard.player !== this) heard.player?.pause()
    heard.player = this
    this.wait(true)
    // After a failed load, as when offline, `play` would fail until the sound is loaded again.
    if (this.engine.error) this.engine.load()
    try {
      await this.engine.play()
    } catch (error) {
      this.wait(false)
      // Pausing while the sound still loads aborts `play`, which is no failure.
      if (error instanceof Error && error.name === 'AbortError') return
      reportError('SoundPlayerXController.play', error)
      ToastUtils.showToastAlert(t('trylater'))
    }
  }

  pause(): void {
    this.engine.pause()
  }

  /** Called when the player is unmounted. */
  leave(): void {
    if (!this.name || this.state !== 'playing') this.close()
  }

  close(): void {
    this.engine.pause()
    this.show('stopped')
    this.engine.removeAttribute('src')
    this.engine.load()
    this.forgetAddress()
    if (heard.player === this) heard.player = undefined
  }

  private forgetAddress(): void {
    if (this.ownAddress) URL.revokeObjectURL(this.ownAddress)
    this.ownAddress = undefined
  }

  @action private wait(isLoading: boolean): void {
    this.isLoading = isLoading
  }

  @action private show(state: 'stopped' | 'playing' | 'paused'): void {
    this.state = state
    this.isLoading = false
  }

  @action private move(): void {
    this.position = this.engine.currentTime
  }

  @action private measure(): void {
    const { duration } = this.engine
    this.duration = Number.isFinite(duration) ? duration : 0
  }
}
