import { Capacitor } from '@capacitor/core'
import { environment } from '@/platform/environment'

interface Visitor {
  session: string
  id: string
  externalId: string
}

/** The help desk's own server: who is signed in there, and how many messages wait. */
export class HelpDeskLine {
  private session?: string

  get isSignedIn(): boolean {
    return this.session !== undefined
  }

  /** The page with the conversation. What opens it stands where no server writes it down. */
  get window(): string {
    return `${environment('HELP_DESK_URL')}/window#${this.session}`
  }

  async signIn(token: string): Promise<Visitor> {
    const isApple = Capacitor.getPlatform() === 'ios'
    const channel = environment(isApple ? 'ZENDESK_IOS_KEY' : 'ZENDESK_ANDROID_KEY')
    const body = JSON.stringify({ token, channel })
    const visitor = (await this.ask('session', { method: 'POST', body })) as Visitor
    this.session = visitor.session
    return visitor
  }

  async signOut(): Promise<void> {
    const leaving = this.ask('session', { method: 'DELETE' })
    this.session = undefined
    await leaving
  }

  async getUnreadMessageCount(): Promise<number> {
    return (await this.ask('unread')) as number
  }

  private async ask(what: string, request: RequestInit = {}): Promise<unknown> {
    const headers = { authorization: this.session ?? '' }
    const reply = await fetch(`${environment('HELP_DESK_URL')}/${what}`, { ...request, headers })
    if (!reply.ok) throw new Error(`The help desk answers ${reply.status}.`)
    return reply.json()
  }
}
