import { action, observable } from 'mobx'
import { t } from '@/core/texts/translations'

interface Rules {
  text?: string
  /** Reject an empty or blank text. */
  checkEmpty?: boolean
  /** Returns the error of a text that isn't empty. */
  validator?: (text: string) => string | undefined
  /** Applied to each typed or pasted text. */
  inputFormatters?: ((text: string) => string)[]
  /** False allows emoji. */
  filter?: boolean
}

// Emoji, arrows and symbols, with their joiners and skin tones.
const EMOJI =
  // oxlint-disable-next-line no-misleading-character-class
  /(?:[\u2700-\u27bf]|[\ud800-\udbff][\udc00-\udfff]|[\u0023-\u0039]\ufe0f?\u20e3|\u3299|\u3297|\u303d|\u3030|\u24c2|\u203c|\u2049|[\u25aa-\u25ab]|\u25b6|\u25c0|[\u25fb-\u25fe]|\u00a9|\u00ae|\u2122|\u2139|[\u2600-\u26ff]|\u2b05|\u2b06|\u2b07|\u2b1b|\u2b1c|\u2b50|\u2b55|\u231a|\u231b|\u2328|\u23cf|[\u23e9-\u23f3]|[\u23f8-\u23fa]|\u2934|\u2935|[\u2190-\u21ff])[\u200d\ufe0f]*/g

/** The text of a field and its validation, held by the page's controller. */
export class TextInput {
  @observable accessor text: string
  @observable accessor error: string | undefined = undefined

  constructor(private readonly rules: Rules = {}) {
    this.text = rules.text ?? ''
  }

  /** Whether the text is another one than when the form opened. */
  get isChanged(): boolean {
    return this.text !== (this.rules.text ?? '')
  }

  /** Validates from the first edit on. */
  @action change(typed: string): void {
    const { filter = true, inputFormatters = [] } = this.rules
    const cleaned = filter ? typed.replace(EMOJI, '') : typed
    this.text = inputFormatters.reduce((text, format) => format(text), cleaned)
    this.validate()
  }

  @action validate(): boolean {
    const { checkEmpty, validator } = this.rules
    this.error =
      checkEmpty && !this.text.trim() ? t('this_field_is_required') : validator?.(this.text)
    return !this.error
  }
}

/** Validates every field, so that each shows its own error. */
export function areValid(...fields: TextInput[]): boolean {
  return fields.map((field) => field.validate()).every(Boolean)
}
