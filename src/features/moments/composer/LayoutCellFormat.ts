/** The position and size of one picture in a collage of 6 × 6 cells. */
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

/** The layouts for three pictures. */
export const layouts: readonly (readonly LayoutCellFormat[])[] = [
  [at(0, 0, 3, 6), at(3, 0, 3, 3), at(3, 3, 3, 3)],
  [at(0, 0, 6, 3), at(0, 3, 3, 3), at(3, 3, 3, 3)],
  [at(0, 0, 6, 2), at(0, 2, 6, 2), at(0, 4, 6, 2)],
]

/** Converts the cells to the unit of `side`, with a gap between the pictures. */
export function placeIn(side: number, gap: number, format: LayoutCellFormat) {
  const step = (side + gap) / CELLS
  return {
    x: format.left * step,
    y: format.top * step,
    width: format.width * step - gap,
    height: format.height * step - gap,
  }
}
