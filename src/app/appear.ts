import { createAnimation, type AnimationBuilder } from '@ionic/core/components'

/** Shows and hides a page without an animation. */
export const appear: AnimationBuilder = (_, { enteringEl }) =>
  createAnimation().addElement(enteringEl).beforeRemoveClass('ion-page-invisible').duration(0)
