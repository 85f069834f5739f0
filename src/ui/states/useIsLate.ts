import { useEffect, useState } from 'react'

/** True once something that should be short has been on screen for `patience` ms. */
export function useIsLate(patience: number): boolean {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), patience)
    return () => clearTimeout(timer)
  }, [patience])
  return isLate
}
