import type { ComponentProps } from 'react'
import { ViewStateWidget } from './ViewStateWidget'

/** Nothing is there yet. */
export function ViewStateEmptyWidget(props: ComponentProps<typeof ViewStateWidget>) {
  return <ViewStateWidget image="nothing-here" {...props} />
}
