import '@ionic/react/css/core.css'
import { IonApp, IonContent, IonItem, IonList, IonPage, setupIonicReact } from '@ionic/react'
import { createRoot } from 'react-dom/client'

setupIonicReact({ mode: 'ios' })

/** The smallest possible Ionic page with a list. */
createRoot(document.getElementById('root')!).render(
  <IonApp>
    <IonPage>
      <IonContent>
        <IonList>
          {Array.from({ length: 20 }, (_, index) => (
            <IonItem key={index}>Item {index + 1}</IonItem>
          ))}
        </IonList>
      </IonContent>
    </IonPage>
  </IonApp>,
)
