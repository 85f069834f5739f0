export const roles = ['Family', 'Friends', 'Besties', 'Acquaintances'].map((role, index) => ({
  id: index + 1,
  role,
  isactive: true,
}))

/**
 * How one user sees a contact. The contact has a tie for the opposite direction. Both are given by
 * their user names.
 */
export interface Tie {
  owner: string
  contact: string
  roleId: number
  alias: string
  /** Their families are connected, but stay separate families. */
  isFamilyRelated?: boolean
}

/**
 * An open request: to become contacts ("relation"), to become contacts and connect both families
 * ("bubble"), to join the family ("family") or to administer a child ("transfer").
 */
export interface Request {
  kind: 'relation' | 'bubble' | 'family' | 'transfer'
  from: string
  to: string
  at: Date
  /** The role that the sender gives to the receiver. */
  roleId: number
  alias: string
  /** Children of the sender who get the receiver as a contact, too. */
  children: { username: string; roleId: number; isLocationShared: boolean }[]
  /** User name of the child to administer. */
  child?: string
}

type Asked = Pick<Request, 'kind' | 'from' | 'to'> & Partial<Request>

/** The contacts of all users, and their open requests. */
export class Relations {
  private ties: Tie[] = []
  requests: Request[] = []
  /** Users who see no posts of `whom`: `by` and the children of `by`, or only the children. */
  hidden: { by: string; whom: string; isForKidsOnly: boolean }[] = []
  /** Called whenever two users become contacts. */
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

  /** Whether the two are contacts, or one has sent the other a request. */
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

  /** Connects the families of two contacts. */
  joinFamilies(one: string, other: string): void {
    for (const tie of [this.tie(one, other), this.tie(other, one)])
      if (tie) tie.isFamilyRelated = true
  }

  part(one: string, other: string): void {
    const isBetween = ({ owner, contact }: Tie) =>
      (owner === one && contact === other) || (owner === other && contact === one)
    this.ties = this.ties.filter((tie) => !isBetween(tie))
  }

  /** Adds a request. It replaces an earlier one of the same kind between the two. */
  ask(asked: Asked): void {
    this.take(asked)
    this.requests.push({ at: new Date(), roleId: 1, alias: '', children: [], ...asked })
  }

  /** Removes a request that was answered or withdrawn, and returns it. */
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

  /** Removes everything about a deleted account. */
  forget(username: string): void {
    this.ties = this.ties.filter(({ owner, contact }) => ![owner, contact].includes(username))
    this.requests = this.requests.filter(
      ({ from, to, child }) => ![from, to, child].includes(username),
    )
    this.hidden = this.hidden.filter(({ by, whom }) => ![by, whom].includes(username))
  }
}
