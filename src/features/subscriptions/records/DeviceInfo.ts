import { anyText, cutNumber, flag, nested } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const phoneFields = {
  imei: anyText('imei'),
  os: anyText('os'),
  osversion: anyText('osversion'),
  manufacture: anyText('manufacture'),
  devicemodel: anyText('devicemodel'),
  btmac: anyText('btmac'),
  phoneNumber: anyText('phoneNumber'),
  selectedtranslation: anyText('selectedtranslation'),
}

export const DeviceInfoOwnerPhone = record('DeviceInfoOwnerPhone', phoneFields)
export type DeviceInfoOwnerPhone = RecordOf<typeof phoneFields>

const ownerFields = {
  id: cutNumber('id'),
  weight: cutNumber('weight'),
  height: cutNumber('height'),
  name: anyText('name'),
  username: anyText('username'),
  password: anyText('password'),
  avatar: anyText('avatar'),
  token: anyText('token'),
  devices: anyText('devices'),
  notificationToken: anyText('notificationToken'),
  parents: anyText('parents'),
  birthdate: anyText('birthdate'),
  gender: anyText('gender'),
  childadmin: anyText('childadmin'),
  about: anyText('about'),
  interest: anyText('interest'),
  selectedtranslation: anyText('selectedtranslation'),
  education: anyText('education'),
  gendershort: anyText('gendershort'),
  phone: nested(DeviceInfoOwnerPhone, 'phone').leftOutWhenAbsent(),
  isloggedin: flag('isloggedin'),
}

export const DeviceInfoOwner = record('DeviceInfoOwner', ownerFields)
export type DeviceInfoOwner = RecordOf<typeof ownerFields>

const unitFields = {
  id: cutNumber('id'),
  unitsetting: anyText('unitsetting'),
  isactive: flag('isactive'),
}

export const DeviceInfoUnitsetting = record('DeviceInfoUnitsetting', unitFields)
export type DeviceInfoUnitsetting = RecordOf<typeof unitFields>

const statusFields = {
  id: cutNumber('id'),
  ischarging: flag('ischarging'),
  isturnedoff: flag('isturnedoff'),
  isturnedon: flag('isturnedon'),
  islowbatt: flag('islowbatt'),
}

export const DeviceInfoDevicestatus = record('DeviceInfoDevicestatus', statusFields)
export type DeviceInfoDevicestatus = RecordOf<typeof statusFields>

const fields = {
  id: cutNumber('id'),
  imei: anyText('imei'),
  battery: cutNumber('battery'),
  stepsgoal: cutNumber('stepsgoal'),
  /** In whole degrees. The exact position is in the watch's state document. */
  longitude: cutNumber('longitude'),
  latitude: cutNumber('latitude'),
  tilwake: flag('tilwake'),
  datacallonly: flag('datacallonly'),
  forbidshutdown: flag('forbidshutdown'),
  devicemodel: anyText('devicemodel'),
  btmac: anyText('btmac'),
  owner: nested(DeviceInfoOwner, 'owner').leftOutWhenAbsent(),
  unitsetting: nested(DeviceInfoUnitsetting, 'unitsetting').leftOutWhenAbsent(),
  needupdate: flag('needupdate'),
  launcherversion: cutNumber('launcherversion'),
  maxheartrate: cutNumber('maxheartrate'),
  heartratealert: flag('heartratealert'),
  functionlock: flag('functionlock'),
  watchremovalalert: flag('watchremovalalert'),
  stepsdata: anyText('stepsdata'),
  launcherversiontext: anyText('launcherversiontext'),
  distcountry: anyText('distcountry'),
  selectedtranslation: anyText('selectedtranslation'),
  activationdate: anyText('activationdate'),
  firstactivationdate: anyText('firstactivationdate'),
  devicestatus: nested(DeviceInfoDevicestatus, 'devicestatus').leftOutWhenAbsent(),
  debugmode: flag('debugmode'),
  autoupdate: flag('autoupdate'),
  serialnumber: anyText('serialnumber'),
  iccid: anyText('iccid'),
  enablesmartloc: flag('enablesmartloc'),
}

/** All data that the server has about a watch. */
export const DeviceInfo = record('DeviceInfo', fields)
export type DeviceInfo = RecordOf<typeof fields>
