/** Texts of the generated chats, used again and again. */
const openings = [
  'Are you on your way?',
  'Did you feed the cat?',
  'Dinner at seven 🍝',
  'The bus is late again',
  'Can you bring milk?',
  'Who has my charger?',
  'Look at that sky!',
  'Practice ends at five today',
  'I found your other shoe 👟',
  'Grandma says hi',
]
const answers = [
  'On it',
  'Give me ten minutes',
  'Already done 😊',
  'Not me!',
  'Yes, and cookies too',
  'Ask Leo',
  'Ha, of course',
  'Love you ❤️',
  'See you at the gate',
  'Only if you come along',
]

/** A message whose text isn't encoded yet. Fields with the usual value are left out. */
export interface Line {
  from: string
  to: string
  text: string
  timestamp: number
  /** A text message if absent. */
  type?: number
  isForward?: boolean
  /** Picture and id of the post that this message replies to. */
  imagePost?: string
  postID?: string
}

/**
 * A generated chat of two people, oldest message first. The last one was sent at `end`, with `pause` ms
 * between two messages.
 */
export function* smallTalk(
  people: [string, string],
  { lines, end, pause }: { lines: number; end: number; pause: number },
): Iterable<Line> {
  for (let at = 0; at < lines; at++) {
    const isAnswer = at % 2 === 1
    const [from, to] = isAnswer ? people.toReversed() : people
    const text = (isAnswer ? answers : openings)[(at * 7 + (at >> 3)) % 10]!
    yield { from: from!, to: to!, text, timestamp: end - (lines - 1 - at) * pause }
  }
}
