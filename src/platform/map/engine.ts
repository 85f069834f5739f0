import 'maplibre-gl/dist/maplibre-gl.css'
import './map.css'
import { Map, setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'

// Imported only when the first map opens: the engine is the largest piece of the app.
setWorkerUrl(workerUrl)

export { LngLat, NavigationControl } from 'maplibre-gl'
export { default as Supercluster } from 'supercluster'

let spare: Map | undefined

/** Making a map keeps a phone busy for a while. Whoever has time makes the next one here. */
export function prepareMap(): void {
  spare ??= makeMap()
}

/** A map that fills its parent, still without streets. */
export function mapIn(parent: HTMLElement): Map {
  const map = spare ?? makeMap()
  spare = undefined
  parent.append(map.getContainer())
  return map.resize()
}

function makeMap(): Map {
  const container = document.createElement('div')
  container.className = 'map-view'
  return new Map({ container, attributionControl: { compact: true, customAttribution: '' } })
}
