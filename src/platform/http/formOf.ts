/**
 * Creates a form with the values as text. Undefined ones are left out, and each item of a list is a
 * field of its own.
 */
export function formOf(
  values: Record<string, string | number | boolean | Blob | string[] | undefined>,
): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(values)) {
    for (const item of Array.isArray(value) ? value : [value])
      if (item !== undefined) form.append(name, item instanceof Blob ? item : String(item))
  }
  return form
}

/** Files are sent without their type, since the server looks only at the name. */
export function asBytes(file: Blob, name: string): File {
  return new File([file], name, { type: 'application/octet-stream' })
}
