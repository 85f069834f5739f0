import { action, observable, reaction } from 'mobx'
import { find } from '@/core/registry'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import type { Film } from './Film'

/** ms for which a video has to be visible before it gets a player. */
const REST = 150

/** A video on its card. With autoplay on, it plays while enough of it is visible. */
export class FilmInSight {
  /** The visible part of the card, from 0 to 1. */
  @observable private accessor share = 0
  private preparing?: ReturnType<typeof setTimeout>

  constructor(private readonly film: Film) {}

  /** Also hidden by a picture in full screen. */
  private get seen(): number {
    const isCovered = dialogStack.dialogs.some(({ form, isOpen }) => form === 'page' && isOpen)
    return isCovered ? 0 : this.share
  }

  follow(card: HTMLElement): () => void {
    const { film } = this
    const observer = new IntersectionObserver(
      (entries) => {
        const { isIntersecting, intersectionRatio } = entries.at(-1)!
        // The last pixels count as hidden: the observer doesn't report when they go.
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
          // Hidden videos pause, also those that the user has started.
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

/** Between these shares the video keeps its state. */
function wishAt(share: number): 'play' | 'pause' | 'none' {
  if (share <= 0.3) return 'pause'
  return share < 0.4 || (share > 0.7 && share < 0.8) ? 'none' : 'play'
}
