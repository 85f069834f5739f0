/** Whether the phone can read the picture; an ending in a name proves nothing. */
export async function canBeShown(picture: File): Promise<boolean> {
  try {
    const bitmap = await createImageBitmap(picture)
    bitmap.close()
    return true
  } catch {
    return false
  }
}
