import { observer } from 'mobx-react-lite'
import type { UIEvent } from 'react'
import { t } from '@/core/texts/translations'
import { environment } from '@/platform/environment'
import { useController } from '@/ui/controllers/useController'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { SearchTextField } from '@/ui/form/SearchTextField'
import { ViewByState } from '@/ui/states/ViewByState'
import { ViewStateInfoWidget } from '@/ui/states/ViewStateInfoWidget'
import styles from './GifSearch.module.css'
import { GifSearchController } from './GifSearchController'

/** Resolves to the address of the chosen GIF, or to undefined. */
export async function chooseGif(): Promise<string | undefined> {
  if (!environment('GIPHY_API_KEY')) return undefined
  return dialogStack.open<string>((close) => <GifSearch onChoose={close} />, {
    form: 'sheet',
    label: t('search_gifs'),
  })
}

const GifSearch = observer(function GifSearch(props: { onChoose: (address: string) => void }) {
  const controller = useController(() => new GifSearchController())
  const scroll = ({ currentTarget: list }: UIEvent<HTMLElement>) => {
    if (list.scrollTop + 2 * list.clientHeight > list.scrollHeight) void controller.loadMore()
  }
  return (
    <div className={styles.sheet}>
      <SearchTextField onChange={(words) => controller.search(words)} />
      <div className={styles.list} onScroll={scroll}>
        <ViewByState
          controller={controller}
          viewEmpty={<ViewStateInfoWidget message={t('nosearchresult')} />}
        >
          <div className={styles.gifs}>
            {controller.gifs.map(({ id, title, preview, ratio, address }) => (
              <button key={id} type="button" onClick={() => props.onChoose(address)}>
                <img src={preview} alt={title || 'GIF'} style={{ aspectRatio: 1 / ratio }} />
              </button>
            ))}
          </div>
        </ViewByState>
      </div>
      <small className={styles.source}>{t('powered_by_giphy')}</small>
    </div>
  )
})
