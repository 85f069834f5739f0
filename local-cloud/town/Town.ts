import type { IncomingMessage, ServerResponse } from 'node:http'
import { distance, toPoint } from './ground'
import { houses } from './houses'
import { landscape } from './landscape'
import { nearestOnStreet } from './streets'
import { townStyle } from './style'

export interface PlaceName {
  street: string
  houseNumber: string
  district: string
  town: string
}

/** The made-up town of Larkmere: its map and its addresses. */
export class Town {
  private landscape?: string

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const { pathname } = new URL(request.url ?? '/', 'http://town')
    if (!pathname.startsWith('/town/')) return false
    const address = `http://${request.headers.host}`
    const send = (status: number, body: string) => {
      response.writeHead(status, {
        'content-type': 'application/json',
        'access-control-allow-origin': '*',
        'access-control-allow-headers': '*',
      })
      response.end(body)
    }
    if (request.method === 'OPTIONS') send(204, '')
    else if (pathname === '/town/style.json')
      send(200, JSON.stringify(townStyle(address, 'street')))
    else if (pathname === '/town/terrain.json') {
      send(200, JSON.stringify(townStyle(address, 'terrain')))
    } else if (pathname === '/town/landscape.json') {
      this.landscape ??= JSON.stringify(landscape())
      send(200, this.landscape)
    } else send(404, '{}')
    return true
  }

  /** The nearest address, or undefined far out of town. */
  placeAt(latitude: number, longitude: number): PlaceName | undefined {
    const point = toPoint({ latitude, longitude })
    const { street, metresAway } = nearestOnStreet(point)
    if (metresAway > 10_000) return undefined
    const { number } = houses
      .filter((house) => house.street.name === street.name)
      .reduce<{ number?: number; metres: number }>(
        (nearest, house) => {
          const metres = distance(house.middle, point)
          return metres < nearest.metres ? { number: house.number, metres } : nearest
        },
        { metres: Infinity },
      )
    return {
      street: street.name,
      houseNumber: number === undefined ? '' : String(number),
      district: street.district,
      town: 'Larkmere',
    }
  }
}
