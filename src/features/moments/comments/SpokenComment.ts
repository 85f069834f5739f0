import { HeldVoice } from '@/features/media/voice/HeldVoice'

/** Both in seconds. */
const LONGEST = 8
const SHORTEST = 1
/** px that the finger has to slide to cancel the recording. */
const NEAR = 20

/** A voice comment while it is recorded. */
export class SpokenComment extends HeldVoice {
  private start = 0

  constructor() {
    super(LONGEST)
  }

  /** `distance` is in px from the side of the screen where text begins. */
  async hold(distance: number): Promise<void> {
    this.start = distance
    await this.press()
  }

  /** True if this has cancelled the recording. A finished one stays. */
  slide(distance: number): boolean {
    const isCancelled = this.isRecording && this.seconds < LONGEST && this.start - distance > NEAR
    if (isCancelled) void this.discard()
    return isCancelled
  }

  /** Resolves to undefined if the recording was too short. */
  async release(): Promise<File | undefined> {
    const spoken = await this.finish()
    return spoken && spoken.seconds >= SHORTEST ? spoken.recording : undefined
  }
}
