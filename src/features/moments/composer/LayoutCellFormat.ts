/** The place of one picture in a collage, which is six cells wide and six cells high. */
export interface LayoutCellFormat {
  left: number
  top: number
  width: number
  height: number
}

const CELLS = 6

const at = (left: number, top: number, width: number, height: number): LayoutCellFormat => ({
  left,
  top,
  width,
  height,
})

/** The ways to lay three pictures into one square. */
export const layouts: readonly (readonly LayoutCellFormat[])[] = [
  [at(0, 0, 3, 6), at(3, 0, 3, 3), at(3, 3, 3, 3)],
  [at(0, 0, 6, 3), at(0, 3, 3, 3), at(3, 3, 3, 3)],
  [at(0, 0, 6, 2), at(0, 2, 6, 2), at(0, 4, 6, 2)],
]

/** The same place in a square with sides of this length, and with this gap between two pictures. */
export function placeIn(side: number, gap: number, format: LayoutCellFormat) {
  const step = (side + gap) / CELLS
  return {
    x: format.left * step,
    y: format.top * step,
    width: format.width * step - gap,
    height: format.height * step - gap,
  }
}
