import { IonRefresher, IonRefresherContent } from '../ionic/IonRefresher'
import { useHasAppeared } from '../page/useHasAppeared'

interface Props {
  disabled?: boolean
  onRefresh: () => Promise<unknown>
}

/** Place it directly in a page's `IonContent`. The spinner turns until `onRefresh` settles. */
export function PullToRefresh({ disabled, onRefresh }: Props) {
  // Nobody sees it before they pull.
  if (!useHasAppeared()) return null
  return (
    <IonRefresher
      slot="fixed"
      disabled={disabled}
      pullMin={80}
      pullMax={140}
      onIonRefresh={({ target }) =>
        void onRefresh().finally(() => (target as HTMLIonRefresherElement).complete())
      }
    >
      <IonRefresherContent pullingIcon="crescent" refreshingSpinner="crescent" />
    </IonRefresher>
  )
}
