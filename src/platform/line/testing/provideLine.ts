import { runInAction } from 'mobx'
import { find, provide } from '@/core/registry'
import { Connectivity } from '../Connectivity'

/** The phone's line as the app knows it; the test says when it is there. */
export function provideLine(): (isInternetAvailable: boolean) => void {
  provide('Connectivity', () => Object.assign(new Connectivity(), { onInit() {}, doubt() {} }))
  const line = find('Connectivity')
  return (isInternetAvailable) => runInAction(() => Object.assign(line, { isInternetAvailable }))
}
