import '@ionic/react/css/core.css'
import '@fontsource/roboto/400.css'
import '@fontsource/roboto/700.css'
import '../theme.css'
import { IonApp, setupIonicReact } from '@ionic/react'
import { createRoot } from 'react-dom/client'
import { translations, type Table } from '@/core/texts/translations'
import { Dialogs } from '../dialogs/Dialogs'
import { GalleryPage } from './GalleryPage'

// Opened by the development server at /gallery.html?lang=he; no release holds it.

type Texts = Record<string, Table>

const files = import.meta.glob<Texts>('/src/**/texts.json', { import: 'default', eager: true })
const texts = Object.assign({}, ...Object.values(files)) as Texts

function tableOf(language: string): Table {
  const entries = Object.entries(texts).filter(([, sentences]) => language in sentences)
  return Object.fromEntries(entries.map(([key, sentences]) => [key, sentences[language]!]))
}

const language = new URLSearchParams(location.search).get('lang') ?? 'en'
translations.add({ en: tableOf('en'), [language]: tableOf(language) })
translations.setLanguage(language)
document.documentElement.lang = language
document.documentElement.dir = language === 'he' ? 'rtl' : 'ltr'

setupIonicReact({ mode: 'ios' })
createRoot(document.getElementById('root')!).render(
  <IonApp>
    <GalleryPage />
    <Dialogs />
  </IonApp>,
)
