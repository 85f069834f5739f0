import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { MapHandle, type MapSettings } from './MapHandle'

export interface MapViewProps extends MapSettings {
  /** The map is ready for markers and camera movements. */
  onReady: (map: MapHandle) => void
  onClosed: (map: MapHandle) => void
  onFailed?: (reason: unknown) => void
  /** The markers are still loading, and the streets wait for them. */
  isLoading?: boolean
}

/**
 * A map that fills its parent. `start` is only used when it opens; callbacks may change at any time.
 */
export function MapView(props: MapViewProps) {
  const container = useRef<HTMLDivElement>(null)
  const latest = useRef(props)
  useLayoutEffect(() => {
    latest.current = props
  })

  const { styleUrl, terrainStyleUrl, isLoading } = props
  const [map, setMap] = useState<MapHandle>()
  useEffect(() => {
    if (!isLoading) void map?.showStreets()
  }, [map, isLoading])
  useEffect(() => {
    let isGone = false
    let shown: MapHandle | undefined
    MapHandle.open(container.current!, {
      styleUrl,
      terrainStyleUrl,
      start: latest.current.start,
      covers: () => latest.current.covers?.() ?? [],
      onTap: (position) => latest.current.onTap?.(position),
      onMove: (camera, isByUser) => latest.current.onMove?.(camera, isByUser),
      onIdle: (camera) => latest.current.onIdle?.(camera),
    }).then(
      (opened) => {
        if (isGone) return opened.close()
        shown = opened
        setMap(opened)
        latest.current.onReady(opened)
      },
      (reason: unknown) => latest.current.onFailed?.(reason),
    )
    return () => {
      isGone = true
      if (!shown) return
      latest.current.onClosed(shown)
      shown.close()
    }
  }, [styleUrl, terrainStyleUrl])

  return <div ref={container} style={{ width: '100%', height: '100%', background: '#F8F7F9' }} />
}
