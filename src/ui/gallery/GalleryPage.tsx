import { IonContent } from '@ionic/react'
import { CustomAppBar } from '../page/CustomAppBar'
import { IconButton } from '../page/IconButton'
import { iconOf } from '../pictures/pictures'
import { DialogSamples } from './DialogSamples'
import { FormSamples } from './FormSamples'
import styles from './GalleryPage.module.css'
import { MediaSamples } from './MediaSamples'
import { StateSamples } from './StateSamples'
import { TileSamples } from './TileSamples'

/** Every building block in all its states, to look at side by side. */
export function GalleryPage() {
  return (
    <>
      <CustomAppBar
        title="Building blocks"
        onBack={() => history.back()}
        actions={<IconButton icon={iconOf('plus')!} label="Add" onClick={() => {}} />}
      />
      <IonContent>
        <main className={styles.page}>
          <FormSamples />
          <DialogSamples />
          <TileSamples />
          <MediaSamples />
          <StateSamples />
        </main>
      </IonContent>
    </>
  )
}
