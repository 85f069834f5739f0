import { useState } from 'react'
import { CustomButton } from '../form/CustomButton'
import { CarouselWithIndicator } from '../media/CarouselWithIndicator'
import { CountdownWidget } from '../media/CountdownWidget'
import { showFullScreenImage } from '../media/FullScreenImage'
import { IconProgressSlider } from '../media/IconProgressSlider'
import { IconTabBar } from '../page/IconTabBar'
import { CustomAvatar } from '../pictures/CustomAvatar'
import { CustomImageBox } from '../pictures/CustomImageBox'
import { Picture } from '../pictures/Picture'
import styles from './GalleryPage.module.css'
import { Section } from './Section'
import { roleNames } from './TileSamples'

const online = (name: string) => `${location.origin}/assets/images/${name}.svg`
const pages = [1, 2, 3].map((page) => (
  <div key={page} className={styles.carouselPage}>
    {page}
  </div>
))

export function MediaSamples() {
  const [seconds, setSeconds] = useState(65)
  return (
    <>
      <Section title="CustomAvatar, CustomImageBox">
        <div className={styles.row}>
          <CustomAvatar size={60} label="Mia" />
          <CustomAvatar size={60} avatar={online('default-avatar')} label="Ben" />
          <CustomAvatar size={60} avatar={online('default-avatar')} isFaded label="Ben" />
          <CustomAvatar size={60} avatar={online('missing')} label="Lost" />
          <CustomAvatar size={60} hasCamera label="Take a picture" />
        </div>
        <div className={styles.row}>
          <CustomImageBox size={80} address={online('street')} placeholder="pictures" />
          <CustomImageBox size={80} placeholder="pictures" shape="circle" />
          <CustomImageBox size={80} address="logo" placeholder="avatar" fit="contain" />
        </div>
      </Section>
      <Section title="IconTabBar, IconProgressSlider">
        <IconTabBar initialIndex={1} tabs={roleNames()} onTap={() => {}} />
        <IconProgressSlider initialIndex={1} tabs={roleNames()} onTap={() => {}} />
      </Section>
      <Section title="CarouselWithIndicator">
        <CarouselWithIndicator items={pages} height={150} sliderHeight={120} enableScroll />
      </Section>
      <Section title="CountdownWidget, FullScreenImage">
        <div className={styles.row}>
          <CountdownWidget seconds={seconds} onFinished={() => setSeconds(3600)} />
          <CustomButton
            look="soft"
            isSmall
            onClick={() => showFullScreenImage({ pictures: [online('onboarding-1')] })}
          >
            FullScreenImage
          </CustomButton>
          <CustomButton
            look="soft"
            isSmall
            onClick={() =>
              showFullScreenImage({
                pictures: [online('onboarding-1'), online('missing'), 'onboarding-3'],
                initialIndex: 2,
              })
            }
          >
            FullScreenImage, three
          </CustomButton>
        </div>
        <Picture name="logo" size={48} />
      </Section>
    </>
  )
}
