import type { ComponentProps, MouseEvent } from 'react'
import { useOnce } from './useOnce'

interface Props extends Omit<ComponentProps<'button'>, 'type' | 'onClick'> {
  onClick?: (event: MouseEvent<HTMLButtonElement>) => unknown
}

/**
 * What every button is made of, except those that send, which may be quick: a second tap doesn't
 * start an action that still runs.
 */
export function Button({ onClick, ...button }: Props) {
  const press = useOnce(onClick)
  return <button type="button" {...button} onClick={(event) => void press(event)} />
}
