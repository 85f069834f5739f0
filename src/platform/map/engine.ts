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
  // Resize only if needed, since that takes as long as creating a map.
  const { clientWidth, clientHeight } = map.getCanvas()
  const isFitting = clientWidth === parent.clientWidth && clientHeight === parent.clientHeight
  return isFitting ? map : map.resize()
}

function makeContainer(): HTMLElement {
  const container = document.createElement('div')
  container.className = 'map-view'
  return container
}

function makeMap(container: HTMLElement): Map {
  return new Map({ container, attributionControl: { compact: true, customAttribution: '' } })
}
