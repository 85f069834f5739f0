import { inLogForm, MASK, SECRET_KEYS, without } from '../http/mask'

const SECRET_NAME = `(?:token|password|secret|session|cookie|\\b(?:${[...SECRET_KEYS].join('|')})\\b)`

/** Each pattern matches only the secret itself, so that the text around it still says what happened. */
const SECRETS = [
  // A named value, plain or in an address. Its end is unknown, so the rest of the line is masked.
  `(?<=${SECRET_NAME}\\w*(?:[\\s"'\\\\]|%2[02])*(?:[:=>]|%(?:25)*3[AD])).+`,
  // "No child with the token child-mia", but not "Unexpected token <".
  `(?<=${SECRET_NAME}[\\s"',]+)(?=\\S*[\\d-])[\\w.~+/=-]{4,}`,
  /(?<=\b(?:bearer|basic)(?:\s|%20)+)[\w.~+/=-]{4,}/u.source,
  // The query of an address, but not "a?.b"; the part after its "#"; a picture in a "data:" address.
  /(?<=\w\/?\?|\/[^\s"'<>)]*#|\bdata:)(?!\.)[^\s"'<>)]+/u.source,
  // A signed token, and any other long word with digits in it.
  /\beyJ[\w-]+(?:\.[\w-]*)*/u.source,
  /(?<![\w+~-])(?=[\w+~-]*\d)(?=[\w+~-]*[a-z])[\w+~-]{12,}=*/u.source,
  // An e-mail address, or a name and password before a host.
  /[^\s/"'<>@]+@[\w.-]+\.\w+/u.source,
  // A phone number, in the digits of any script and with separators.
  /(?:\+|%2B)?\(?\p{Nd}(?:(?:[\t\p{Zs}\p{Pd}\p{Cf}()./+_]|%(?:20|2[89BDF])){0,4}\p{Nd}){5,}/u
    .source,
]

/**
 * The addresses of the app's own scripts are kept, though their names look like tokens and their
 * columns like phone numbers.
 */
const SCRIPT = /(?:https?:\/\/[\w.:-]+)?\/[\w./@-]+\.(?:js|tsx?)\b(?:\?[\w=]+)?(?::\d+)*/u.source

const PATTERN = new RegExp(`(${SCRIPT})|${SECRETS.join('|')}`, 'giu')

/** Characters. The patterns are slow on longer texts. */
const LONGEST = 2000

/**
 * Returns a copy of an error without phone numbers, tokens and the like, since reports leave the phone.
 * `token` is the user's own, which may look like an ordinary word. `error` may be any thrown value.
 */
export function withoutSecrets(error: unknown, token = ''): Error {
  const clean = (text: string) =>
    without(token, text.slice(0, LONGEST)).replace(PATTERN, (_, script?: string) => script ?? MASK)
  const isError = error instanceof Error
  const copy = new Error(clean(isError ? error.message : inLogForm(error)))
  if (isError) copy.name = error.name
  // The stack begins with the message.
  const frames = isError ? (error.stack?.match(/^\s*at .*$/gm) ?? []) : []
  copy.stack = frames.map(clean).join('\n')
  return copy
}
