import type { JSX } from '@ionic/core/components'
import { defineCustomElement } from '@ionic/core/components/ion-infinite-scroll.js'
import { ionicElement } from './ionicElement'

export const IonInfiniteScroll = ionicElement<JSX.IonInfiniteScroll>(
  'ion-infinite-scroll',
  defineCustomElement,
)
