import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'

declare module '@/core/registry' {
  interface Registered {
    /** Exists while the child's devices are shown. */
    ChildZubDeviceListController: ChildZubDeviceListController
  }
}

/** Loads a child's cameras and frames into the list of children, where pages read them. */
export class ChildZubDeviceListController extends StateController {
  constructor(private readonly token: string) {
    super()
  }

  override onInit(): void {
    super.onInit()
    void this.getZubDevices(this.token)
  }

  /** If the request fails, the known devices stay. */
  async getZubDevices(token: string): Promise<void> {
    const { success, dataList } = await find('FrameService').getAvailableFrame(token)
    const children = find('ChildListController')
    if (success) children.change({ ...children.childItem(token), zubDevices: dataList })
  }
}
