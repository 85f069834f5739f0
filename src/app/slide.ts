import { createAnimation, type AnimationBuilder } from '@ionic/core/components'

/** Slides a page in from the side over the one below, which moves a little, and back again. */
export const slide: AnimationBuilder = (_, { enteringEl, leavingEl, direction }) => {
  const side = document.dir === 'rtl' ? -1 : 1
  const [above, below] = direction === 'back' ? [leavingEl, enteringEl] : [enteringEl, leavingEl]
  const move = (page: HTMLElement | undefined, away: number) => {
    const way = [`translateX(${away * side}%)`, 'translateX(0)'] as const
    const [from, to] = page === enteringEl ? way : way.toReversed()
    const movement = createAnimation().fromTo('transform', from!, to!)
    return page ? movement.addElement(page).afterClearStyles(['box-shadow']) : movement
  }
  return createAnimation()
    .addElement(enteringEl)
    .beforeRemoveClass('ion-page-invisible')
    .duration(300)
    .easing('cubic-bezier(0.32, 0.72, 0, 1)')
    .addAnimation([
      move(above, 100).beforeStyles({ 'box-shadow': '0 0 24px rgb(0 0 0 / 16%)' }),
      move(below, -30),
    ])
}
