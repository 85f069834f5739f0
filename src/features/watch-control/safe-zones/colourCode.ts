const WHITE = '#ffffff'

/** Colours are stored as eight digits, the opacity first; older ones may have six, or a "#". */
export function colourOf(colorcode = ''): string {
  const digits = colorcode.replace('#', '').toLowerCase()
  if (/^[\da-f]{6}$/.test(digits)) return `#${digits}`
  return /^[\da-f]{8}$/.test(digits) ? `#${digits.slice(2)}${digits.slice(0, 2)}` : WHITE
}

/** The stored form of an opaque colour, such as "#6f35a5". */
export const colourCodeOf = (colour: string): string => `ff${colour.slice(1, 7).toLowerCase()}`

/** The colour of an icon on this background. White is invisible on light ones, such as the default. */
export function signColourOn(colour: string): string {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16))
  const brightness = (0.3 * red! + 0.59 * green! + 0.11 * blue!) / 255
  return brightness > 0.7 ? 'var(--text)' : '#ffffff'
}

/** The colours to choose from. */
export const swatches = [
  '#f44336',
  '#e91e63',
  '#9c27b0',
  '#673ab7',
  '#3f51b5',
  '#2196f3',
  '#03a9f4',
  '#00bcd4',
  '#009688',
  '#4caf50',
  '#8bc34a',
  '#cddc39',
  '#ffeb3b',
  '#ffc107',
  '#ff9800',
  '#ff5722',
  '#795548',
  '#9e9e9e',
  '#607d8b',
  '#000000',
]
