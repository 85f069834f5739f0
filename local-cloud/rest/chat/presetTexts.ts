import { defaultTexts, type PresetText } from '../../family/samples/presetTexts'
import { spokenFor } from '../accounts'
import { Fields } from '../Fields'
import { Reply, type Routes } from '../Routes'

export const presetTexts: Routes = {
  'GET /api/etc/presetchat': (request) => {
    const { token, username } = spokenFor(request, request.query.text('usertoken'))
    const texts = request.cloud.family.presetTexts.get(username) ?? defaultTexts()
    return texts.map((text) => ({ usertoken: token, ...text }))
  },

  /** Replaces the whole list. */
  'POST /api/etc/presetchat': (request) => {
    const { username } = spokenFor(request, request.body.text('usertoken'))
    const texts = (request.body.values.presetchat as Record<string, unknown>[]).map((json) => {
      const text = new Fields(json, false)
      return {
        textkey: text.text('textkey'),
        textchat: text.text('textchat'),
        textindex: text.number('textindex'),
        isdefault: text.flag('isdefault'),
      } satisfies PresetText
    })
    request.cloud.family.presetTexts.set(username, texts)
    return new Reply('The quick replies have been saved')
  },

  'DELETE /api/etc/presetchat': (request) => {
    const { token, username } = spokenFor(request, request.query.text('usertoken'))
    request.cloud.family.presetTexts.delete(username)
    return defaultTexts().map((text) => ({ usertoken: token, ...text }))
  },
}
