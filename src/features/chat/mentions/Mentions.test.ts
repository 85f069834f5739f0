import { expect, test } from 'vitest'
import { ChatUserModel } from '../people/ChatUserModel'
import { Mentions } from './Mentions'

const members = ['ann', 'anna.berg', 'Joe', 'jo_2', ''].map((username) =>
  ChatUserModel.fromJson({ username, phone: `of ${username}` }),
)
const mentions = new Mentions(() => members)

/** The pieces of a text, with mentioned members in brackets. */
const read = (text: string) =>
  mentions.piecesOf(text).map((piece) => (typeof piece === 'string' ? piece : [piece.text]))

test.each<[string, (string | string[])[]]>([
  ['nobody', ['nobody']],
  ['', []],
  ['@ann', [['@ann']]],
  ['Hi @anna.berg, and @Joe!', ['Hi ', ['@anna.berg'], ', and ', ['@Joe'], '!']],
  ['Ask @anna.berg.', ['Ask ', ['@anna.berg'], '.']],
  ['Really, @ann...', ['Really, ', ['@ann'], '...']],
  ['@anna and @anna.bergen and @joe', ['@anna and @anna.bergen and @joe']],
  ['@ann@Joe @', [['@ann'], ['@Joe'], ' @']],
])('%j mentions whole names', (text, pieces) => expect(read(text)).toEqual(pieces))

test.each([
  ['@', ['ann', 'anna.berg', 'Joe', 'jo_2']],
  ['Hi @JO', ['Joe', 'jo_2']],
  ['@ann and @anna.', ['anna.berg']],
  ['@ann ', []],
  ['jo', []],
])('%j suggests %j', (text, names) =>
  expect(mentions.suggestionsFor(text).map(({ username }) => username)).toEqual(names),
)

test('while profiles are loading, an "@" may mean one of them', () => {
  const loading = new Mentions(
    () => [],
    () => true,
  )
  const texts = ['@', 'Hi @jo', '@ann ', 'jo']
  expect(texts.map((text) => loading.isLoadingFor(text))).toEqual([true, true, false, false])
  expect(mentions.isLoadingFor('@')).toBe(false)
})

test('the chosen name replaces the text after the last "@"', () => {
  expect(mentions.complete('@ann, hi @an', members[1]!)).toBe('@ann, hi @anna.berg ')
})
