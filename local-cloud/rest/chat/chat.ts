import { refuse } from '../Refusal'
import type { Routes } from '../Routes'

export const chat: Routes = {
  /** Makes the members' watches show that there is a new message. Here it only checks the request. */
  'POST /api/user/child/mqttchatnotif': ({ body }) => {
    if (!body.text('chatroomname')) throw refuse('Which chat?')
    if (!body.has('member')) throw refuse('Whose watches?')
    body.number('timestamp')
    body.flag('isgroup')
    return null
  },
}
