import { t } from '@/core/texts/translations'

/** A shape for the frame. `ratio` is width divided by height. */
export interface AspectRatioItem {
  label: string
  /** Undefined for a free frame, 0 for the photo's own proportions. */
  ratio?: number
}

export const aspectRatios: readonly AspectRatioItem[] = [
  { label: 'custom' },
  { label: 'original', ratio: 0 },
  { label: '1*1', ratio: 1 },
  { label: '4*3', ratio: 4 / 3 },
  { label: '3*4', ratio: 3 / 4 },
  { label: '16*9', ratio: 16 / 9 },
  { label: '9*16', ratio: 9 / 16 },
]

export const free = aspectRatios[0]!

/** The shape after a quarter turn: 4*3 becomes 3*4. */
export function turned(item: AspectRatioItem): AspectRatioItem {
  return aspectRatios.find(({ ratio }) => item.ratio && ratio === 1 / item.ratio) ?? item
}

export function nameOf({ label }: AspectRatioItem): string {
  return label === 'custom' || label === 'original' ? t(label) : label
}
