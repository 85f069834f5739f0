import { runInAction } from 'mobx'
import { find, provide } from '@/core/registry'
import { Connectivity } from '../Connectivity'

/** Provides a `Connectivity`, and returns the function that sets whether it is online. */
export function provideLine(): (isInternetAvailable: boolean) => void {
  provide('Connectivity', () => Object.assign(new Connectivity(), { onInit() {}, doubt() {} }))
  const line = find('Connectivity')
  return (isInternetAvailable) => runInAction(() => Object.assign(line, { isInternetAvailable }))
}
