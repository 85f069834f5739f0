/** ms that the server may take to respond to a transaction. */
const PATIENCE = 15_000

/**
 * The official client waits for the response to a transaction before it does anything else. Without this it
 * would wait for ever if the server is silent, or if a proxy responds with an error page, which the client
 * can't read.
 */
class BoundRequest extends XMLHttpRequest {
  private isOfTransaction = false

  override open(method: string, url: string | URL): void {
    super.open(method, url)
    this.isOfTransaction = new URL(url).pathname.startsWith('/v1/')
    if (this.isOfTransaction) this.timeout = PATIENCE
  }

  override get status(): number {
    return this.isPage ? 502 : super.status
  }

  override get responseText(): string {
    return this.isPage ? '{}' : super.responseText
  }

  private get isPage(): boolean {
    if (!this.isOfTransaction || this.readyState !== XMLHttpRequest.DONE || !super.status)
      return false
    return !this.getResponseHeader('content-type')?.includes('json')
  }
}

/** Call it in the client's worker, before the client sends anything. */
export function boundRequests(): void {
  globalThis.XMLHttpRequest = BoundRequest
}
