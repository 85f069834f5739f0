import { StorageError } from '@/platform/boxes/Connection'
import { ViewStateWidget } from '@/ui/states/ViewStateWidget'
import { start_failed, storage_closed } from './texts.json'

/** Shown when the app can't start. Nothing that other pages use is available, not even their texts. */
export function StartFailed({ error }: { error?: unknown }) {
  const texts: Record<string, string> =
    error instanceof StorageError ? storage_closed : start_failed
  const { language } = new Intl.Locale(navigator.language)
  const message = texts[language === 'zh' ? 'zhcn' : language] ?? texts.en!
  return (
    <div dir="auto" style={{ height: '100dvh' }}>
      <ViewStateWidget
        image="something-wrong"
        message={message}
        onPressed={() => location.reload()}
      />
    </div>
  )
}
