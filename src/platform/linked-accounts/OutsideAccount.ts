/** The two companies whose accounts can be used to sign in. */
export type AccountMaker = 'google' | 'facebook'

/** The user's account at another company. */
export interface OutsideAccount {
  id: string
  /** Empty if the company doesn't tell it. */
  email: string
  name: string
}

/** Lets the user choose an account. Resolves to undefined if the user cancels. */
export type ChooseAccount = (maker: AccountMaker) => Promise<OutsideAccount | undefined>
