export const roles = ['Family', 'Friends', 'Besties', 'Acquaintances'].map((role, index) => ({
  id: index + 1,
  role,
  isactive: true,
}))

/** How one user sees another. Users go by their user names here; every tie has its other half. */
export interface Tie {
  owner: string
  contact: string
  roleId: number
  alias: string
  /** Their families have come together, though each stays a family of its own. */
  isFamilyRelated?: boolean
}

/**
 * A question that waits for an answer: to be related, to be related and join the family ("bubble"),
 * to join the family, or to administer a child.
 */
export interface Request {
  kind: 'relation' | 'bubble' | 'family' | 'transfer'
  from: string
  to: string
  at: Date
  /** How the sender will see the receiver. */
  roleId: number
  alias: string
  /** Children of the sender who get the same contact. */
  children: { username: string; roleId: number; isLocationShared: boolean }[]
  /** Whose administration is handed over. */
  child?: string
}

type Asked = Pick<Request, 'kind' | 'from' | 'to'> & Partial<Request>

/** Who knows whom, and who has asked whom for what. */
export class Relations {
  private ties: Tie[] = []
  requests: Request[] = []
  /** Who, or whose children, see no posts of whom. */
  hidden: { by: string; whom: string; isForKidsOnly: boolean }[] = []
  /** Hears of each two who are related from now on. */
  onRelate: (one: string, other: string) => void = () => {}

  constructor() {
    this.relate('anna.berg', 'ben.berg', 1)
    this.relate('anna.berg', 'greta.falk', 1, ['Grandma', ''])
    this.relate('anna.berg', 'carla.stern', 2)
    this.relate('ben.berg', 'carla.stern', 4)
    this.relate('ben.berg', 'greta.falk', 1, ['Mum', 'Benny'])
    this.relate('carla.stern', 'dora.lind', 3)
    this.relate('carla.stern', 'mei.tan', 2)
    this.relate('greta.falk', 'gus.hale', 2)
    this.relate('greta.falk', 'ivy.lane', 3)
    for (const child of ['mia.berg', 'leo.berg', 'emma.berg', 'noah.berg']) {
      this.relate(child, 'anna.berg', 1, ['Mum', ''])
      this.relate(child, 'ben.berg', 1, ['Dad', ''])
    }
    for (const child of ['kai.tan', 'lin.tan', 'jun.tan'])
      this.relate(child, 'mei.tan', 1, ['Mum', ''])
    this.relate('mia.berg', 'leo.berg', 1)
    this.relate('mia.berg', 'carla.stern', 2)

    this.ask({ kind: 'relation', from: 'emil.roth', to: 'anna.berg', roleId: 2 })
    this.ask({ kind: 'relation', from: 'gus.hale', to: 'mia.berg', roleId: 2 })
    this.ask({ kind: 'relation', from: 'anna.berg', to: 'hana.sato', roleId: 2, alias: 'Hana' })
    this.ask({ kind: 'bubble', from: 'fay.moss', to: 'anna.berg', roleId: 1 })
    this.ask({ kind: 'bubble', from: 'ben.berg', to: 'gus.hale', roleId: 1 })
    this.ask({ kind: 'family', from: 'carla.stern', to: 'anna.berg' })
    this.ask({ kind: 'family', from: 'anna.berg', to: 'greta.falk' })
    this.ask({ kind: 'transfer', from: 'ben.berg', to: 'anna.berg', child: 'emma.berg' })
  }

  tiesOf(owner: string): Tie[] {
    return this.ties.filter((tie) => tie.owner === owner)
  }

  tie(owner: string, contact: string): Tie | undefined {
    return this.ties.find((tie) => tie.owner === owner && tie.contact === contact)
  }

  /** Whether the two are related, or one has asked the other. */
  isKnown(one: string, other: string): boolean {
    const names = [one, other]
    return (
      this.tie(one, other) !== undefined ||
      this.requests.some(
        ({ kind, from, to }) => kind === 'relation' && names.includes(from) && names.includes(to),
      )
    )
  }

  relate(
    one: string,
    other: string,
    roleId: number,
    [alias, ownAlias]: [string, string] = ['', ''],
    otherRoleId = roleId,
  ): void {
    this.part(one, other)
    this.ties.push(
      { owner: one, contact: other, roleId, alias },
      { owner: other, contact: one, roleId: otherRoleId, alias: ownAlias },
    )
    this.onRelate(one, other)
  }

  /** Two who are related already bring their families together. */
  joinFamilies(one: string, other: string): void {
    for (const tie of [this.tie(one, other), this.tie(other, one)])
      if (tie) tie.isFamilyRelated = true
  }

  part(one: string, other: string): void {
    const isBetween = ({ owner, contact }: Tie) =>
      (owner === one && contact === other) || (owner === other && contact === one)
    this.ties = this.ties.filter((tie) => !isBetween(tie))
  }

  /** Asking again replaces the first question. */
  ask(asked: Asked): void {
    this.take(asked)
    this.requests.push({ at: new Date(), roleId: 1, alias: '', children: [], ...asked })
  }

  /** Takes a question off the list, because it is answered or withdrawn. */
  take({ kind, from, to, child }: Asked): Request | undefined {
    const found = this.requests.find(
      (one) => one.kind === kind && one.from === from && one.to === to && one.child === child,
    )
    this.requests = this.requests.filter((one) => one !== found)
    return found
  }

  asked(kind: Request['kind'], side: 'from' | 'to', usernames: string[]): Request[] {
    return this.requests.filter((one) => one.kind === kind && usernames.includes(one[side]))
  }

  /** Nobody knows a deleted account any more. */
  forget(username: string): void {
    this.ties = this.ties.filter(({ owner, contact }) => ![owner, contact].includes(username))
    this.requests = this.requests.filter(
      ({ from, to, child }) => ![from, to, child].includes(username),
    )
    this.hidden = this.hidden.filter(({ by, whom }) => ![by, whom].includes(username))
  }
}
