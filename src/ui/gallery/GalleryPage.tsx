import type { ComponentType } from 'react'
import { IonContent } from '../ionic/IonContent'
import { CustomAppBar } from '../page/CustomAppBar'
import { IconButton } from '../page/IconButton'
import { iconOf } from '../pictures/pictures'
import { DialogSamples } from './DialogSamples'
import { FormSamples } from './FormSamples'
import styles from './GalleryPage.module.css'
import { MediaSamples } from './MediaSamples'
import { StateSamples } from './StateSamples'
import { TileSamples } from './TileSamples'

/** Samples of the features, each in a file of its own. */
const ofFeatures = Object.values(
  import.meta.glob<Record<string, ComponentType>>('/src/features/**/*Samples.tsx', {
    eager: true,
  }),
).flatMap((module) => Object.values(module))

/** Every UI component in all its states, side by side. */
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
          {ofFeatures.map((Samples) => (
            <Samples key={Samples.name} />
          ))}
        </main>
      </IonContent>
    </>
  )
}
