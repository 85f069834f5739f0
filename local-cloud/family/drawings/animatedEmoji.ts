import { animationFile, area, curve, ellipse, star } from './dotLottie'

const INK = '#5B3A29'
const eyes = [ellipse([-28, -14], [18, 22], INK), ellipse([28, -14], [18, 22], INK)]
const smile = curve(
  [
    [-30, 28, 18, 24],
    [30, 28, 18, -24],
  ],
  INK,
)
const heart = area(
  [
    [0, 80, -50, -38, 50, -38],
    [-80, -22, 0, -52],
    [0, -40, 18, -42, -18, -42],
    [80, -22, 0, 52],
  ],
  '#FF4757',
)
const petals = [0, 1, 2, 3, 4].map((petal) => {
  const turn = (petal * 2 * Math.PI) / 5
  return ellipse([50 * Math.sin(turn), -50 * Math.cos(turn)], [70, 70], '#D9A7F5')
})
const ghost = area(
  [
    [-64, 78, 0, -30, 14, -22],
    [-64, -10, 0, -95],
    [64, -10, 0, 30, 0, -95],
    [64, 78, -14, -22, 0, -30],
    [21, 78, -14, -22, 14, -22],
    [-21, 78, -14, -22, 14, -22],
  ],
  '#8EC5FF',
)

/** The animated emoji. The last one is locked until the user has more friends. */
export const animatedEmoji = [
  animationFile([...eyes, smile, ellipse([0, 0], [176, 176], '#FFD166')], { turn: [-12, 12, -12] }),
  animationFile([heart], { size: [86, 106, 90, 106, 86] }),
  animationFile([...eyes, star(5, 94, 52, '#FFD166')], { turn: [0, 72], size: [90, 104, 90] }),
  animationFile([ellipse([0, 0], [50, 50], '#FFD166'), ...petals], { turn: [0, 72] }),
  animationFile([...eyes, smile, ellipse([0, 0], [130, 130], '#A9DB6B')], {
    height: [-32, 32, -32],
  }),
  animationFile([...eyes, smile, ghost], { height: [-8, 10, -8], turn: [-5, 5, -5] }),
]
