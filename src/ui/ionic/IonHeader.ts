import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-header.js'
import { ionicElement } from './ionicElement'

export const IonHeader = ionicElement<JSX.IonHeader>('ion-header', defineCustomElement)
