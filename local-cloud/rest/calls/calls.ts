import { userNumber } from '../../family/Family'
import { settingPath } from '../../paths'
import { refuse } from '../Refusal'
import { open, type Routes } from '../Routes'

export const calls: Routes = {
  /** The header only proves that the request comes from this app. The caller's token is in the body. */
  'POST /callmsg/api/v1/call': open(({ authorization, body, cloud }) => {
    const { family, documents } = cloud
    const caller = family.signedIn(body.text('token', ''))
    const isOurApp = authorization === documents.get(settingPath('call_token'))?.calltoken
    if (!isOurApp || !caller) throw refuse('Please sign in again', 401)
    if (body.text('caller_id') !== userNumber(caller)) throw refuse('"caller_id" is not your own')
    const receiver = family.accounts.find((one) => userNumber(one) === body.text('receiver_id'))
    if (!receiver) throw refuse('Nobody has this number')
    const channel = body.text('channel_id')
    if (channel !== `Phone_${body.text('uuid')}`) throw refuse('"channel_id" does not match "uuid"')
    const timestamp = cloud.calls.begin({
      caller,
      receiver,
      channel,
      isVideo: body.flag('isvideocall'),
    })
    return { timestamp }
  }),
}
