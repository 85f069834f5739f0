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

/** A release of the app, with the versions of the server's texts and emoji. */
export const MobileAppVersion = record('MobileAppVersion', fields)
export type MobileAppVersion = RecordOf<typeof fields>
