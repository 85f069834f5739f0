import { useCallback } from 'react'
import type { Film } from './Film'

/** Shows a video, while no newer `FilmScreen` does. */
export function FilmScreen({ film, className }: { film: Film; className?: string }) {
  const show = useCallback((screen: HTMLDivElement) => film.showOn(screen), [film])
  return <div ref={show} className={className} />
}
