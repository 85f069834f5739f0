import type { LatLng } from '@/platform/map/LatLng'
import type { MapController } from '@/ui/map/MapController'
import { drawingMarker } from '@/ui/map/markerImages'
import { placeDrawing } from '../places/placeDrawing'
import type { LocationHistoryModel } from '../records/LocationHistoryModel'
import { positionOf } from './positionOf'

/** Replaces the content of the map by a day's route and the smart locations on it. */
export function drawDay(map: MapController, points: readonly LocationHistoryModel[]): void {
  map.clearMarker()
  map.clearCircle()
  map.clearPolylines()

  const tags = points.flatMap(({ geolocationtags }) => geolocationtags)
  // One place of each category is enough for orientation.
  for (const [category, tag] of new Map(tags.map((one) => [one.categoryid, one]))) {
    const position = positionOf(tag)
    // The marker stands above the place, so it doesn't cover the points there.
    const marker = { icon: drawingMarker(placeDrawing(category)), anchor: 'bottom' as const }
    if (position) map.addCustomMarker(true, position, `SMART-${category}`, marker)
  }

  const way = points.flatMap((point) => positionOf(point) ?? [])
  way.forEach((position, index) => {
    map.addCustomMarker(true, position, `${index}`, markerAt(way, index))
  })
  if (way.length > 1) map.addPolyline('#A85BE3', 'way', way)

  const ids = map.getMarkerList().map(({ id }) => id)
  if (ids.length === 0) return
  const shown = ids.length === 1 ? ids : ids.filter((id) => !id.startsWith('SMART-'))
  void map.moveCameraWithinBounds(shown)
}

function markerAt(way: readonly LatLng[], index: number) {
  if (index === 0) return { icon: drawingMarker('map-start'), order: 2 }
  if (index === way.length - 1) return { icon: drawingMarker('map-end'), order: 2 }
  const turn = heading(way[index]!, way[index + 1]!)
  return { icon: drawingMarker('map-arrow'), turn, order: 1 }
}

/** Angle in radians by which to turn the arrow, which points north. */
function heading(from: LatLng, to: LatLng): number {
  const east = (to.longitude - from.longitude) * Math.cos((from.latitude * Math.PI) / 180)
  return Math.atan2(east, to.latitude - from.latitude)
}
