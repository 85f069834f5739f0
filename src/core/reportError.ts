type Reporter = (module: string, error: unknown) => void

let reporter: Reporter = () => {}

/** Reports an error that no page shows. The crash reports receive it from here. */
export function reportError(module: string, error: unknown): void {
  reporter(module, error)
}

export function reportErrorsTo(next: Reporter): void {
  reporter = next
}
