import { plainDigits } from '@/core/plainDigits'
import { withPlus } from '@/core/withPlus'

/** Removes characters that don't occur in numbers such as "(555) 0001" or "+49 151/234". */
export const phoneCharacters = (typed: string): string =>
  plainDigits(typed).replaceAll(/[^\d\s+()/.-]/g, '')

/** Whether the number was typed with a dial code. The chosen country then doesn't matter. */
export const hasDialCode = (typed: string): boolean => withPlus(typed).startsWith('+')

export const digitsOf = (text: string): string => text.replaceAll(/\D/g, '')
