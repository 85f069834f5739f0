import 'maplibre-gl/dist/maplibre-gl.css'
import './map.css'
import { Map, setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'

// Import this file only when a map is needed: the engine is the largest part of the app.
setWorkerUrl(workerUrl)

export { LngLat, NavigationControl } from 'maplibre-gl'
export { default as Supercluster } from 'supercluster'

let spare: Map | undefined

/** Creates the next map in advance, since that keeps a phone busy. Call it when the phone is idle. */
export function prepareMap(): void {
  if (spare) return
  const container = makeContainer()
  container.classList.add('map-spare')
  document.body.append(container)
  spare = makeMap(container)
}

/** A map that fills its parent, still without streets. */
export function mapIn(parent: HTMLElement): Map {
  const map = spare ?? makeMap(makeContainer())
  spare = undefined
  const container = map.getContainer()
  container.classList.remove('map-spare')
  parent.append(container)
  fit(map)
  return map
}

function makeContainer(): HTMLElement {
  const container = document.createElement('div')
  container.className = 'map-view'
  return container
}

function makeMap(container: HTMLElement): Map {
  return new Map({
    container,
    attributionControl: { compact: true, customAttribution: '' },
    // The engine would also resize a map that is covered, and again when the user returns to it.
    trackResize: false,
  })
}

/**
 * Resizes a map only if needed, since that takes as long as creating one. While it is covered, both it
 * and its canvas measure 0 × 0.
 */
export function fit(map: Map): void {
  const { clientWidth, clientHeight } = map.getCanvas()
  const container = map.getContainer()
  if (clientWidth !== container.clientWidth || clientHeight !== container.clientHeight)
    map.resize().redraw()
}
