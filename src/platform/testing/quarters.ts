/**
 * Draws a photo as phones store it when held upright: on its side, here without the metadata that
 * `withNotes` adds. Upright, its quarters are blue and red, and below them white and green. Tests pass
 * this function and `readQuarters` to `page.evaluate`, so they must not use imports.
 */
export async function drawQuarters(): Promise<number[]> {
  const canvas = new OffscreenCanvas(400, 200)
  const context = canvas.getContext('2d')!
  const quarters = ['#ff0000', '#00ff00', '#0000ff', '#ffffff']
  quarters.forEach((colour, at) => {
    context.fillStyle = colour
    context.fillRect((at % 2) * 200, Math.floor(at / 2) * 100, 200, 100)
  })
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 1 })
  return [...new Uint8Array(await jpeg.arrayBuffer())]
}

/** The size of the picture at an address, and the colours near its corners, row by row. */
export async function readQuarters(address: string): Promise<string> {
  const picture = await createImageBitmap(await (await fetch(address)).blob())
  const { width, height } = picture
  const context = new OffscreenCanvas(width, height).getContext('2d')!
  context.drawImage(picture, 0, 0)
  const names: Record<string, string> = {
    '100': 'red',
    '010': 'green',
    '001': 'blue',
    '111': 'white',
  }
  const corners = [
    [0.1, 0.1],
    [0.9, 0.1],
    [0.1, 0.9],
    [0.9, 0.9],
  ]
  const colours = corners.map(([across = 0, down = 0]) => {
    const { data } = context.getImageData(width * across, height * down, 1, 1)
    const parts = [...data.subarray(0, 3)].map((part) => (part > 127 ? 1 : 0)).join('')
    return names[parts] ?? parts
  })
  return `${width} × ${height}: ${colours.join(' ')}`
}
