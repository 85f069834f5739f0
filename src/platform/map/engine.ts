import 'maplibre-gl/dist/maplibre-gl.css'
import './map.css'
import { setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'

// Imported only when the first map opens: the engine is the largest piece of the app.
setWorkerUrl(workerUrl)

export { LngLat, Map, NavigationControl } from 'maplibre-gl'
export { default as Supercluster } from 'supercluster'
