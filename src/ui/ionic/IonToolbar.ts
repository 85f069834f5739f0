import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-toolbar.js'
import { ionicElement } from './ionicElement'

export const IonToolbar = ionicElement<JSX.IonToolbar>('ion-toolbar', defineCustomElement)
