import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { toString as drawCode } from 'qrcode'
import type { Family } from '../family/Family'
import { codeOfDevice, codeOfWatch } from './printedCodes'

interface Box {
  name: string
  code: string
  note: string
}

/** A page with all watches and devices that aren't linked yet, and their QR codes. */
export class Boxes {
  constructor(private readonly family: Family) {}

  handle(request: IncomingMessage, response: ServerResponse): boolean {
    if (request.url !== '/boxes') return false
    void this.draw().then((page) => {
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
      response.end(page)
    })
    return true
  }

  private async draw(): Promise<string> {
    const boxes = await Promise.all(this.boxes.map(drawBox))
    const frame = readFileSync(new URL('./boxes.html', import.meta.url), 'utf8')
    return frame.replace('<!-- boxes -->', () => boxes.join('\n'))
  }

  private get boxes(): Box[] {
    const { unlinked, otherDevices } = this.family
    return [
      ...unlinked.map((watch) => ({
        name: `Watch ${watch.devicemodel}`,
        code: codeOfWatch(watch),
        note: `IMEI: ${watch.imei}<br>Shows the code ${watch.imei.slice(-6)} when it is asked to`,
      })),
      ...otherDevices
        .filter(({ ownertoken }) => !ownertoken)
        .map((device) => ({
          name: `${device.devicedescription} ${device.devicemodel}`,
          code: codeOfDevice(device),
          note: device.serialnumber,
        })),
    ]
  }
}

const drawBox = async ({ name, code, note }: Box) =>
  `<figure>${await drawCode(code, { type: 'svg' })}<figcaption><b>${name}</b><br>${note}</figcaption></figure>`
