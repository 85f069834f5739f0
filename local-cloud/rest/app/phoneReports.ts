import { keepFile } from '../keepFile'
import { refuse } from '../Refusal'
import { Reply, type Routes } from '../Routes'

/** What the app reports about itself. */
export const phoneReports: Routes = {
  /** The real server counts these. Nothing here needs them. */
  'POST /api/analytic/usertracking': () => undefined,

  'POST /api/device/screentime': ({ user, body, cloud }) => {
    body.flag('iswatch')
    body.flag('isadult')
    cloud.family.screenTimes.set(`${user.username} ${body.text('imei')}`, body.number('screentime'))
  },

  'POST /api/device/debuglog': async ({ body, files, cloud }) => {
    body.text('imei')
    if (!files.logfile) throw refuse('The log is missing')
    await keepFile(cloud, files.logfile)
    return new Reply('Thank you')
  },
}
