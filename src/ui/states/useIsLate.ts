import { useEffect, useState } from 'react'

/** Whether so many milliseconds have passed since something appeared that should soon be gone. */
export function useIsLate(patience: number): boolean {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), patience)
    return () => clearTimeout(timer)
  }, [patience])
  return isLate
}
