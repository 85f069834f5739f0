import { IonRefresher, IonRefresherContent } from '../ionic/IonRefresher'

interface Props {
  disabled?: boolean
  onRefresh: () => Promise<unknown>
}

/** Stands directly in a page's `IonContent`, and turns for as long as the refreshing takes. */
export function PullToRefresh({ disabled, onRefresh }: Props) {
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
