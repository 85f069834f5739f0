import type { ReactNode } from 'react'
import { CustomCachedNetworkImage } from '../pictures/CustomCachedNetworkImage'

/** Pictures of more than 16 million pixels are scaled down, since phones run out of memory. */
const SIDE = 4000

interface Props {
  address: string
  label?: string
  placeholder: ReactNode
  errorWidget: ReactNode
}

/**
 * A full-screen picture that can be zoomed. It shows the phone's small copy at once, also offline, and
 * covers it with the sharp one when that has loaded.
 */
export function SharpPicture(picture: Props) {
  return (
    <>
      <CustomCachedNetworkImage {...picture} />
      <CustomCachedNetworkImage address={picture.address} width={SIDE} height={SIDE} />
    </>
  )
}
