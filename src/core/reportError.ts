type Reporter = (module: string, error: unknown) => void

let reporter: Reporter = () => {}

/** Errors of background work that no screen waits for. The crash reports take them from here. */
export function reportError(module: string, error: unknown): void {
  reporter(module, error)
}

export function reportErrorsTo(next: Reporter): void {
  reporter = next
}
