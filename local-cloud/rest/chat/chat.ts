import { refuse } from '../Refusal'
import type { Routes } from '../Routes'

export const chat: Routes = {
  /** Makes the members' watches show that there is a new message. Here it only checks the request. */
  'POST /api/user/child/mqttchatnotif': ({ body }) => {
    if (!body.text('chatroomname')) throw refuse('"chatroomname" is empty')
    if (!body.has('member')) throw refuse('"member" is missing')
    body.number('timestamp')
    body.flag('isgroup')
    return null
  },
}
