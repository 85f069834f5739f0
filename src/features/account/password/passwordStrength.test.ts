import { expect, test } from 'vitest'
import { passwordStrength } from './passwordStrength'

test.each([
  ['', 'no_password_detected', 'grey'],
  ['Ab12!', 'too_short', 'grey'],
  ['short', 'Weak', 'grey'],
  ['lowercas1', 'Weak', 'grey'],
  ['Lowercase', 'Weak', 'red'],
  ['1-lowercase-2', 'Weak', 'red'],
  ['Lowercase1and2', 'Medium', 'yellow'],
  ['Lowercas12!', 'Strong', 'green'],
])('"%s" is %s, in %s', (password, text, color) => {
  expect(passwordStrength(password)).toEqual({ text, color })
})
