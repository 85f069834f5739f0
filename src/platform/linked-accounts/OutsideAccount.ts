/** The two makers whose accounts open one of ours. */
export type AccountMaker = 'google' | 'facebook'

/** Somebody's account with another maker. */
export interface OutsideAccount {
  id: string
  /** Empty when the maker doesn't tell it. */
  email: string
  name: string
}

/** Lets the user choose an account; nothing when it was left without one. */
export type ChooseAccount = (maker: AccountMaker) => Promise<OutsideAccount | undefined>
