import { Haptics, ImpactStyle } from '@capacitor/haptics'

const tap = (style: ImpactStyle) => () => {
  // Fails in a browser that can't vibrate.
  Haptics.impact({ style }).catch(() => {})
}

/** Short vibrations that confirm a touch. */
export const haptics = { light: tap(ImpactStyle.Light), heavy: tap(ImpactStyle.Heavy) }
