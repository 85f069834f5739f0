import { daysAgo } from '../dates'
import type { Moments, Post } from '../people/Moments'

const picture = (name: string) => ({ type: 'IMAGE', path: `samples/${name}.jpg` }) as const
const film = (name: string, thumbnail: string) =>
  [
    { type: 'VIDEO', path: `samples/${name}.mp4`, thumbnail: `samples/${thumbnail}.jpg` },
  ] satisfies Post['items']

/** One post a week, the oldest first. */
const weeks: [author: string, pictures: string, caption: string][] = [
  ['ben.berg', 'tree', 'Day one of the tree house'],
  ['greta.falk', 'cake', 'Apple, like every January'],
  ['mia.berg', 'frog', 'He looked at me first'],
  ['carla.stern', 'lake', 'Frozen, but only just'],
  ['ben.berg', 'tree lake', 'Two planks up, one in the lake'],
  ['anna.berg', 'kite', 'No wind, much hope'],
  ['greta.falk', 'kite', 'Now there is wind'],
  ['leo.berg', 'team', 'We lost. It was great'],
  ['carla.stern', 'frog lake', 'Found on the way to work'],
  ['ben.berg', 'cake', 'I was told to bring bread'],
  ['mia.berg', 'tree', 'My room is up there now'],
  ['greta.falk', 'lake', 'Four grandchildren, one towel'],
  ['anna.berg', 'cake tree kite', 'A birthday from start to finish'],
  ['carla.stern', 'kite', 'Whose is this? It landed on my balcony'],
  ['ben.berg', 'team', 'The coach says they run well'],
  ['greta.falk', 'tree', 'I have been up. Once'],
  ['leo.berg', 'cake', 'Half of it was mine'],
  ['carla.stern', 'lake', 'Quiet before the Bergs arrive'],
  ['ben.berg', 'frog', 'New neighbour in the pond'],
  ['anna.berg', 'lake kite', 'Left: Saturday. Right: also Saturday'],
  ['greta.falk', 'team', 'Which one is Leo?'],
  ['mia.berg', 'kite', 'It went over the school!'],
  ['ben.berg', 'lake', 'Forgot my trunks'],
  ['carla.stern', 'tree', 'They have a bell now'],
  ['greta.falk', 'cake', 'Practice for the fair'],
  ['anna.berg', 'team', 'Number seven is ours'],
  ['ben.berg', 'kite tree', 'Guess where the kite is'],
  ['leo.berg', 'frog', 'Still there'],
  ['carla.stern', 'cake', 'Thank you, whoever left this at my door'],
  ['greta.falk', 'lake', 'First one in, last one out'],
  ['mia.berg', 'team', 'I cheered until I had no voice'],
  ['ben.berg', 'tree', 'The roof is on'],
  ['anna.berg', 'frog', 'He has a friend'],
  ['carla.stern', 'kite lake frog', 'What one can see from my window'],
  ['greta.falk', 'tree', 'Tea was served in the tree'],
  ['ben.berg', 'lake', 'The train was late, the lake was not'],
  ['leo.berg', 'kite', 'Made it myself'],
  ['anna.berg', 'cake', 'Eleven candles!'],
  ['carla.stern', 'team', 'They borrowed my whistle'],
  ['greta.falk', 'frog', 'Now he lives in my garden'],
  ['ben.berg', 'kite', 'One string, three children'],
  ['mia.berg', 'lake', 'I can dive'],
]

const answers = ['Lovely!', 'Again?', 'Ha!', 'Who took this?', 'Me too', 'So proud', 'Save me some']
const readers = ['greta.falk', 'ben.berg', 'anna.berg', 'carla.stern']

/** Posts and comments of every kind, from almost a year and visible to different roles. */
export function writeSamplePosts(moments: Moments): void {
  weeks.forEach(([author, pictures, content], week) => {
    const post = moments.add({
      author,
      content,
      at: daysAgo(7 * (weeks.length - week) + 10),
      widestRole: 4 - (week % 3),
      items: pictures.split(' ').map(picture),
    })
    for (let count = 0; count < week % 4; count++)
      moments.comment(post, readers[(week + count) % 4]!, answers[(week + 3 * count) % 7]!)
  })

  moments.add({
    author: 'ben.berg',
    at: daysAgo(14),
    content: 'Leo, from the very last row',
    items: film('goal', 'team'),
  })
  const outing = moments.add({
    author: 'greta.falk',
    at: daysAgo(12),
    content:
      'Everything on one Sunday: a match, a kite and a swim. I slept in the car, and I am told that I snored.',
    items: ['team', 'kite', 'lake'].map(picture),
    collage: 'samples/outing.jpg',
  })
  moments.comment(outing, 'anna.berg', { emoji: ['emoji/N2.svg', 'emoji/N4.svg'] })
  moments.add({
    author: 'anna.berg',
    at: daysAgo(8),
    content: { voice: 'samples/voice/hum.m4a' },
    widestRole: 1,
    items: [picture('tree')],
  })
  moments.add({
    author: 'carla.stern',
    at: hoursAgo(50),
    content: 'The whole week in three pictures',
    widestRole: 2,
    items: ['lake', 'frog', 'kite'].map(picture),
  })
  const captain = moments.add({
    author: 'mia.berg',
    at: hoursAgo(26),
    content: 'His name is Captain',
    items: film('hop', 'frog'),
  })
  const hum = moments.comment(captain, 'greta.falk', { voice: 'samples/voice/hum.m4a' })
  hum.audiowaves = '42.0,61.5,48.0,66.5,52.0,70.0,50.5,64.0,10.0,71.5,58.0,38.5,12.0'
  moments.comment(captain, 'mia.berg', { emoji: ['emoji/N3.svg'] }, hum.id)
  const cake = moments.add({
    author: 'ben.berg',
    at: hoursAgo(5),
    content: 'Late, but with cake',
    items: [picture('cake')],
  })
  const slice = moments.comment(cake, 'greta.falk', 'Save me a slice')
  moments.comment(cake, 'ben.berg', 'Too late', slice.id)
  moments.comment(cake, 'anna.berg', 'With cherries!')
  moments.add({
    author: 'anna.berg',
    at: hoursAgo(1),
    content: 'First swim of the year',
    widestRole: 3,
    items: [picture('lake')],
  })
}

const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000)
