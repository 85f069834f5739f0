import { isInternetReachable } from '@/platform/line/isInternetReachable'
import { ToastUtils } from './ToastUtils'

/** Whether there is internet; the user is told when there is none. */
export async function internetLookUp(): Promise<boolean> {
  const isReachable = await isInternetReachable()
  if (!isReachable) ToastUtils.showToastAlert('No internet connection')
  return isReachable
}
