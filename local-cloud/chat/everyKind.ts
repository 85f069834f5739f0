import type { LocalCloud } from '../LocalCloud'
import { places } from '../town/places'
import type { Line } from './smallTalk'

const MINUTE = 60_000
const [image, video, sos, custom, knockRequest, call, contactCard] = [1, 2, 8, 9, 10, 13, 14]

/** The messages of a sample chat with every kind of message, oldest first. */
export function everyKind(
  { family, files, url }: LocalCloud,
  [anna, emma]: [string, string],
): Line[] {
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
  const tell = (from: string, minutesAgo: number, type: number, content: object) =>
    say(from, minutesAgo, JSON.stringify(content), { type })
  const { school } = places
  const [latitude, longitude] = [school.latitude, school.longitude].map((one) =>
    Number(one.toFixed(5)),
  )
  const post = family.moments.posts.find(({ content }) => content === 'Late, but with cake')

  return [
    say(emma, 3000, 'There is a house in the tree!'),
    show(emma, 2999, 'tree.jpg'),
    say(anna, 2990, 'Hold on tight 😄'),
    show(anna, 1600, 'lake.jpg'),
    show(anna, 1599, 'cake.jpg'),
    film(emma, 1590, 'hop.mp4', [360, 480, 3991]),
    say(emma, 1589, 'His name is Captain'),
    show(anna, 1500, 'kite.jpg', { isForward: true }),
    tell(emma, 1440, custom, { message: 'My watch is at 10 %' }),
    // Watches send their location in different formats.
    tell(emma, 1439, sos, {
      address: school.name,
      latitude: String(latitude),
      longitude: String(longitude),
    }),
    tell(emma, 1438, sos, { latitude, longitude }),
    say(emma, 1437, 'At the school gate', { type: sos }),
    say(emma, 1436, 'voice', { type: call }),
    say(anna, 1430, 'On my way!'),
    say(emma, 280, 'I want a piece too!', {
      imagePost: fileAt('cake.jpg'),
      postID: String(post?.id),
    }),
    tell(emma, 200, contactCard, {
      name: 'Leo',
      username: 'leo.berg',
      avatar: '',
      token: 'child-leo.berg',
    }),
    show(emma, 190, 'team.jpg'),
    film(emma, 170, 'goal.mp4', [640, 360, 5000]),
    say(anna, 165, 'Your first goal! Grandma has seen it three times 🎉'),
    tell(emma, 20, knockRequest, { hideRequest: false }),
  ]
}

/** Width and height in px, duration in ms. */
type Size = [number, number, number]

/** The details that the app sends with a video. */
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
