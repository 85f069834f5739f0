import { action, observable, reaction } from 'mobx'
import { find } from '@/core/registry'
import type { Film } from './Film'

/** A film that only flies past needs no player. */
const REST = 150

/** A film on its card, which plays by itself as long as enough of it shows, if the user wants that. */
export class FilmInSight {
  /** How much of the card shows, from 0 to 1. */
  @observable private accessor share = 0
  private preparing?: ReturnType<typeof setTimeout>

  constructor(private readonly film: Film) {}

  follow(card: HTMLElement): () => void {
    const observer = new IntersectionObserver(
      (entries) => this.see(entries.at(-1)!.intersectionRatio),
      { threshold: [0.01, 0.3, 0.4, 0.7, 0.8, 1] },
    )
    observer.observe(card)
    const stops = [
      () => observer.disconnect(),
      () => clearTimeout(this.preparing),
      reaction(
        () => this.share > 0,
        (isSeen) => this.prepare(isSeen),
      ),
      reaction(
        () => find('Films').autoPlayVideos && this.film.isReady && wishAt(this.share),
        (wish) => {
          if (wish === 'play') this.film.play()
          else if (wish === 'pause') this.film.pause()
        },
      ),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }

  @action private see(share: number): void {
    this.share = share
  }

  /** Out of sight it is silent, however it was started. */
  private prepare(isSeen: boolean): void {
    clearTimeout(this.preparing)
    if (isSeen) this.preparing = setTimeout(() => void find('Films').prepare(this.film), REST)
    else this.film.pause()
  }
}

/** Between the steps a film goes on with what it does. */
function wishAt(share: number): 'play' | 'pause' | 'none' {
  if (share <= 0.3) return 'pause'
  return share < 0.4 || (share > 0.7 && share < 0.8) ? 'none' : 'play'
}
