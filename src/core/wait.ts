/** Ends after so many milliseconds; without any, once what is due by now has run. */
export function wait(milliseconds = 0): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds))
}
