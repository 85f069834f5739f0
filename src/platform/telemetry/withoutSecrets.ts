import { inLogForm, MASK, SECRET_KEYS, without } from '../http/mask'

const SECRET_NAME = `(?:token|password|secret|session|cookie|\\b(?:${[...SECRET_KEYS].join('|')})\\b)`

/** Each matches only what has to go, so that the text around it still tells what happened. */
const SECRETS = [
  // A named value, as it is or in an address. Nobody knows where it ends, so the line goes with it.
  `(?<=${SECRET_NAME}\\w*(?:[\\s"'\\\\]|%2[02])*(?:[:=>]|%(?:25)*3[AD])).+`,
  // "No child with the token child-mia", but not "Unexpected token <".
  `(?<=${SECRET_NAME}[\\s"',]+)(?=\\S*[\\d-])[\\w.~+/=-]{4,}`,
  /(?<=\b(?:bearer|basic)(?:\s|%20)+)[\w.~+/=-]{4,}/u.source,
  // The query of an address, but not "a?.b"; what follows a "#" in it; a picture that is one.
  /(?<=\w\/?\?|\/[^\s"'<>)]*#|\bdata:)(?!\.)[^\s"'<>)]+/u.source,
  // A signed token, and any other long word with digits in it.
  /\beyJ[\w-]+(?:\.[\w-]*)*/u.source,
  /(?<![\w+~-])(?=[\w+~-]*\d)(?=[\w+~-]*[a-z])[\w+~-]{12,}=*/u.source,
  // An e-mail address, or a name and password before a host.
  /[^\s/"'<>@]+@[\w.-]+\.\w+/u.source,
  // A phone number, in any country's digits and with anything between them.
  /(?:\+|%2B)?\(?\p{Nd}(?:(?:[\t\p{Zs}\p{Pd}\p{Cf}()./+_]|%(?:20|2[89BDF])){0,4}\p{Nd}){5,}/u
    .source,
]

/** The app's own scripts stay: their names look like tokens, and their columns like phone numbers. */
const SCRIPT = /(?:https?:\/\/[\w.:-]+)?\/[\w./@-]+\.(?:js|tsx?)\b(?:\?[\w=]+)?(?::\d+)*/u.source

const PATTERN = new RegExp(`(${SCRIPT})|${SECRETS.join('|')}`, 'giu')

/** The patterns take their time with a long text. */
const LONGEST = 2000

/**
 * A copy of an error without phone numbers, tokens and the like, since others will read it. `token` is
 * the user's own, which may look like any word. Not everything that is thrown is an error.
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
