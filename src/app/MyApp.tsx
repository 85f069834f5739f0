import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { inBackground } from '@/core/inBackground'
import { find, findIfPresent } from '@/core/registry'
import { t, translations } from '@/core/texts/translations'
import { whenIdle } from '@/core/whenIdle'
import { dialogStack } from '@/ui/dialogs/dialogStack'
import { ToastUtils } from '@/ui/dialogs/ToastUtils'
import { IonApp } from '@/ui/ionic/IonApp'
import { IonNav } from '@/ui/ionic/IonNav'
import { setupIonic } from '@/ui/ionic/setupIonic'
import { closeKeyboardOnTapOutside } from '@/ui/page/closeKeyboardOnTapOutside'
import { lazily } from '@/ui/page/lazily'
import { initialRoute } from './initialRoute'
import { slide } from './slide'
import { SubMain } from './SubMain'

setupIonic({
  mode: 'ios',
  hardwareBackButton: false,
  swipeBackEnabled: true,
  navAnimation: slide,
})

/** The root component: the open pages, with the dialogs above them. */
export const MyApp = observer(function MyApp() {
  const { language } = translations
  useEffect(() => {
    document.documentElement.lang = language
    document.documentElement.dir = language === 'he' ? 'rtl' : 'ltr'
  }, [language])

  useEffect(followPhone, [])

  const nav = useRef<HTMLIonNavElement>(null)
  useEffect(() => {
    const navigator = find('Navigator')
    navigator.attach(nav.current!)
    void navigator.replaceAll(initialRoute()).then(async () => {
      if (import.meta.env.DEV) await (await import('./openFromAddress')).openFromAddress()
      // The rest loads after the first page is on screen.
      await whenIdle()
      inBackground('MyApp.loadDialogs', loadDialogs())
      inBackground('MyApp.moveFocus', moveFocus())
      await SubMain.startPush()
    })
  }, [])

  return (
    <IonApp>
      <IonNav ref={nav} />
      <OpenDialogs />
    </IonApp>
  )
})

/** Dialogs load after the first page, which has none. */
const loadDialogs = async () => (await import('@/ui/dialogs/Dialogs')).Dialogs
const Dialogs = lazily(loadDialogs)

const moveFocus = async () => (await import('@/ui/page/moveFocusWithPages')).moveFocusWithPages()

const OpenDialogs = observer(() => dialogStack.dialogs.length > 0 && <Dialogs />)

/** Reacts to a new connection and a new language while the app runs. */
function followPhone(): void {
  addEventListener('languagechange', () =>
    translations.setLanguage(new Intl.Locale(navigator.language).language),
  )
  reaction(
    () => find('Connectivity').isInternetAvailable,
    (isBack) => {
      if (!isBack) return
      findIfPresent('Documents')?.reconnect()
      findIfPresent('CallDocuments')?.reconnect()
      // The toast on screen may still say "offline".
      ToastUtils.cancel()
      ToastUtils.showToastSuccess(t('internet_restored'), { icon: 'wifi' })
    },
  )
  closeKeyboardOnTapOutside()
}
