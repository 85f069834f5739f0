/** Whether lines run from right to left here. */
export function isRtl(element: Element): boolean {
  return getComputedStyle(element).direction === 'rtl'
}
