import { onDays, settingLists, type Setting, type SettingList } from '../../family/samples/settings'
import type { LocalCloud } from '../../LocalCloud'
import { devicePath } from '../../paths'
import type { Fields } from '../Fields'
import { keepFile } from '../keepFile'
import { ownWatch } from '../reach'
import { refuse } from '../Refusal'
import { Reply, type Routes, type SignedInRequest } from '../Routes'

type Values = Record<string, string | number | boolean>
type Read = (body: Fields, key: string) => Values

const text: Read = (body, key) => ({ [key]: body.text(key) })
const number: Read = (body, key) => ({ [key]: body.number(key) })
const flag: Read = (body, key) => ({ [key]: body.flag(key) })

const whole =
  (from: number, to: number): Read =>
  (body, key) => {
    const value = body.number(key)
    if (!Number.isInteger(value) || value < from || value > to)
      throw refuse(`"${key}" must lie between ${from} and ${to}`)
    return { [key]: value }
  }

const days: Read = (body, key) => {
  const value = body.text(key)
  const isAscending = value === [...new Set(value.split(','))].toSorted().join()
  if (!isAscending || !/^[0-6](,[0-6])*$/.test(value)) throw refuse('Please choose the days')
  return onDays(value)
}

const slot = {
  fromhour: whole(0, 23),
  fromminute: whole(0, 59),
  tohour: whole(0, 23),
  tominute: whole(0, 59),
  days,
  isactive: flag,
}

/** The fields of each list's entries, besides the IMEI and the label. */
const forms: Record<SettingList, Record<string, Read>> = {
  alarm: { hour: whole(0, 23), minute: whole(0, 59), days, isactive: flag },
  classmode: slot,
  tracking: { ...slot, interval: whole(1, 60) },
  safezone: {
    ...slot,
    longitude: number,
    latitude: number,
    radius: whole(1, 100_000),
    colorcode: text,
  },
  whitelist: { phonenumber: text },
}

/** The field of the watch's document with the time of the list's last change. */
const stamps: Record<SettingList, string> = {
  alarm: 'alarmunix',
  classmode: 'classmodeunix',
  tracking: 'trackingmodeunix',
  safezone: 'safezoneunix',
  whitelist: 'whitelistunix',
}

export const watchSettings: Routes = Object.assign({}, ...settingLists.map(routesOf))

function routesOf(list: SettingList): Routes {
  const path = `/api/device/${list}`
  const form = Object.entries(forms[list])
  const changed = (cloud: LocalCloud, imei: string, message: string) => {
    cloud.documents.merge(devicePath(imei), { [stamps[list]]: String(Date.now()) })
    return new Reply(message)
  }

  return {
    [`GET ${path}`]: (request) => {
      const { imei } = ownWatch(request, request.query.text('imei'))
      return request.cloud.family.settings[list].filter((entry) => entry.imei === imei)
    },

    [`POST ${path}`]: async (request) => {
      const { body, cloud } = request
      const { imei } = ownWatch(request, body.text('imei'))
      const entries = cloud.family.settings[list]
      const id = Math.max(0, ...entries.map((entry) => entry.id)) + 1
      const values = form.map(([key, read]) => read(body, key))
      const label = freeLabel(body, entries, { imei, id })
      entries.push(
        Object.assign({ id, imei, label }, ...values, await soundOf(request, list, true)),
      )
      return changed(cloud, imei, 'Saved')
    },

    /** Fields that are missing in the request stay as they are. */
    [`PUT ${path}`]: async (request) => {
      const { body, cloud } = request
      const { imei } = ownWatch(request, body.text('imei'))
      const entries = cloud.family.settings[list]
      const entry = entries.find((one) => one.id === body.number('id') && one.imei === imei)
      if (!entry) throw refuse('This entry has been deleted')
      const label = freeLabel(body, entries, entry)
      const values = form.filter(([key]) => body.has(key)).map(([key, read]) => read(body, key))
      Object.assign(entry, { label }, ...values, await soundOf(request, list))
      return changed(cloud, imei, 'Saved')
    },

    [`DELETE ${path}`]: (request) => {
      const { body, cloud } = request
      const { imei } = ownWatch(request, body.text('imei'))
      const label = body.text('label')
      const entries = cloud.family.settings[list]
      const rest = entries.filter((entry) => entry.imei !== imei || entry.label !== label)
      if (rest.length === entries.length) throw refuse('This entry has been deleted')
      cloud.family.settings[list] = rest
      return changed(cloud, imei, 'Deleted')
    },
  }
}

/**
 * Returns the label if no other entry of the watch's list has it. Entries are deleted by their labels.
 */
function freeLabel(body: Fields, entries: Setting[], own: Pick<Setting, 'id' | 'imei'>): string {
  const label = body.text('label')
  if (!label.trim()) throw refuse('Please enter a label')
  if (entries.some((one) => one.imei === own.imei && one.label === label && one.id !== own.id))
    throw refuse(`There is already an entry "${label}"`)
  return label
}

/** An alarm has either a ringtone or a recording. A new one replaces the old one. */
async function soundOf({ body, files, cloud }: SignedInRequest, list: SettingList, isNew = false) {
  if (list !== 'alarm') return {}
  const silent = { ringtone: '', voicealarm: '', displaytitle: '' }
  if (files.voicealarm) {
    const voicealarm = await keepFile(cloud, files.voicealarm)
    return { ...silent, voicealarm, displaytitle: body.text('displaytitle') }
  }
  if (body.has('ringtone')) return { ...silent, ringtone: body.text('ringtone') }
  return isNew ? silent : {}
}
