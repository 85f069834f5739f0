/** The sets of emoji: the keyboard's, the reactions and the animated ones. */
export type EmojiSet = 'N' | 'R' | 'A'

const INK = '#5B3A29'
const RED = '#FF4757'
const PURPLE = '#A85BE3'
const GREEN = '#78BE20'
const YELLOW = '#FFD166'
const BLUE = '#8EC5FF'

const drawing = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="200" height="200" fill="none" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${content}</svg>`

const line = (d: string, colour = INK) => `<path d="${d}" stroke="${colour}"/>`
const area = (d: string, colour: string) => `<path d="${d}" fill="${colour}"/>`
const dot = (x: number, y: number, r: number, colour = INK) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"/>`

const heartAt = (x: number, y: number, size: number) =>
  `<path transform="translate(${x} ${y}) scale(${size / 100})" d="M50 90C8 60 4 40 12 26c10-17 32-13 38 5 6-18 28-22 38-5 8 14 4 34-38 64z" fill="${RED}"/>`

const eyes = {
  open: dot(34, 44, 5.5) + dot(66, 44, 5.5),
  happy: line('M25 46q8-12 17 0M58 46q8-12 17 0'),
  wink: dot(34, 44, 5.5) + line('M58 45h16'),
  tired: line('M25 42q8 9 17 0M58 42q8 9 17 0'),
  cross: line('M24 33l15 8M76 33l-15 8') + dot(34, 48, 5) + dot(66, 48, 5),
  loving: heartAt(20, 27, 28) + heartAt(52, 27, 28),
  cool: `<path d="M16 34h68v8q0 14-15 14-14 0-16-14h-6q-2 14-16 14-15 0-15-14z" fill="#333"/>`,
}
const mouths = {
  smile: line('M33 64q17 17 34 0'),
  laugh: area('M28 58h44q-2 26-22 26T28 58z', INK) + area('M38 77q12-9 24 0-12 12-24 0z', RED),
  tongue: area('M44 67h18v11a9 9 0 0 1-18 0z', RED) + line('M30 65q20 7 40 0'),
  flat: line('M36 69h28'),
  sad: line('M35 74q15-14 30 0'),
  amazed: `<ellipse cx="50" cy="71" rx="8" ry="10" fill="${INK}"/>`,
  kiss: line('M46 62q10 1 3 7 8 2-2 8') + heartAt(66, 56, 26),
}
const cheeks = dot(20, 60, 7, '#FFAE8A') + dot(80, 60, 7, '#FFAE8A')
const tears = area('M26 54q-10 16 0 20 10-4 0-20zM74 54q-10 16 0 20 10-4 0-20z', BLUE)

const face = (...parts: string[]) => drawing(dot(50, 50, 46, YELLOW) + parts.join(''))

/**
 * The keyboard's first emoji, a knocking fist. The app draws it in grey until the knock is answered.
 */
const knock = drawing(
  dot(50, 50, 47, '#F0E4FA') +
    `<g transform="translate(57 56)" stroke-width="3.5">` +
    `<rect x="-20" y="-16" width="40" height="34" rx="11" fill="${PURPLE}"/>` +
    line('M-9-14V-3M1-14V-3M11-14V-3M-18 4H4a5 5 0 0 1 0 10', '#fff') +
    line('M-30-20l-9-6M-22-30l-5-10M-34-6h-11', PURPLE) +
    '</g>',
)

const heart = drawing(heartAt(0, 0, 100))
const thumb = drawing(
  area('M38 46l16-36q14 0 12 16l-3 14h20q10 2 8 12l-7 30q-3 8-11 8H38z', YELLOW) +
    `<rect x="10" y="44" width="22" height="46" rx="6" fill="${PURPLE}"/>`,
)
const laughing = face(eyes.happy, mouths.laugh)
const amazed = face(eyes.open, mouths.amazed)
const crying = face(eyes.tired, tears, mouths.sad)

const smiling = face(eyes.open, mouths.smile, cheeks)
const star = drawing(area('M50 6l13 28 31 4-23 21 6 31-27-15-27 15 6-31L6 38l31-4z', YELLOW))
const flower = drawing(
  [0, 72, 144, 216, 288]
    .map((turn) => `<g transform="rotate(${turn} 50 50)">${dot(50, 25, 19, '#D9A7F5')}</g>`)
    .join('') + dot(50, 50, 14, YELLOW),
)

const things = [
  heart,
  thumb,
  // A star, the sun, a rainbow.
  star,
  drawing(
    line(
      'M50 6v10M50 84v10M6 50h10M84 50h10M19 19l7 7M74 74l7 7M81 19l-7 7M26 74l-7 7',
      '#FFB81C',
    ) + dot(50, 50, 25, YELLOW),
  ),
  drawing(
    `<g stroke-width="10">${line('M10 78a40 40 0 0 1 80 0', RED)}${line('M21 78a29 29 0 0 1 58 0', YELLOW)}${line('M32 78a18 18 0 0 1 36 0', GREEN)}</g>`,
  ),
  // A cake, a balloon, a ball.
  drawing(
    `<rect x="14" y="48" width="72" height="42" rx="8" fill="#FFAEC0"/>` +
      area('M14 62V54q0-8 8-8h56q8 0 8 8v8q-9 10-18 0-9 10-18 0-9 10-18 0-9 10-18 0z', '#fff') +
      line('M50 44V28', PURPLE) +
      area('M50 8q10 12 0 16-10-4 0-16z', '#FFB81C'),
  ),
  drawing(
    line('M50 76q-10 9 0 18', '#898989') +
      `<ellipse cx="50" cy="40" rx="30" ry="35" fill="${RED}"/>` +
      line('M34 30q3-10 11-13', '#fff'),
  ),
  drawing(
    dot(50, 50, 42, '#fff') +
      `<circle cx="50" cy="50" r="42" stroke="#333"/>` +
      area('M50 33l17 12-6 20H39l-6-20z', '#333') +
      line('M50 33V10M67 45l22-7M61 65l13 18M39 65L26 83M33 45l-22-7', '#333'),
  ),
  // A cat, a frog, a flower.
  drawing(
    area('M12 14l26 14h24l26-14v44q0 32-38 32T12 58z', '#FFB37A') +
      dot(34, 52, 5) +
      dot(66, 52, 5) +
      line('M50 62v5q-6 8-12 2M50 67q6 8 12 2'),
  ),
  drawing(
    dot(28, 26, 17, GREEN) +
      dot(72, 26, 17, GREEN) +
      `<ellipse cx="50" cy="58" rx="43" ry="33" fill="${GREEN}"/>` +
      dot(28, 26, 6) +
      dot(72, 26, 6) +
      line('M24 60q26 22 52 0'),
  ),
  flower,
]

/** The pictures of each set, in the order of their ids. */
export const emojiPictures = {
  N: [
    knock,
    smiling,
    laughing,
    face(eyes.loving, mouths.smile),
    face(eyes.wink, mouths.tongue),
    face(eyes.happy, mouths.smile, cheeks),
    face(eyes.wink, mouths.kiss),
    face(eyes.cool, mouths.smile),
    amazed,
    face(eyes.open, mouths.flat),
    face(eyes.tired, mouths.flat, cheeks),
    face(eyes.open, mouths.sad),
    crying,
    face(eyes.cross, mouths.sad),
    ...things,
  ],
  R: [heart, thumb, laughing, amazed, crying, face(eyes.cross, mouths.sad)],
  /** Still pictures of the animated emoji. */
  A: [
    smiling,
    heart,
    star,
    flower,
    drawing(dot(50, 50, 34, '#A9DB6B') + eyes.open + mouths.smile),
    drawing(
      area('M18 90V46a32 36 0 0 1 64 0v44l-11-9-10 9-11-9-11 9-10-9z', BLUE) +
        eyes.open +
        mouths.smile,
    ),
  ],
}
