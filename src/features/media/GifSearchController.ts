import { action, observableRef } from 'mobx'
import { Latest } from '@/core/Latest'
import { t } from '@/core/texts/translations'
import { StateController } from '@/ui/controllers/StateController'
import { findGifs, type Gif } from './findGifs'

const TYPING_PAUSE = 300

/** The moving pictures that fit what is typed. */
export class GifSearchController extends StateController {
  @observableRef accessor gifs: readonly Gif[] = []
  private words = ''
  private pages = 0
  private isComplete = false
  private isLoading = false
  private readonly latest = new Latest()
  private typing?: ReturnType<typeof setTimeout>

  override onInit(): void {
    super.onInit()
    void this.initData()
  }

  override onClose(): void {
    super.onClose()
    clearTimeout(this.typing)
    this.latest.cancel()
  }

  override initData(): Promise<void> {
    this.keep([])
    this.pages = 0
    this.setBusy(true)
    return this.load()
  }

  /** No write changes them. */
  override reload(): void {}

  search(words: string): void {
    this.words = words.trim()
    clearTimeout(this.typing)
    this.typing = setTimeout(() => void this.initData(), TYPING_PAUSE)
  }

  /** Asked for at every step of a scroll. */
  async loadMore(): Promise<void> {
    if (this.viewState === 'idle' && !this.isComplete && !this.isLoading) await this.load()
  }

  private async load(): Promise<void> {
    const isLatest = this.latest.begin()
    this.isLoading = true
    try {
      const found = await findGifs(this.words, this.pages)
      if (!isLatest()) return
      this.pages++
      this.isComplete = found.length === 0
      this.keep([...this.gifs, ...found])
      if (this.gifs.length === 0) this.setEmpty()
      else this.setBusy(false)
    } catch {
      if (isLatest() && this.gifs.length === 0) this.fail()
    }
    // Whoever types on doesn't wait for what was asked before.
    if (isLatest()) this.isLoading = false
  }

  @action private keep(gifs: readonly Gif[]): void {
    this.gifs = gifs
  }

  @action private fail(): void {
    this.errorMessage = t('connection_error')
    this.viewState = 'error'
  }
}
