import type { ComponentProps, MouseEvent } from 'react'
import { useOnce } from './useOnce'

interface Props extends Omit<ComponentProps<'button'>, 'type' | 'onClick'> {
  onClick?: (event: MouseEvent<HTMLButtonElement>) => unknown
}

/**
 * The base of all buttons. It ignores a second tap while the action still runs, so send buttons, which
 * may be tapped quickly, don't use it.
 */
export function Button({ onClick, ...button }: Props) {
  const press = useOnce(onClick)
  return <button type="button" {...button} onClick={(event) => void press(event)} />
}
