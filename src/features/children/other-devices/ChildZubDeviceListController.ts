import { find } from '@/core/registry'
import { StateController } from '@/ui/controllers/StateController'

declare module '@/core/registry' {
  interface Registered {
    /** Lent as long as the child's devices are shown. */
    ChildZubDeviceListController: ChildZubDeviceListController
  }
}

/** Asks which cameras and frames a child has now. Pages read them from the list of children. */
export class ChildZubDeviceListController extends StateController {
  constructor(private readonly token: string) {
    super()
  }

  override onInit(): void {
    super.onInit()
    void this.getZubDevices(this.token)
  }

  /** What the phone shows stays when the server can't be asked. */
  async getZubDevices(token: string): Promise<void> {
    const { success, dataList } = await find('FrameService').getAvailableFrame(token)
    const children = find('ChildListController')
    if (success) children.change({ ...children.childItem(token), zubDevices: dataList })
  }
}
