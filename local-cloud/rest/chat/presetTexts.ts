import { defaultTexts, type PresetText } from '../../family/samples/presetTexts'
import { spokenFor } from '../accounts'
import { Fields } from '../Fields'
import { Reply, type Routes } from '../Routes'

export const presetTexts: Routes = {
  'GET /api/etc/presetchat': (call) => {
    const { token, username } = spokenFor(call, call.query.text('usertoken'))
    const texts = call.cloud.family.presetTexts.get(username) ?? defaultTexts()
    return texts.map((text) => ({ usertoken: token, ...text }))
  },

  /** The whole list takes the place of the old one. */
  'POST /api/etc/presetchat': (call) => {
    const { username } = spokenFor(call, call.body.text('usertoken'))
    const texts = (call.body.values.presetchat as Record<string, unknown>[]).map((json) => {
      const text = new Fields(json, false)
      return {
        textkey: text.text('textkey'),
        textchat: text.text('textchat'),
        textindex: text.number('textindex'),
        isdefault: text.flag('isdefault'),
      } satisfies PresetText
    })
    call.cloud.family.presetTexts.set(username, texts)
    return new Reply('The quick replies have been saved')
  },

  'DELETE /api/etc/presetchat': (call) => {
    const { token, username } = spokenFor(call, call.query.text('usertoken'))
    call.cloud.family.presetTexts.delete(username)
    return defaultTexts().map((text) => ({ usertoken: token, ...text }))
  },
}
