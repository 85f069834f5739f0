import { findIfPresent } from '@/core/registry'

const POP = '/assets/sounds/pop-sound.wav'
const AT_ONCE = 10

/** The sound of a tap. Quick taps overlap. */
export class PopSounds {
  private readonly players: HTMLAudioElement[] = []
  private next = 0

  play(): void {
    const player = (this.players[this.next] ??= new Audio(POP))
    this.next = (this.next + 1) % AT_ONCE
    player.currentTime = 0
    start(player)
  }
}

/** Plays the sound of an emoji, if it has one. */
export function playEmojiSound(address: string | undefined): void {
  if (address) start(new Audio(address))
}

function start(player: HTMLAudioElement): void {
  player.play().catch((error: unknown) => {
    findIfPresent('Logger')?.log('warning', `playEmojiAudio error: ${String(error)}`)
  })
}
