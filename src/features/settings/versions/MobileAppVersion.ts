import { flag, integer, text } from '@/core/records/fields'
import { record, type RecordOf } from '@/core/records/record'

const fields = {
  version: text('Version'),
  mobiletransVersion: integer('MOBILETRANS_VERSION'),
  emojiVersion: integer('EMOJI_VERSION'),
  changeLog: text('ChangeLog'),
  androidUrl: text('AndroidUrl'),
  backupUrl: text('BackupUrl'),
  huaweiUrl: text('HuaweiUrl'),
  iosUrl: text('IosUrl'),
  isActive: flag('IsActive'),
  isCritical: flag('IsCritical'),
  versionDate: text('VersionDate'),
}

/** One release of the app, with the versions of the texts and emoji that the server has. */
export const MobileAppVersion = record('MobileAppVersion', fields)
export type MobileAppVersion = RecordOf<typeof fields>
