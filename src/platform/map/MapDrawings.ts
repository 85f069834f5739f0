import type { GeoJSONSource, Map as Engine } from 'maplibre-gl'
import type { Feature } from 'geojson'
import { normalised, type LatLng } from './LatLng'

export interface MapCircle {
  id: string
  middle: LatLng
  /** In metres. */
  radius: number
  fill?: string
  line?: string
  lineWidth?: number
}

export interface MapPath {
  id: string
  points: LatLng[]
  colour: string
  width?: number
}

/** The circles and paths on one map, which lie below its markers. */
export class MapDrawings {
  private readonly circles = new Map<string, MapCircle>()
  private readonly paths = new Map<string, MapPath>()
  private isWaiting = false
  /** Nothing can be drawn before the first style is loaded. */
  private hasGround = false

  constructor(private readonly engine: Engine) {
    // A new style removes all layers that aren't its own.
    engine.on('style.load', () => this.addLayers())
  }

  setCircle(circle: MapCircle): void {
    this.circles.set(circle.id, circle)
    this.draw()
  }

  removeCircle(id: string): void {
    if (this.circles.delete(id)) this.draw()
  }

  clearCircles(): void {
    this.circles.clear()
    this.draw()
  }

  setPath(path: MapPath): void {
    this.paths.set(path.id, path)
    this.draw()
  }

  clearPaths(): void {
    this.paths.clear()
    this.draw()
  }

  /** Combines changes that are made at the same time into one redraw. */
  private draw(): void {
    if (this.isWaiting || !this.hasGround) return
    this.isWaiting = true
    queueMicrotask(() => {
      this.isWaiting = false
      void this.engine.getSource<GeoJSONSource>('drawings')?.setData(this.shapes())
    })
  }

  private addLayers(): void {
    this.hasGround = true
    this.engine.addSource('drawings', { type: 'geojson', data: this.shapes() })
    this.engine.addLayer({
      id: 'drawn-areas',
      type: 'fill',
      source: 'drawings',
      filter: ['has', 'fill'],
      paint: { 'fill-color': ['get', 'fill'], 'fill-antialias': false },
    })
    this.engine.addLayer({
      id: 'drawn-lines',
      type: 'line',
      source: 'drawings',
      filter: ['has', 'line'],
      paint: { 'line-color': ['get', 'line'], 'line-width': ['get', 'lineWidth'] },
    })
  }

  private shapes(): { type: 'FeatureCollection'; features: Feature[] } {
    const circles = [...this.circles.values()].map(
      ({ middle, radius, fill, line, lineWidth = 1 }): Feature => ({
        type: 'Feature',
        properties: { ...(fill && { fill }), ...(line && { line, lineWidth }) },
        geometry: { type: 'Polygon', coordinates: [outline(normalised(middle), radius)] },
      }),
    )
    const paths = [...this.paths.values()]
      .filter(({ points }) => points.length > 1)
      .map(({ points, colour, width = 6 }): Feature => ({
        type: 'Feature',
        properties: { line: colour, lineWidth: width },
        geometry: {
          type: 'LineString',
          coordinates: points.map(normalised).map((at) => [at.longitude, at.latitude]),
        },
      }))
    return { type: 'FeatureCollection', features: [...circles, ...paths] }
  }
}

function outline({ latitude, longitude }: LatLng, radius: number): [number, number][] {
  const high = radius / 111_195
  const wide = high / Math.max(0.01, Math.cos((latitude * Math.PI) / 180))
  return Array.from({ length: 65 }, (_, i) => {
    const angle = (i / 64) * 2 * Math.PI
    return [longitude + wide * Math.cos(angle), latitude + high * Math.sin(angle)]
  })
}
