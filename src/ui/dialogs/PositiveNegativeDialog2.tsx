import { openProposal, type Proposal } from './openProposal'

/** Proposes one action. True only if the user accepts it. */
export function showPositiveNegativeDialog2(question: Proposal): Promise<boolean> {
  return openProposal(question, { text: 'aligned', positive: 'light' })
}
