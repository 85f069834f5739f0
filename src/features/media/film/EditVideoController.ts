import { action, observable, observableRef, reaction } from 'mobx'
import { inBackground } from '@/core/inBackground'
import { find } from '@/core/registry'
import { reportError } from '@/core/reportError'
import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { internetLookUp } from '@/ui/dialogs/internetLookUp'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { pauseVoices } from '../voice/heard'
import { LARGEST_FILM, LARGEST_FILM_IN_WORDS } from './FilmPart'
import { FilmTrim, type TrimPart } from './FilmTrim'
import { mayDiscardRecording } from './mayDiscardRecording'
import { ReadyCut } from './ReadyCut'

export interface VideoEditorArguments {
  film: File
  /** A new recording, which isn't stored anywhere else. */
  isRecording?: boolean
}

/** The chosen part and, if there is one, its first frame. */
export interface EditedFilm {
  film: File
  cover?: File
}

/** ms without a change after which the chosen part is prepared. */
const EDGES_REST = 400

/** The video editor: plays and trims a video before it is sent. */
export class EditVideoController extends StateController {
  /** Undefined until the video has loaded. */
  @observableRef accessor trim: FilmTrim | undefined
  @observable accessor position = 0
  @observable accessor isPlaying = false
  @observable accessor volume = 1
  /** Whether the user is moving an edge. */
  @observable accessor isTrimming = false
  /** The last error. */
  @observable accessor message = ''
  /** The progress of the export, up to 1. Undefined while none runs. */
  @observable accessor progress: number | undefined

  private ready: ReadyCut | undefined
  private savedVolume = 0
  private frame = 0
  private player: HTMLVideoElement | undefined
  private readonly leaving = new AbortController()

  constructor(
    private readonly options: VideoEditorArguments,
    /** The editor's page, which may be covered when the video is ready. */
    private readonly page: object,
  ) {
    super()
  }

  get film(): File {
    return this.options.film
  }

  /** Asks for confirmation before a recording is discarded. */
  readonly mayLeave = async (): Promise<boolean> => {
    if (!this.options.isRecording) return true
    this.pause()
    return mayDiscardRecording()
  }

  /** Stops everything that still runs. */
  override onClose(): void {
    super.onClose()
    this.leaving.abort()
    cancelAnimationFrame(this.frame)
  }

  /** Called once the player has loaded the video. */
  @action open(player: HTMLVideoElement): void {
    this.player = player
    if (this.trim) return
    if (!Number.isFinite(player.duration)) return this.closeUnread()
    const trim = (this.trim = new FilmTrim(player.duration))
    this.atClose(
      reaction(
        () => [trim.start, trim.end],
        () => this.prepare(trim),
        { delay: EDGES_REST, fireImmediately: true },
      ),
    )
  }

  closeUnread(): void {
    ToastUtils.showToastWarning(t('invalidfile'))
    void find('Navigator').withdraw(this.page)
  }

  play(): void {
    pauseVoices()
    if (this.player) inBackground('EditVideoController.play', this.player.play())
  }

  pause(): void {
    this.player?.pause()
  }

  /** Called by the player, and at each frame while it plays. Repeats the chosen part. */
  @action follow(): void {
    const { player, trim } = this
    cancelAnimationFrame(this.frame)
    if (!player || !trim) return
    this.isPlaying = !player.paused
    this.position = player.currentTime
    if (!this.isPlaying) return
    // Players seek to the nearest key frame, which may be a little earlier.
    const isOutside = this.position >= trim.end || this.position < trim.start - 0.5
    if (isOutside) this.seek(trim.start)
    this.frame = requestAnimationFrame(() => this.follow())
  }

  @action seek(time: number): void {
    if (!this.player) return
    this.player.currentTime = time
    this.position = time
  }

  @action toggleSound(): void {
    if (this.volume === 0) this.volume = this.savedVolume
    else {
      this.savedVolume = this.volume
      this.volume = 0
    }
    if (this.player) this.player.volume = this.volume
  }

  @action beginTrim(): void {
    this.pause()
    this.isTrimming = true
  }

  /** Shows the frame at the moved edge. */
  moveTrim(part: TrimPart, time: number): void {
    this.trim?.move(part, time)
    if (this.trim) this.seek(part === 'end' ? this.trim.end : this.trim.start)
  }

  @action endTrim(): void {
    this.isTrimming = false
    if (this.trim) this.seek(this.trim.start)
  }

  /** Closes the page with the chosen part, compressed for sending. */
  async exportVideoToQuiroMoments(): Promise<void> {
    const { trim } = this
    const { signal } = this.leaving
    if (!trim) return
    this.pause()
    this.tell('')
    // On a slow connection the check below takes seconds.
    this.showProgress(0)
    try {
      if (!(await internetLookUp()) || signal.aborted) return
      ToastUtils.showToastInfo(t('compressing_video'))
      const ready = this.ready?.isOf(trim) ? this.ready : this.prepare(trim)
      // A prepared cut can be used once.
      this.ready = undefined
      const tellProgress = (share: number) => this.showProgress(share)
      const film = await ready.cut({ signal, tellProgress })
      await this.complete(film, await ready.cover)
    } catch (error) {
      if (signal.aborted) return
      reportError('EditVideoController.export', error)
      this.tell(t('Error on export video :('))
      ToastUtils.showToastAlert(this.message)
    } finally {
      this.showProgress(undefined)
    }
  }

  isFileSizeWithinLimit({ size }: Blob): boolean {
    const text = `===============video size: ${size / 1024 / 1024} MBS=================\n\n\n`
    find('Logger').log('info', text)
    return size <= LARGEST_FILM
  }

  private prepare({ start, end }: FilmTrim): ReadyCut {
    return (this.ready = new ReadyCut({ film: this.film, start, end }))
  }

  private async complete(film: File, cover: File | undefined): Promise<void> {
    if (!this.isFileSizeWithinLimit(film)) {
      ToastUtils.showToastWarning(t('file_size_cannot_more_than', { '@%': LARGEST_FILM_IN_WORDS }))
      return
    }
    if (this.leaving.signal.aborted) return
    const edited: EditedFilm = { film, cover }
    await find('Navigator').withdraw(this.page, edited)
  }

  @action private tell(message: string): void {
    this.message = message
  }

  /** In whole percent, so that the page isn't drawn more often. */
  @action private showProgress(share: number | undefined): void {
    this.progress = share && Math.floor(100 * share) / 100
  }
}
