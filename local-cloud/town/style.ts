import type { LayerSpecification, StyleSpecification } from 'maplibre-gl'
import type { Place } from './places'

export type MapKind = 'street' | 'terrain'

const street = {
  land: '#F5F6EE',
  town: '#F3F1F5',
  garden: '#E9F1E0',
  field: '#F8F5E9',
  meadow: '#EFF5E7',
  forest: '#E0EDD3',
  park: '#DDEECB',
  sand: '#F8EFD9',
  pitch: '#CCE5B4',
  track: '#F0D5C6',
  water: '#C6DFF3',
  waterText: '#5B8DB5',
  school: '#F5EBFB',
  care: '#FDEBED',
  square: '#FBF6EF',
  house: '#E5E0EA',
  houseLine: '#D8D1E0',
  building: '#D9CBE6',
  road: '#FFFFFF',
  roadEdge: '#DED9E4',
  mainRoad: '#FFFFFF',
  mainRoadEdge: '#CFC3DB',
  path: '#FFFFFF',
  rail: '#BDB6C6',
  tree: '#A9D07E',
}

const terrain: typeof street = {
  ...street,
  land: '#E3E8CF',
  town: '#E4E1D3',
  garden: '#C5D6A4',
  field: '#EADFB4',
  meadow: '#CFE0A6',
  forest: '#8FB874',
  park: '#A8CC84',
  sand: '#F0DFB0',
  pitch: '#92C268',
  track: '#D99F80',
  water: '#7FB4D8',
  waterText: '#22577F',
  school: '#DDD2DF',
  care: '#E9D3D2',
  square: '#EFE4D0',
  house: '#C99C82',
  houseLine: '#B08068',
  building: '#B48AA8',
  roadEdge: '#C9C4B4',
  mainRoadEdge: '#B5A88F',
  path: '#F3EAD2',
  rail: '#8C8580',
  tree: '#5F9645',
}

const placeColours: Record<Place['kind'], string> = {
  home: '#6F35A5',
  school: '#6F35A5',
  green: '#55891A',
  sport: '#55891A',
  travel: '#3C7CB0',
  shop: '#B06A1B',
  care: '#D43B4A',
  culture: '#8246AF',
}

const placeColour = [
  'match',
  ['get', 'of'],
  ...Object.entries(placeColours).flat(),
  '#898989',
] as unknown as string

/** A size that grows with the zoom level. `stops` are pairs of zoom level and size. */
const growing = (...stops: number[]) =>
  ['interpolate', ['exponential', 1.6], ['zoom'], ...stops] as unknown as number

const isKind = (...kinds: string[]) => ['in', ['get', 'kind'], ['literal', kinds]] as never

// Without a `glyphs` address, the map uses the page's own fonts.
const regular = ['Roboto', 'Arial']
const medium = ['Roboto Medium', 'Roboto', 'Arial']

/** The map's style. Both kinds show the same town. */
export function townStyle(address: string, kind: MapKind): StyleSpecification {
  const colours = kind === 'terrain' ? terrain : street
  const fill = (id: string, colour: string, minzoom = 0): LayerSpecification => ({
    id,
    type: 'fill',
    source: 'town',
    minzoom,
    filter: isKind(id),
    paint: { 'fill-color': colour },
  })
  const line = (
    id: string,
    kinds: string,
    colour: string,
    width: number,
    more: { minzoom?: number; dashes?: number[] } = {},
  ): LayerSpecification => ({
    id,
    type: 'line',
    source: 'town',
    minzoom: more.minzoom ?? 0,
    filter: isKind(kinds),
    layout: { 'line-cap': more.dashes ? 'butt' : 'round', 'line-join': 'round' },
    paint: {
      'line-color': colour,
      'line-width': width,
      ...(more.dashes && { 'line-dasharray': more.dashes }),
    },
  })
  const label = (
    kinds: string,
    colour: unknown,
    size: number,
    more: {
      zooms?: [number, number]
      font?: string[]
      layout?: object
    } = {},
  ): LayerSpecification => ({
    id: `${kinds}-label`,
    type: 'symbol',
    source: 'town',
    minzoom: more.zooms?.[0] ?? 0,
    maxzoom: more.zooms?.[1] ?? 24,
    filter: isKind(kinds),
    layout: {
      'text-field': ['get', 'name'],
      'text-font': more.font ?? regular,
      'text-size': size,
      'text-max-width': 8,
      ...more.layout,
    },
    paint: {
      'text-color': colour as never,
      'text-halo-color': '#FFFFFFE6',
      'text-halo-width': 1.6,
    },
  })
  const along = { 'symbol-placement': 'line', 'symbol-spacing': 260, 'text-padding': 6 }

  return {
    version: 8,
    name: 'Larkmere',
    sources: {
      town: {
        type: 'geojson',
        data: `${address}/town/landscape.json`,
        maxzoom: 16,
        tolerance: 0.2,
      },
    },
    layers: [
      { id: 'land', type: 'background', paint: { 'background-color': colours.land } },
      fill('field', colours.field),
      fill('meadow', colours.meadow),
      fill('forest', colours.forest),
      fill('town', colours.town),
      fill('garden', colours.garden, 13),
      fill('park', colours.park),
      fill('school', colours.school),
      fill('care', colours.care),
      fill('square', colours.square),
      fill('sand', colours.sand),
      fill('track', colours.track),
      fill('pitch', colours.pitch),
      line('pitch-line', 'pitch-line', '#FFFFFFCC', growing(14, 0.4, 18, 3), { minzoom: 14 }),
      fill('water', colours.water),
      fill('pool', colours.water, 14),
      fill('island', colours.forest),
      line('railway', 'railway', colours.rail, growing(11, 1, 15, 2.4, 18, 7)),
      line('railway-ties', 'railway', colours.town, growing(11, 0.4, 15, 1.4, 18, 5), {
        minzoom: 13,
        dashes: [3, 3],
      }),
      line('path-edge', 'path', colours.roadEdge, growing(14, 1.4, 18, 12), { minzoom: 13.5 }),
      line('path', 'path', colours.path, growing(14, 0.8, 18, 9), { minzoom: 13.5 }),
      line('street-edge', 'street', colours.roadEdge, growing(11, 0.9, 12, 1.5, 15, 6.4, 18, 31)),
      line('main-edge', 'main', colours.mainRoadEdge, growing(10, 1.6, 12, 3, 15, 10.4, 18, 45)),
      line('street', 'street', colours.road, growing(11, 0.5, 12, 0.9, 15, 5, 18, 28)),
      line('main', 'main', colours.mainRoad, growing(10, 0.8, 12, 1.8, 15, 8.4, 18, 41)),
      {
        ...fill('house', colours.house, 13.5),
        paint: {
          'fill-color': colours.house,
          'fill-outline-color': colours.houseLine,
          'fill-opacity': ['interpolate', ['linear'], ['zoom'], 13.5, 0, 14.3, 1],
        },
      } as LayerSpecification,
      fill('building', colours.building, 13),
      {
        id: 'tree',
        type: 'circle',
        source: 'town',
        minzoom: 13.8,
        filter: isKind('tree'),
        paint: {
          'circle-color': colours.tree,
          'circle-opacity': 0.7,
          'circle-radius': [
            'interpolate',
            ['exponential', 2],
            ['zoom'],
            14,
            ['*', ['get', 'size'], 0.25],
            18,
            ['*', ['get', 'size'], 3.6],
          ],
        },
      },
      label('house', '#A79FB3', 10, {
        zooms: [16.6, 24],
        layout: { 'text-field': ['to-string', ['get', 'number']] },
      }),
      label('street', '#77707F', growing(14, 10, 18, 14), { zooms: [14, 24], layout: along }),
      label('main', '#5A5363', growing(13, 10.5, 18, 15), {
        zooms: [12.6, 24],
        font: medium,
        layout: along,
      }),
      label('water-name', colours.waterText, 12, {
        zooms: [12, 24],
        layout: { ...along, 'symbol-spacing': 500, 'text-letter-spacing': 0.2 },
      }),
      {
        id: 'place-dot',
        type: 'circle',
        source: 'town',
        minzoom: 13.7,
        filter: isKind('place'),
        paint: {
          'circle-color': placeColour,
          'circle-radius': growing(14, 3, 18, 6),
          'circle-stroke-color': '#FFFFFF',
          'circle-stroke-width': 1.5,
        },
      },
      label('place', placeColour, 11.5, {
        zooms: [13.7, 24],
        font: medium,
        layout: {
          'text-max-width': 7,
          'text-variable-anchor': ['top', 'bottom', 'left', 'right'],
          'text-radial-offset': 0.7,
        },
      }),
      label('lake-name', colours.waterText, 14, { layout: { 'text-letter-spacing': 0.1 } }),
      label('village', '#77707F', 12, { zooms: [10, 15] }),
      label('district', '#898989', 12, {
        zooms: [12.4, 15],
        font: medium,
        layout: { 'text-transform': 'uppercase', 'text-letter-spacing': 0.12 },
      }),
      label('town-name', '#333333', 19, { zooms: [0, 13], font: medium }),
    ],
  }
}
