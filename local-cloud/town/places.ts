import { bend, toPosition, type Point, type Position } from './ground'

export interface Place extends Position {
  name: string
  kind: 'home' | 'school' | 'green' | 'sport' | 'travel' | 'shop' | 'care' | 'culture'
}

const place = (name: string, kind: Place['kind'], ...onPlan: Point): Place => ({
  name,
  kind,
  ...toPosition(bend(onPlan)),
})

/** The places of the town that families go to. */
export const places = {
  home: place('Home', 'home', -700, 648),
  grandparents: place('Grandparents', 'home', 1056, -690),
  friend: place('Friend', 'home', -1226, 140),
  school: place('Linden School', 'school', -900, 175),
  kindergarten: place('Kindergarten Ladybird', 'school', 520, 870),
  musicSchool: place('Music School', 'culture', 345, -270),
  library: place('Library', 'culture', 345, 60),
  townHall: place('Town Hall', 'culture', 178, 210),
  museum: place('Clock Museum', 'culture', 445, 340),
  cinema: place('Cinema Lantern', 'culture', -320, -440),
  park: place('Heron Park', 'green', -420, 315),
  playground: place('Playground', 'green', -330, 165),
  lakeside: place('Lake Beach', 'green', 560, 1660),
  sportsField: place('Sports Field', 'sport', 960, -235),
  swimmingPool: place('Swimming Pool', 'sport', 1180, -200),
  boatHouse: place('Boat House', 'sport', -560, 1615),
  station: place('Larkmere Station', 'travel', 345, -1095),
  busStation: place('Bus Station', 'travel', 530, -1000),
  bakery: place('Bakery', 'shop', 245, -120),
  supermarket: place('Supermarket', 'shop', -690, -400),
  iceCream: place('Ice Cream', 'shop', 120, 1335),
  bookshop: place('Bookshop', 'shop', 280, 165),
  clinic: place('Clinic', 'care', 720, 740),
  pharmacy: place('Pharmacy', 'care', -240, 450),
} satisfies Record<string, Place>
