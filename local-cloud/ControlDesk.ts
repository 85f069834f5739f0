import type { IncomingMessage, ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'
import type { Fault } from './Faults'
import type { ServerName } from './Journal'
import type { LocalCloud, Release } from './LocalCloud'

/** Controls the cloud by HTTP, for tests that run in a browser and for people with `curl`. */
export class ControlDesk {
  constructor(private readonly cloud: LocalCloud) {}

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    if (!request.url?.startsWith('/control/')) return false
    this.operate(request).then(
      (answer) => {
        response.writeHead(answer === undefined ? 204 : 200, { 'content-type': 'application/json' })
        response.end(answer === undefined ? '' : JSON.stringify(answer))
      },
      (error: unknown) => response.writeHead(400).end(String(error)),
    )
    return true
  }

  private async operate(request: IncomingMessage): Promise<unknown> {
    const { journal, faults, watches, push } = this.cloud
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://cloud')
    const [, , what, imei = ''] = pathname.split('/')
    switch (`${request.method} ${what}`) {
      case 'GET journal':
        return journal.entries((searchParams.get('server') as ServerName | null) ?? undefined)
      case 'DELETE journal':
        return journal.clear()
      case 'POST faults':
        faults.add((await json(request)) as Fault)
        return
      case 'DELETE faults':
        return faults.clear()
      case 'POST watches':
        return watches.walk(imei)
      case 'DELETE watches':
        return watches.rest(imei)
      case 'POST release':
        this.cloud.newestRelease = (await json(request)) as Release
        return
      case 'POST push': {
        const { to, message } = (await json(request)) as { to: string; message: object }
        return { phones: push.send(to, message) }
      }
      default:
        throw new Error(`There is no switch ${request.method} ${pathname}`)
    }
  }
}
