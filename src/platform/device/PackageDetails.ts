import { App, type AppInfo } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { version } from '../../../package.json'

declare module '@/core/registry' {
  interface Registered {
    PackageDetails: PackageDetails
  }
}

/** The version of the installed app, read once. */
export class PackageDetails {
  private info?: Promise<Pick<AppInfo, 'version'>>

  get packageInfo(): Promise<Pick<AppInfo, 'version'>> {
    // In a browser, no app is installed.
    this.info ??= Capacitor.isNativePlatform() ? App.getInfo() : Promise.resolve({ version })
    return this.info
  }

  get versionName(): Promise<string> {
    return this.packageInfo.then((info) => info.version)
  }

  get versionNumber(): Promise<string> {
    return this.versionName
  }
}
