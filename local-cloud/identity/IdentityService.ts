import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { sendPage } from '../sendPage'

/** The state's own word on who somebody is: yes, no, or nothing at all. */
export class IdentityService {
  /** Given to browsers, and not yet brought back. */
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

  /** True for a code that it gave, once. */
  redeem(code: string): boolean {
    return this.codes.delete(code)
  }

  private newCode(): string {
    const code = randomUUID()
    this.codes.add(code)
    return code
  }
}
