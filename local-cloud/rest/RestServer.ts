import type { IncomingMessage, ServerResponse } from 'node:http'
import type { LocalCloud } from '../LocalCloud'
import { activity } from './activity'
import { appVersion } from './appVersion'
import { chat } from './chat'
import { children } from './children'
import { contacts } from './contacts'
import { countries } from './countries'
import { devices } from './devices'
import { emoji } from './emoji'
import { languages } from './languages'
import { linking } from './linking'
import { locationHistory } from './locationHistory'
import { locationSharing } from './locationSharing'
import { moments } from './moments'
import { notifications } from './notifications'
import { nuclearFamily } from './nuclearFamily'
import { phoneReports } from './phoneReports'
import { presetTexts } from './presetTexts'
import { profile } from './profile'
import { readBody, readQuery } from './readRequest'
import { Refusal, refuse } from './Refusal'
import { registration } from './registration'
import { Reply, type Routes } from './Routes'
import { signIn } from './signIn'
import { smartLocations } from './smartLocations'
import { watchSettings } from './watchSettings'

const features: Routes[] = [
  activity,
  appVersion,
  chat,
  children,
  contacts,
  countries,
  devices,
  emoji,
  languages,
  linking,
  locationHistory,
  locationSharing,
  moments,
  notifications,
  nuclearFamily,
  phoneReports,
  presetTexts,
  profile,
  registration,
  signIn,
  smartLocations,
  watchSettings,
]

/** The maker's own server: every reply is an envelope with "code", "msg" and "data". */
export class RestServer {
  private readonly routes = new Map<string, Routes[string]>()

  constructor(private readonly cloud: LocalCloud) {
    for (const [call, answer] of features.flatMap((feature) => Object.entries(feature))) {
      if (this.routes.has(call)) throw new Error(`${call} is answered twice`)
      this.routes.set(call, answer)
    }
  }

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    if (!request.url?.startsWith('/api/')) return false
    void this.answer(request, response)
    return true
  }

  private async answer(request: IncomingMessage, response: ServerResponse) {
    const { method = '', headers } = request
    const url = new URL(request.url ?? '', 'http://cloud')
    const query = readQuery(url)
    const entry = this.cloud.journal.add('rest', {
      method,
      path: url.pathname,
      query: query.values,
      authorization: headers.authorization,
    })
    let status = 200
    let reply: { code: string; msg: string; data?: unknown }
    try {
      const { body, uploads } = await readBody(request)
      Object.assign(entry, { body: body.values, files: uploads.map(([name]) => name) })
      if (await this.cloud.faults.strike('rest', request, response)) return

      const route = this.routes.get(`${method} ${url.pathname}`)
      if (!route) throw refuse(`There is no call ${method} ${url.pathname}`, 404)

      const user = this.cloud.family.signedIn(headers.authorization || body.text('token', ''))
      const call = { cloud: this.cloud, query, body, files: Object.fromEntries(uploads), uploads }
      if (!user && !('open' in route)) throw refuse('Please sign in again', 401)

      const data = await ('open' in route
        ? route.open({ ...call, user })
        : route({ ...call, user: user! }))
      reply =
        data instanceof Reply
          ? { code: '1000', msg: data.message, data: data.data }
          : { code: '1000', msg: '', data }
    } catch (error) {
      if (response.destroyed) return
      if (!(error instanceof Refusal)) console.error(`${method} ${url.pathname}`, error)
      status = error instanceof Refusal ? error.status : 500
      reply = {
        code: '1001',
        msg: error instanceof Refusal ? error.message : 'Something went wrong',
      }
    }
    Object.assign(entry, { status, reply })
    response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
    response.end(JSON.stringify(reply))
  }
}
