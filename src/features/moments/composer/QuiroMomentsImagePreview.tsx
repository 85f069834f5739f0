import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '@/core/texts/translations'
import { PageView } from '@/ui/lists/PageView'
import { LoadFileImage } from '@/ui/pictures/LoadFileImage'
import { PostPicture } from '../card/PostPicture'
import { GAP } from './drawCollage'
import { placeIn, type LayoutCellFormat } from './LayoutCellFormat'
import styles from './QuiroMomentsImagePreview.module.css'
import type { QuiroMomentsPostController } from './QuiroMomentsPostController'

/** The pictures of a post, side by side or as the collage that they will be. */
export const QuiroMomentsImagePreview = observer(function QuiroMomentsImagePreview(props: {
  controller: QuiroMomentsPostController
}) {
  const { imagesFiles, imagesNetworkUrls, cellFormats } = props.controller
  if (cellFormats) return <Collage files={imagesFiles} formats={cellFormats} />
  const pictures = [
    ...imagesFiles.map((file, place) => (
      <LoadFileImage key={place} file={file} label={`${t('picture')} ${place + 1}`} />
    )),
    ...imagesNetworkUrls.map((address, place) => (
      <PostPicture key={place} address={address} label={`${t('picture')} ${place + 1}`} />
    )),
  ]
  return <Carousel pictures={pictures} />
})

function Carousel({ pictures }: { pictures: ReactNode[] }) {
  const [index, setIndex] = useState(0)
  const isAlone = pictures.length < 2
  return (
    <PageView
      className={styles.carousel}
      share={isAlone ? 1 : 0.7}
      isLocked={isAlone}
      isEndless
      index={index}
      onChange={setIndex}
      pages={pictures.map((picture, place) => (
        <div key={place} className={styles.card}>
          {picture}
        </div>
      ))}
    />
  )
}

function Collage(props: { files: readonly File[]; formats: readonly LayoutCellFormat[] }) {
  return (
    <div className={styles.collage}>
      {props.formats.map((format, place) => {
        const { x, y, width, height } = placeIn(100, 100 * GAP, format)
        const style = { left: `${x}%`, top: `${y}%`, width: `${width}%`, height: `${height}%` }
        const label = `${t('picture')} ${place + 1}`
        return <LoadFileImage key={place} file={props.files[place]!} label={label} style={style} />
      })}
    </div>
  )
}
