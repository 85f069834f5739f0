import type { Account, Family } from '../family/Family'
import { refuse } from './Refusal'
import type { SignedInRequest } from './Routes'

type Asking = Pick<SignedInRequest, 'user' | 'cloud'>

export function accountOf(family: Family, token: string): Account {
  const account = [...family.accounts, ...family.neighbours].find((one) => one.token === token)
  if (!account) throw refuse('Unknown user')
  return account
}

/** The user, or a child for whom the user speaks as a parent. */
export function spokenFor({ user, cloud }: Asking, token: string): Account {
  const account = accountOf(cloud.family, token)
  if (account === user) return account
  if (account.kind === 'child' && account.parents.includes(user.username)) return account
  throw refuse('Only parents can do this')
}

/** Refuses a name that somebody else has. */
export function checkName(family: Family, username: string): void {
  const isTaken = family.accounts.some(
    (account) => account.username.toLowerCase() === username.toLowerCase(),
  )
  if (isTaken || !username) throw refuse('This user name is taken')
}

/** Everybody for whom the user speaks. */
export const ownUsernames = ({ user, cloud }: Asking): string[] => [
  user.username,
  ...cloud.family.children
    .filter(({ parents }) => parents.includes(user.username))
    .map(({ username }) => username),
]

export const nameOf = (account: Account) =>
  account.kind === 'adult' ? account.fullname : account.name

/** A child has no number of its own here. */
export const phoneOf = (account: Account) => (account.kind === 'adult' ? account.phoneNumber : '')

/** A person as requests carry it. */
export const person = (account: Account) => ({
  Name: nameOf(account),
  Phone: phoneOf(account),
  Token: account.token,
  Avatar: account.avatar,
})
