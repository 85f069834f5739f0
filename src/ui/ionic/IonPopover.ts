import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-popover.js'
import { ionicOverlay } from './ionicOverlay'

export const IonPopover = ionicOverlay<JSX.IonPopover>('ion-popover', defineCustomElement)
