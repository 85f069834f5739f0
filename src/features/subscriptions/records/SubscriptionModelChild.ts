import { anyText, cutNumber, flag, list, number } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const deviceFields = {
  id: cutNumber('ID'),
  createdAt: anyText('CreatedAt'),
  updatedAt: anyText('UpdatedAt'),
  deletedAt: anyText('DeletedAt'),
  imei: anyText('imei'),
  tiltwake: flag('tiltwake'),
  datacallonly: flag('datacallonly'),
  forbidshutdown: flag('forbidshutdown'),
  battery: cutNumber('battery'),
  stepsgoal: cutNumber('stepsgoal'),
  longitude: number('longitude'),
  latitude: number('latitude'),
  model: anyText('model'),
  phonenumber: anyText('phonenumber'),
  btmac: anyText('btmac'),
  activationdate: anyText('activationdate'),
  launcherversion: cutNumber('launcherversion'),
  needupdate: flag('needupdate'),
  maxheartrate: cutNumber('maxheartrate'),
  heartratealert: flag('heartratealert'),
  functionLock: flag('function_lock'),
  watchremovalalert: flag('watchremovalalert'),
  launcherversiontext: anyText('launcherversiontext'),
  distcountry: anyText('distcountry'),
  selectedtranslation: anyText('selectedtranslation'),
  firstactivationdate: anyText('firstactivationdate'),
  debugmode: flag('debugmode'),
  autoupdate: flag('autoupdate'),
  serialnumber: anyText('serialnumber'),
  iccid: anyText('iccid'),
}

export const SubscriptionPlanChildDevice = record('SubscriptionPlanChildDevice', deviceFields)
export type SubscriptionPlanChildDevice = RecordOf<typeof deviceFields>

const fields = {
  id: cutNumber('ID'),
  createdAt: anyText('CreatedAt'),
  updatedAt: anyText('UpdatedAt'),
  deletedAt: anyText('DeletedAt'),
  name: anyText('name'),
  username: anyText('username'),
  generatedToken: anyText('generated_token'),
  avatar: anyText('avatar'),
  phoneNumber: anyText('phone_number'),
  birthdate: anyText('birthdate'),
  gender: anyText('gender'),
  weight: cutNumber('weight'),
  height: cutNumber('height'),
  notificationToken: anyText('notificationToken'),
  isloggedin: flag('isloggedin'),
  os: anyText('os'),
  osversion: anyText('osversion'),
  devicemodel: anyText('devicemodel'),
  manufacture: anyText('manufacture'),
  imei: anyText('imei'),
  btmac: anyText('btmac'),
  familytoken: anyText('familytoken'),
  childadmin: anyText('childadmin'),
  about: anyText('about'),
  interest: anyText('interest'),
  selectedtranslation: anyText('selectedtranslation'),
  devices: list(SubscriptionPlanChildDevice, 'devices'),
  schools: anyText('Schools'),
  gendershort: anyText('gendershort'),
  appversion: anyText('appversion'),
  iostoken: anyText('iostoken'),
  parents: anyText('Parents'),
  admin: anyText('Admin'),
}

/** The child of a subscription. The server sends it in a format that no other response has. */
export const SubscriptionModelChild = record('SubscriptionModelChild', fields)
export type SubscriptionModelChild = RecordOf<typeof fields>
