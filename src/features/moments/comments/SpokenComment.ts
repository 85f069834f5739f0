import { HeldVoice } from '@/features/media/voice/HeldVoice'

/** In seconds, both. */
const LONGEST = 8
const SHORTEST = 1
/** Who slides the finger farther than this doesn't want to have said it. */
const NEAR = 20

/** A comment that is being spoken. */
export class SpokenComment extends HeldVoice {
  private start = 0

  constructor() {
    super(LONGEST)
  }

  /** The finger is so far away from the edge where the text begins. */
  async hold(distance: number): Promise<void> {
    this.start = distance
    await this.press()
  }

  /** True when that has thrown the recording away. What is complete stays. */
  slide(distance: number): boolean {
    const isCancelled = this.isRecording && this.seconds < LONGEST && this.start - distance > NEAR
    if (isCancelled) void this.discard()
    return isCancelled
  }

  /** Nothing when it was too short to say anything. */
  async release(): Promise<File | undefined> {
    const spoken = await this.finish()
    return spoken && spoken.seconds >= SHORTEST ? spoken.recording : undefined
  }
}
