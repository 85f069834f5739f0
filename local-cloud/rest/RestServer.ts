import type { IncomingMessage, ServerResponse } from 'node:http'
import type { LocalCloud } from '../LocalCloud'
import { codes } from './account/codes'
import { linkedAccounts } from './account/linkedAccounts'
import { passwords } from './account/passwords'
import { profile } from './account/profile'
import { registration } from './account/registration'
import { signIn } from './account/signIn'
import { appVersion } from './app/appVersion'
import { countries } from './app/countries'
import { languages } from './app/languages'
import { notifications } from './app/notifications'
import { phoneReports } from './app/phoneReports'
import { calls } from './calls/calls'
import { chat } from './chat/chat'
import { emoji } from './chat/emoji'
import { presetTexts } from './chat/presetTexts'
import { children } from './children/children'
import { childSignIn } from './children/childSignIn'
import { childTransfers } from './children/childTransfers'
import { locationSharing } from './children/locationSharing'
import { contactRequests } from './contacts/contactRequests'
import { contacts } from './contacts/contacts'
import { familyBubbles } from './contacts/familyBubbles'
import { nuclearFamily } from './contacts/nuclearFamily'
import { people } from './contacts/people'
import { comments } from './moments/comments'
import { hiddenPeople } from './moments/hiddenPeople'
import { moments } from './moments/moments'
import { readBody, readQuery } from './readRequest'
import { Refusal, refuse } from './Refusal'
import { Reply, type Routes } from './Routes'
import { subscriptions } from './subscriptions/subscriptions'
import { activity } from './watches/activity'
import { devices } from './watches/devices'
import { linking } from './watches/linking'
import { locationHistory } from './watches/locationHistory'
import { otherDevices } from './watches/otherDevices'
import { smartLocations } from './watches/smartLocations'
import { watchSettings } from './watches/watchSettings'

const features: Routes[] = [
  activity,
  appVersion,
  calls,
  chat,
  childSignIn,
  childTransfers,
  children,
  codes,
  comments,
  contactRequests,
  contacts,
  countries,
  devices,
  emoji,
  familyBubbles,
  hiddenPeople,
  languages,
  linkedAccounts,
  linking,
  locationHistory,
  locationSharing,
  moments,
  notifications,
  nuclearFamily,
  otherDevices,
  passwords,
  people,
  phoneReports,
  presetTexts,
  profile,
  registration,
  signIn,
  smartLocations,
  subscriptions,
  watchSettings,
]

/** The maker's own server. Every response has "code", "msg" and "data". */
export class RestServer {
  private readonly routes = new Map<string, Routes[string]>()
  private readonly paths = new Set<string>()

  constructor(private readonly cloud: LocalCloud) {
    for (const [route, answer] of features.flatMap((feature) => Object.entries(feature))) {
      if (this.routes.has(route)) throw new Error(`${route} is answered twice`)
      this.routes.set(route, answer)
      this.paths.add(route.slice(route.indexOf(' ') + 1))
    }
  }

  /** Handles unknown paths below "/api/", too, since they are mistakes of the app. */
  handle(request: IncomingMessage, response: ServerResponse): boolean {
    const { pathname } = new URL(request.url ?? '', 'http://cloud')
    if (!pathname.startsWith('/api/') && !this.paths.has(pathname)) return false
    void this.answer(request, response)
    return true
  }

  private async answer(request: IncomingMessage, response: ServerResponse) {
    const { method = '', headers } = request
    const { authorization = '' } = headers
    const url = new URL(request.url ?? '', 'http://cloud')
    const query = readQuery(url)
    const entry = this.cloud.journal.add('rest', {
      method,
      path: url.pathname,
      query: query.values,
      authorization,
    })
    let status = 200
    let reply: { code: string; msg: string; data?: unknown }
    try {
      const { body, uploads } = await readBody(request)
      Object.assign(entry, { body: body.values, files: uploads.map(([name]) => name) })
      if (await this.cloud.faults.strike('rest', request, response)) return

      const route = this.routes.get(`${method} ${url.pathname}`)
      if (!route) throw refuse(`There is no route ${method} ${url.pathname}`, 404)

      const user = this.cloud.family.signedIn(authorization || body.text('token', ''))
      const restRequest = {
        cloud: this.cloud,
        address: `http://${headers.host}`,
        authorization,
        query,
        body,
        files: Object.fromEntries(uploads),
        uploads,
      }
      if (!user && !('open' in route)) throw refuse('Please sign in again', 401)

      const data = await ('open' in route
        ? route.open({ ...restRequest, user })
        : route({ ...restRequest, user: user! }))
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
    if (this.cloud.faults.breakAfterWork('rest', request, response)) return
    response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' })
    response.end(JSON.stringify(reply))
  }
}
