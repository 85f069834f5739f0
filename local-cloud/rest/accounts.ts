import type { Account, Family } from '../family/Family'
import { refuse } from './Refusal'
import type { SignedInRequest } from './Routes'

type Asking = Pick<SignedInRequest, 'user' | 'cloud'>

export function accountOf(family: Family, token: string): Account {
  const account = [...family.accounts, ...family.neighbours].find((one) => one.token === token)
  if (!account) throw refuse('Unknown user')
  return account
}

/** The account with this token, which has to be the user's own or that of one of their children. */
export function spokenFor({ user, cloud }: Asking, token: string): Account {
  const account = accountOf(cloud.family, token)
  if (account === user) return account
  if (account.kind === 'child' && account.parents.includes(user.username)) return account
  throw refuse('Only parents can do this')
}

/** Refuses a user name that is taken. */
export function checkName(family: Family, username: string): void {
  const isTaken = family.accounts.some(
    (account) => account.username.toLowerCase() === username.toLowerCase(),
  )
  if (isTaken || !username) throw refuse('This user name is taken')
}

/** The user names of the user and their children. */
export const ownUsernames = ({ user, cloud }: Asking): string[] => [
  user.username,
  ...cloud.family.children
    .filter(({ parents }) => parents.includes(user.username))
    .map(({ username }) => username),
]

export const nameOf = (account: Account) =>
  account.kind === 'adult' ? account.fullname : account.name

/** Empty for children, who sign in without a phone number. */
export const phoneOf = (account: Account) => (account.kind === 'adult' ? account.phoneNumber : '')

/** A person in the format of contacts and requests. */
export const person = (account: Account) => ({
  Name: nameOf(account),
  Phone: phoneOf(account),
  Token: account.token,
  Avatar: account.avatar,
})
