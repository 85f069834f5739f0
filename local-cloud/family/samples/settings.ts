import { places } from '../../town/places'

/** The lists that parents edit for a watch. The server's paths end with these names. */
export const settingLists = ['alarm', 'classmode', 'tracking', 'safezone', 'whitelist'] as const
export type SettingList = (typeof settingLists)[number]

/** One alarm, class time, tracking time, safe zone or allowed caller. */
export interface Setting {
  id: number
  imei: string
  label: string
  [key: string]: string | number | boolean
}

export type Settings = Record<SettingList, Setting[]>

const mia = '860000000000011'
const emma = '860000000000013'
const schoolDays = '1,2,3,4,5'

/** The server stores the days twice: as the app's numbers and as names. */
export const onDays = (dayint: string) => ({
  dayint,
  days: dayint
    .split(',')
    .map((day) => 'Sun Mon Tue Wed Thu Fri Sat'.split(' ')[Number(day)])
    .join(','),
})

const during = (from: string, to: string, dayint = schoolDays) => {
  const [fromhour = 0, fromminute = 0] = from.split(':').map(Number)
  const [tohour = 0, tominute = 0] = to.split(':').map(Number)
  return { fromhour, fromminute, tohour, tominute, ...onDays(dayint), isactive: true }
}

const around = ({ latitude, longitude }: { latitude: number; longitude: number }) => ({
  latitude,
  longitude,
  radius: 300,
})

export const sampleSettings = (): Settings => ({
  alarm: [
    {
      id: 1,
      imei: mia,
      label: 'Get up',
      hour: 7,
      minute: 0,
      ...onDays(schoolDays),
      isactive: true,
      voicealarm: '',
      displaytitle: '',
      ringtone: 'beacon',
    },
  ],
  classmode: [
    { id: 1, imei: mia, label: 'School', ...during('8:00', '13:00') },
    { id: 2, imei: emma, label: 'School', ...during('8:00', '14:30') },
  ],
  tracking: [{ id: 1, imei: mia, label: 'Way to school', ...during('7:30', '8:15'), interval: 5 }],
  safezone: [
    {
      id: 1,
      imei: mia,
      label: 'Home',
      ...during('0:00', '23:59', '0,1,2,3,4,5,6'),
      ...around(places.home),
      colorcode: 'ff6f35a5',
    },
    {
      id: 2,
      imei: mia,
      label: 'School',
      ...during('7:30', '14:00'),
      ...around(places.school),
      colorcode: 'ff78be20',
    },
  ],
  whitelist: [
    { id: 1, imei: emma, label: 'Anna', phonenumber: '+15550001' },
    { id: 2, imei: emma, label: 'Ben', phonenumber: '+15550002' },
  ],
})
