import { ViewStateWidget } from './ViewStateWidget'

/** A message without an action. */
export function ViewStateInfoWidget({ message }: { message: string }) {
  return <ViewStateWidget message={message} />
}
