import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { sendPage } from '../sendPage'

/** The state's identity service. Its page lets the user confirm, refuse or go back without a choice. */
export class IdentityService {
  /** Codes that were given to browsers and not redeemed yet. */
  private readonly codes = new Set<string>()

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const { pathname } = new URL(request.url ?? '', 'http://cloud')
    if (!pathname.startsWith('/identity/')) return false
    const leave = (answer: string) => response.writeHead(303, { location: `return${answer}` }).end()
    switch (pathname) {
      case '/identity/yes':
        leave(`?state=local&code=${this.newCode()}`)
        break
      case '/identity/no':
        leave('?error=access_denied&state=local')
        break
      case '/identity/nothing':
        leave('')
        break
      case '/identity/return':
        sendPage(response, 'You can go back to the app now')
        break
      default:
        sendPage(response, 'May the app know who you are?', {
          'Tell the app': 'yes',
          Refuse: 'no',
          'Go back without a word': 'nothing',
        })
    }
    return true
  }

  /** Returns true for a valid code, which is then used up. */
  redeem(code: string): boolean {
    return this.codes.delete(code)
  }

  private newCode(): string {
    const code = randomUUID()
    this.codes.add(code)
    return code
  }
}
