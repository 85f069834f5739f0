import { action, computed, observable, observableRef } from 'mobx'
import { find } from '@/core/registry'
import { t } from '@/core/texts/translations'
import type { Emoji } from '@/features/emoji/Emoji'
import { prepareRecorder } from '@/features/media/voice/HeldVoice'
import { minutesAndSeconds } from '@/features/media/voice/minutesAndSeconds'
import { haptics } from '@/platform/device/haptics'
import { StateController } from '@/ui/controllers/StateController'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { audiowavesOf, emojiComment, MOST_EMOJI, MOST_WAVES, readComment } from '../readComment'
import type { QuiroMomentsModel } from '../records/QuiroMomentsModel'
import { charactersOf } from './charactersOf'
import { CommentSender, type CommentSubject } from './CommentSender'
import { SpokenComment } from './SpokenComment'

const MOST_CHARACTERS = 16

export type CommentType = 'text' | 'emoji' | 'voice'

/** A comment while it is written or recorded, until the server has it. */
export class QuiroMomentsCommentController extends StateController {
  @observable accessor newCommentType: CommentType = 'text'
  @observable accessor text = ''
  /** The addresses of their pictures. */
  @observableRef accessor emojiis: readonly string[] = []
  @observableRef accessor recordedFile: File | undefined
  /** The comment is being sent, so another tap does nothing. */
  @observable accessor isLoading = false
  @observable accessor isSent = false
  /** Sending has failed. The comment is kept. */
  @observable accessor hasFailed = false

  readonly voice = new SpokenComment()
  private readonly sender: CommentSender

  constructor(
    private readonly post: QuiroMomentsModel,
    private readonly subject: CommentSubject = {},
  ) {
    super()
    this.sender = new CommentSender(post, subject)
    const { comment = '' } = subject.selectedCommentToEdit ?? {}
    const body = readComment(comment)
    if (body.kind === 'emoji') {
      this.newCommentType = 'emoji'
      this.emojiis = body.urls
    } else this.text = comment
  }

  /** The label of the text field. */
  get label(): string {
    const { parentName } = this.subject
    return parentName ? t('reply_to', { '@%': parentName }) : t('ShoutOut')
  }

  override onReady(): void {
    prepareRecorder()
  }

  override onClose(): void {
    super.onClose()
    void this.voice.discard()
  }

  @computed get remainingCharacters(): number {
    if (this.newCommentType === 'emoji') return MOST_EMOJI - this.emojiis.length
    return MOST_CHARACTERS - charactersOf(this.text).length
  }

  /** The field can close: the comment was sent, or the post was deleted. */
  get isOver(): boolean {
    return this.isSent || find('Posts').get(this.post.id) === undefined
  }

  /** The unused part of the limit, from 0 to 1. */
  @computed get circularProgressValue(): number {
    const most = this.newCommentType === 'emoji' ? MOST_EMOJI : MOST_CHARACTERS
    return this.remainingCharacters / most
  }

  /** Every second level is enough for the small wave of a comment. */
  get shortenedAudioWaves(): string {
    const levels = this.voice.levels.filter((_, place) => place % 2 === 0)
    return audiowavesOf(levels.slice(0, MOST_WAVES))
  }

  get recordingTime(): string {
    return minutesAndSeconds(this.voice.seconds)
  }

  @action displayTextField(): void {
    this.newCommentType = 'text'
  }

  @action displayEmojis(): void {
    this.newCommentType = 'emoji'
  }

  /** Text that an input method still composes isn't cut yet. */
  @action onChanged(text: string, isComposing = false): void {
    if (this.isLoading || this.newCommentType === 'voice') return
    this.text = isComposing ? text : shorten(text)
  }

  /** Counts the emoji, since the keyboard lists the most used ones first. */
  @action async onEmojiTap({ url }: Emoji): Promise<void> {
    if (!url || this.isLoading || this.emojiis.length >= MOST_EMOJI) return
    this.emojiis = [...this.emojiis, url]
    await find('EmojiController').updateEmojiCount(url)
  }

  @action onBackspaceTap(): void {
    if (!this.isLoading) this.emojiis = this.emojiis.slice(0, -1)
  }

  @action onLongPressStart(distance: number): void {
    haptics.heavy()
    find('Films').pause()
    void this.voice.hold(distance)
    // Not while the system asks for the microphone permission.
    if (this.voice.isRecording) this.newCommentType = 'voice'
  }

  onLongPressMoveUpdate(distance: number): void {
    if (this.voice.slide(distance)) this.resetVoiceDependicies()
  }

  async onLongPressEnd(): Promise<void> {
    if (this.newCommentType !== 'voice') return
    haptics.heavy()
    await this.whileLoading(async () => {
      this.keepRecording(await this.voice.release())
      if (this.recordedFile) await this.addComment()
      else this.resetVoiceDependicies()
    })
  }

  @action resetVoiceDependicies(): void {
    void this.voice.discard()
    this.recordedFile = undefined
    this.newCommentType = 'text'
  }

  isNewCommentValid(): boolean {
    if (this.newCommentType === 'voice') return this.recordedFile !== undefined
    return this.newCommentType === 'emoji' ? this.emojiis.length > 0 : this.text.trim() !== ''
  }

  async onConfirmTap(): Promise<void> {
    if (this.isNewCommentValid()) await this.whileLoading(() => this.addComment())
  }

  /** A dialog would close the keyboard. */
  protected override onResponseError(message: string): void {
    ToastUtils.showToastWarning(message)
  }

  protected override onDioError(): void {
    ToastUtils.showToastWarning(t('error'))
  }

  private async addComment(): Promise<void> {
    const { newCommentType: type, emojiis, recordedFile, shortenedAudioWaves } = this
    const said = {
      text: { type: 'textComment', comment: this.written },
      emoji: { type: 'emojiComment', comment: emojiComment(emojiis) },
      voice: { type: 'voiceComment', voiceComment: recordedFile, audiowaves: shortenedAudioWaves },
    } as const
    const entity = await this.sender.send(said[type])
    const isSent = this.checkEntity(entity)
    if (isSent) {
      haptics.heavy()
      await find('Posts').updatePost(this.post.id ?? 0)
    }
    this.end(isSent, !isSent && !entity.isOver)
    // The post or the comment may have been deleted elsewhere.
    if (entity.isRefused) void find('Posts').updatePost(this.post.id ?? 0)
  }

  /** An old comment may exceed the limit as long as it isn't changed. */
  private get written(): string {
    const isUnchanged = this.text === this.subject.selectedCommentToEdit?.comment
    return (isUnchanged ? this.text : shorten(this.text)).trim()
  }

  private async whileLoading(work: () => Promise<void>): Promise<void> {
    if (this.isLoading) return
    this.setLoading(true)
    try {
      await work()
    } finally {
      this.setLoading(false)
    }
  }

  @action private setLoading(isLoading: boolean): void {
    this.isLoading = isLoading
  }

  @action private keepRecording(recording?: File): void {
    this.recordedFile = recording
  }

  @action private end(isSent: boolean, hasFailed: boolean): void {
    Object.assign(this, { isSent, hasFailed })
  }
}

const shorten = (text: string) => charactersOf(text).slice(0, MOST_CHARACTERS).join('')
