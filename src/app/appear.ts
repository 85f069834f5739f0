import { createAnimation, type AnimationBuilder } from '@ionic/core/components'

/** A page that is there at once, and gone at once. */
export const appear: AnimationBuilder = (_, { enteringEl }) =>
  createAnimation().addElement(enteringEl).beforeRemoveClass('ion-page-invisible').duration(0)
