/** Call it before the first of Ionic's elements is drawn. */
export { initialize as setupIonic } from '@ionic/core/components'
