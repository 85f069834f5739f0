/** Whether the phone is set to reduced motion. */
export const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches
