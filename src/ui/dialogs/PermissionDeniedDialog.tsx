import { openProposal, type Proposal } from './openProposal'

interface Explanation extends Omit<Proposal, 'message'> {
  description: string
}

/** Says what a refused permission is needed for; true when the user wants to allow it. */
export function showPermissionDeniedDialog(explanation: Explanation): Promise<boolean> {
  const { description, ...proposal } = explanation
  return openProposal(
    { ...proposal, message: description },
    { text: 'centred', positive: 'raised' },
  )
}
