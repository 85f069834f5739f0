import type { LocalCloud } from '../LocalCloud'
import type { Line } from './smallTalk'

const MINUTE = 60_000
const [image, video] = [1, 2]

/** What is shared in a chat, from the oldest message to the newest: something of every kind. */
export function everyKind({ files, url }: LocalCloud, [anna, emma]: [string, string]): Line[] {
  const now = Date.now()
  const fileAt = (name: string) => files.downloadAddress(`samples/${name}`, new URL(url).host) ?? ''
  const say = (from: string, minutesAgo: number, text: string, more: Partial<Line> = {}): Line => {
    const to = from === anna ? emma : anna
    return { from, to, text, timestamp: now - minutesAgo * MINUTE, ...more }
  }
  const show = (from: string, minutesAgo: number, name: string, more: Partial<Line> = {}) =>
    say(from, minutesAgo, fileAt(name), { type: image, ...more })
  const film = (from: string, minutesAgo: number, name: string, [width, height, duration]: Size) =>
    say(
      from,
      minutesAgo,
      [
        fileAt(name),
        informationOf(width, height, duration),
        `Video-${now - minutesAgo * MINUTE}.mp4`,
      ].join('-BREAK-'),
      { type: video },
    )

  return [
    say(emma, 3000, 'There is a house in the tree!'),
    show(emma, 2999, 'tree.jpg'),
    say(anna, 2990, 'Hold on tight 😄'),
    show(anna, 1600, 'lake.jpg'),
    show(anna, 1599, 'cake.jpg'),
    film(emma, 1590, 'hop.mp4', [360, 480, 3991]),
    say(emma, 1589, 'His name is Captain'),
    show(anna, 1500, 'kite.jpg', { isForward: true }),
    show(emma, 190, 'team.jpg'),
    film(emma, 170, 'goal.mp4', [640, 360, 5000]),
    say(anna, 165, 'Your first goal! Grandma has seen it three times 🎉'),
  ]
}

/** Width and height, and how long it takes in milliseconds. */
type Size = [number, number, number]

/** As the app tells it of a film. */
function informationOf(width: number, height: number, duration: number): string {
  return JSON.stringify({
    width,
    height,
    orientation: null,
    duration,
    filesize: null,
    author: null,
    date: null,
    framerate: null,
    location: null,
    path: null,
    title: '',
    mimetype: 'video/mp4',
  })
}
