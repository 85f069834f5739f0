import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-datetime.js'
import './centreOptions'
import { ionicElement } from './ionicElement'

export const IonDatetime = ionicElement<JSX.IonDatetime>('ion-datetime', defineCustomElement)
