/** ms that the server may take to respond to a transaction. */
const PATIENCE = 15_000

/**
 * The official client waits for the response to a transaction before it does anything else. Without this it
 * would wait for ever if the server is silent, or if a proxy responds with an error page, which the client
 * can't read.
 */
class BoundRequest extends XMLHttpRequest {
  static tellUploadBroke = () => {}
  private isOfTransaction = false

  override open(method: string, url: string | URL): void {
    super.open(method, url)
    this.isOfTransaction = new URL(url).pathname.startsWith('/v1/')
    if (this.isOfTransaction) this.timeout = PATIENCE
  }

  override setRequestHeader(name: string, value: string): void {
    super.setRequestHeader(name, value)
    if (name === 'X-Goog-Upload-Command' && value.startsWith('upload'))
      this.addEventListener('error', () => BoundRequest.tellUploadBroke())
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

/**
 * Call it in the client's worker, before the client sends anything. `tellUploadBroke` is called when the
 * connection breaks while a part of a large file is being sent, which the client keeps to itself.
 */
export function boundRequests(tellUploadBroke: () => void): void {
  BoundRequest.tellUploadBroke = tellUploadBroke
  globalThis.XMLHttpRequest = BoundRequest
}
