import { createAnimation, type AnimationBuilder } from '@ionic/core/components'

/** Slides a page up over the one below, and down again when it closes. */
export const rise: AnimationBuilder = (_, { enteringEl, leavingEl, direction }) => {
  const isLeaving = direction === 'back'
  const way = ['translateY(100%)', 'translateY(0)'] as const
  const [from, to] = isLeaving ? way.toReversed() : way
  return createAnimation()
    .addElement(enteringEl)
    .beforeRemoveClass('ion-page-invisible')
    .duration(300)
    .easing('cubic-bezier(0.32, 0.72, 0, 1)')
    .addAnimation(
      createAnimation()
        .addElement(isLeaving ? leavingEl : enteringEl)
        .fromTo('transform', from!, to!)
        .afterClearStyles(['transform']),
    )
}
