import { useState } from 'react'
import { PageView } from '@/ui/lists/PageView'
import { CustomAppBar } from '@/ui/page/CustomAppBar'
import { useArgument } from '@/ui/page/PageContext'
import styles from './GalleryViewerPage.module.css'
import { ImageViewer } from './ImageViewer'
import { VideoPlayerWidget } from './VideoPlayerWidget'

declare module '@/core/routes' {
  interface RouteArguments {
    '/GalleryViewerPage': { initialIndex: number; files: readonly File[] }
  }
}

/** Shows pictures and videos that are stored on the phone, one on each page. */
export function GalleryViewerPage() {
  const { initialIndex, files } = useArgument('/GalleryViewerPage')
  const [index, setIndex] = useState(initialIndex)
  return (
    <div className={styles.page}>
      <PageView
        index={index}
        onChange={setIndex}
        pages={files.map((file, place) => {
          if (Math.abs(place - index) > 1) return null
          if (file.type.startsWith('image/')) return <ImageViewer key={place} file={file} />
          return <VideoPlayerWidget key={place} file={file} isShown={place === index} />
        })}
      />
      <div className={styles.bar}>
        <CustomAppBar />
      </div>
    </div>
  )
}
