import { openProposal, type Proposal } from './openProposal'

interface Explanation extends Omit<Proposal, 'message'> {
  description: string
}

/** Explains what a denied permission is for. True if the user wants to allow it. */
export function showPermissionDeniedDialog(explanation: Explanation): Promise<boolean> {
  const { description, ...proposal } = explanation
  return openProposal(
    { ...proposal, message: description },
    { text: 'centred', positive: 'raised' },
  )
}
