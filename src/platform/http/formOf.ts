/** A form of the given values in their text form; absent ones are left out, lists send each item. */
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

/** How the server gets every file: it looks at the name, not at the type. */
export function asBytes(file: Blob, name: string): File {
  return new File([file], name, { type: 'application/octet-stream' })
}
