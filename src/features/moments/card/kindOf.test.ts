import { expect, test } from 'vitest'
import { kindOf } from './kindOf'

const image = (itemurl: string) => ({ itemtype: 'IMAGE', itemurl })
const film = { itemtype: 'VIDEO', itemurl: 'http://a/hop.mp4' }

test.each([
  ['video', [film], undefined],
  ['picture', [image('http://a/1.jpg')], undefined],
  ['picture', [image('http://a/1.JPEG')], 'http://a/c.jpg'],
  [undefined, [image('http://a/1.mp4')], undefined],
  ['collage', [image('1.jpg'), image('2.jpg')], 'http://a/c.jpg'],
  ['pictures', [film, image('2.png')], ''],
  [undefined, [image('2.png'), film], undefined],
  [undefined, [], 'http://a/c.jpg'],
  [undefined, undefined, undefined],
])('%s: %j', (kind, postitem, collageimage) => {
  expect(kindOf({ postitem, collageimage })).toBe(kind)
})
