import { ViewStateWidget } from './ViewStateWidget'

/** A message to read; nothing can be done about it. */
export function ViewStateInfoWidget({ message }: { message: string }) {
  return <ViewStateWidget message={message} />
}
