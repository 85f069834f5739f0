import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-modal.js'
import { ionicOverlay } from './ionicOverlay'

export const IonModal = ionicOverlay<JSX.IonModal>('ion-modal', defineCustomElement)
