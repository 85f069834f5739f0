import type { ComponentProps } from 'react'
import { ViewStateWidget } from './ViewStateWidget'

/** Shown while there are no entries yet. */
export function ViewStateEmptyWidget(props: ComponentProps<typeof ViewStateWidget>) {
  return <ViewStateWidget image="nothing-here" {...props} />
}
