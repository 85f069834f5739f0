import { action, observable, reaction } from 'mobx'
import { find } from '@/core/registry'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { Film } from './Film'

/** A film that only flies past needs no player. */
const REST = 150

/** A film on its card, which plays by itself as long as enough of it shows, if the user wants that. */
export class FilmInSight {
  /** How much of the card shows, from 0 to 1. */
  @observable private accessor share = 0
  private preparing?: ReturnType<typeof setTimeout>

  constructor(private readonly film: Film) {}

  /** A picture over the whole screen hides it too. */
  private get seen(): number {
    const isCovered = dialogStack.dialogs.some(({ form, isOpen }) => form === 'page' && isOpen)
    return isCovered ? 0 : this.share
  }

  follow(card: HTMLElement): () => void {
    const { film } = this
    const observer = new IntersectionObserver(
      (entries) => {
        const { isIntersecting, intersectionRatio } = entries.at(-1)!
        // Of the last line nobody sees a film, and no news comes when that goes too.
        this.see(isIntersecting ? intersectionRatio : 0)
      },
      { threshold: [0.01, 0.3, 0.4, 0.7, 0.8, 1] },
    )
    observer.observe(card)
    const stops = [
      () => observer.disconnect(),
      () => clearTimeout(this.preparing),
      reaction(
        () => this.seen > 0,
        (isSeen) => {
          clearTimeout(this.preparing)
          if (isSeen) this.preparing = setTimeout(() => void find('Films').prepare(film), REST)
          // Out of sight it is silent, however it was started.
          else if (film.isIn(card)) film.pause()
        },
      ),
      reaction(
        () => find('Films').autoPlayVideos && film.isReady && wishAt(this.seen),
        (wish) => {
          if (!film.isIn(card)) return
          if (wish === 'play') film.play()
          else if (wish === 'pause') film.pause()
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
}

/** Between the steps a film goes on with what it does. */
function wishAt(share: number): 'play' | 'pause' | 'none' {
  if (share <= 0.3) return 'pause'
  return share < 0.4 || (share > 0.7 && share < 0.8) ? 'none' : 'play'
}
