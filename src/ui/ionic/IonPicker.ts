import type { JSX } from '@ionic/core/components'
import { defineCustomElement as definePicker } from '@ionic/core/components/ion-picker.js'
import { defineCustomElement as defineColumn } from '@ionic/core/components/ion-picker-column.js'
import { defineCustomElement as defineOption } from '@ionic/core/components/ion-picker-column-option.js'
import './centreOptions'
import { ionicElement } from './ionicElement'

export const IonPicker = ionicElement<JSX.IonPicker>('ion-picker', definePicker)
export const IonPickerColumn = ionicElement<JSX.IonPickerColumn>('ion-picker-column', defineColumn)
export const IonPickerColumnOption = ionicElement<JSX.IonPickerColumnOption>(
  'ion-picker-column-option',
  defineOption,
)
