import type { TextKey } from '@/core/texts/TextKey'

/** Each match makes a password stronger: an upper-case letter, two digits, a special character. */
const signs = [/[A-Z]/, /[0-9].*[0-9]/, /[!@#$&*]/]
const SHORTEST = 9

interface Grade {
  text: TextKey
  color: 'grey' | 'red' | 'yellow' | 'green'
}

const grades = [
  { text: 'Weak', color: 'grey' },
  { text: 'Weak', color: 'red' },
  { text: 'Medium', color: 'yellow' },
  { text: 'Strong', color: 'green' },
] as const satisfies Grade[]

/** The number of matching patterns, from 0 to 3. */
function passwordStrengthLevel(password: string): number {
  return signs.filter((sign) => sign.test(password)).length
}

export function passwordStrength(password: string): Grade {
  if (!password) return { text: 'no_password_detected', color: 'grey' }
  const level = passwordStrengthLevel(password)
  if (level > 0 && isTooShort(password)) return { text: 'too_short', color: 'grey' }
  return grades[level]!
}

export const isTooShort = (password: string): boolean => password.length < SHORTEST
