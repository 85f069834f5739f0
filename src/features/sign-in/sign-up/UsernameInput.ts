import { TextInput } from '@/ui/form/TextInput'

/** A user name: letters, digits and underscores. */
export class UsernameInput extends TextInput {
  constructor() {
    super({ checkEmpty: true, inputFormatters: [(typed) => typed.replaceAll(/\W/g, '')] })
  }
}
