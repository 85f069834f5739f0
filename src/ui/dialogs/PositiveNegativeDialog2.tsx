import { openProposal, type Proposal } from './openProposal'

/** Proposes one thing; everything else leaves it. */
export function showPositiveNegativeDialog2(question: Proposal): Promise<boolean> {
  return openProposal(question, { text: 'aligned', positive: 'light' })
}
