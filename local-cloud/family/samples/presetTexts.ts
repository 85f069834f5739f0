export interface PresetText {
  textkey: string
  textchat: string
  textindex: number
  isdefault: boolean
}

const texts = {
  preset_on_my_way: "I'm on my way",
  preset_call_me: 'Please call me',
  preset_where: 'Where are you?',
  preset_home: 'I am home',
  preset_later: 'I will be later',
  preset_hug: 'A big hug',
}

/** The quick replies of a new account. */
export const defaultTexts = (): PresetText[] =>
  Object.entries(texts).map(([textkey, textchat], textindex) => ({
    textkey,
    textchat,
    textindex,
    isdefault: true,
  }))
