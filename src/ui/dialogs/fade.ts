import { createAnimation, type Animation } from '@ionic/core/components'
import { isCalm } from '@/platform/device/isCalm'

/** Fades dialogs in and out in place, without sliding. */
export function fadeIn(modal: HTMLElement): Animation {
  const root = modal.shadowRoot!
  const backdrop = createAnimation()
    .addElement(root.querySelector('ion-backdrop')!)
    .fromTo('opacity', 0.01, 'var(--backdrop-opacity)')
    .beforeStyles({ 'pointer-events': 'none' })
    .afterClearStyles(['pointer-events'])
  const card = createAnimation()
    .addElement(root.querySelector('.modal-wrapper')!)
    .fromTo('opacity', 0, 1)
    .fromTo('transform', isCalm() ? 'none' : 'scale(0.94)', 'scale(1)')
  return createAnimation()
    .addElement(modal)
    .easing('ease-out')
    .duration(isCalm() ? 0 : 200)
    .addAnimation([backdrop, card])
}

export function fadeOut(modal: HTMLElement): Animation {
  const root = modal.shadowRoot!
  const backdrop = createAnimation()
    .addElement(root.querySelector('ion-backdrop')!)
    .fromTo('opacity', 'var(--backdrop-opacity)', 0)
  const card = createAnimation()
    .addElement(root.querySelector('.modal-wrapper')!)
    .fromTo('opacity', 1, 0)
  return createAnimation()
    .addElement(modal)
    .easing('ease-in')
    .duration(isCalm() ? 0 : 150)
    .addAnimation([backdrop, card])
}
