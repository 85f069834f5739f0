/** Whether the phone's user has asked for as little movement on the screen as possible. */
export const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches
