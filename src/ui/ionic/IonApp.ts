import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-app.js'
import { ionicElement } from './ionicElement'

export const IonApp = ionicElement<JSX.IonApp>('ion-app', defineCustomElement)
