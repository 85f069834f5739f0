import { MapController } from '../MapController'

/** A map without a picture, which remembers what it was told. */
export class MapInMemory extends MapController {
  /** What a tap on each marker does. */
  readonly markers = new Map<string, () => void>()
  /** The markers that each framing was for. */
  readonly frames: string[][] = []
  chosen?: string

  constructor() {
    super()
    this.map = {} as MapController['map']
  }

  override getMarkerList() {
    return [...this.markers.keys()].map((id) => ({ id, latitude: 0, longitude: 0 }))
  }

  override addCustomMarker(
    ...[, , id, marker]: Parameters<MapController['addCustomMarker']>
  ): void {
    this.markers.set(id, marker!.onTap!)
  }

  override removeMarker(id: string): void {
    this.markers.delete(id)
  }

  override selectMarker(id?: string): void {
    this.chosen = id
  }

  override async reveal(): Promise<void> {}

  override async moveCameraWithinBounds(ids: string[] = []): Promise<void> {
    this.frames.push(ids)
  }
}
