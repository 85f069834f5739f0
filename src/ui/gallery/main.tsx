import '@ionic/core/css/core.css'
import '@fontsource/roboto/400.css'
import '@fontsource/roboto/700.css'
import '../theme.css'
import { createRoot } from 'react-dom/client'
import { translations, type Table } from '@/core/texts/translations'
import { providePhone } from '@/platform/providePhone'
import { Dialogs } from '../dialogs/Dialogs'
import { IonApp } from '../ionic/IonApp'
import { setupIonic } from '../ionic/setupIonic'
import { GalleryPage } from './GalleryPage'

// Open /gallery.html?lang=he in development; releases don't contain it. "&twice" doubles the length of
// every text.

type Texts = Record<string, Table>

const wishes = new URLSearchParams(location.search)
const language = wishes.get('lang') ?? 'en'
const isTwice = wishes.has('twice')

const files = import.meta.glob<Texts>('/src/**/texts.json', { import: 'default', eager: true })
const texts = Object.assign({}, ...Object.values(files)) as Texts

function tableOf(language: string): Table {
  const entries = Object.entries(texts).filter(([, sentences]) => language in sentences)
  return Object.fromEntries(
    entries.map(([key, { [language]: text }]) => [key, isTwice ? `${text} ${text}` : text!]),
  )
}

translations.add({ en: tableOf('en'), [language]: tableOf(language) })
translations.setLanguage(language)
document.documentElement.lang = language
document.documentElement.dir = language === 'he' ? 'rtl' : 'ltr'

providePhone()
setupIonic({ mode: 'ios' })
createRoot(document.getElementById('root')!).render(
  <IonApp>
    <GalleryPage />
    <Dialogs />
  </IonApp>,
)
