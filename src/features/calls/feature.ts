import { provideForAccount } from '@/core/provideForAccount'
import { CallUtils } from './CallUtils'
import { FirestoreDataProviderCALLHISTORY } from './FirestoreDataProviderCALLHISTORY'

export function provideCalls(): void {
  provideForAccount('CallUtils', () => new CallUtils())
  provideForAccount(
    'FirestoreDataProviderCALLHISTORY',
    () => new FirestoreDataProviderCALLHISTORY(),
  )
}
