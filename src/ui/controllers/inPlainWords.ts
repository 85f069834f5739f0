import { t } from '@/core/texts/translations'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'

/** Standard texts of HTTP, which come when the server has no message of its own. */
const phrases = new Set([
  '',
  'Bad Request',
  'Unauthorized',
  'Forbidden',
  'Not Found',
  'Method Not Allowed',
  'Request Timeout',
  'Conflict',
  'Payload Too Large',
  'Request Entity Too Large',
  'Unprocessable Entity',
  'Too Many Requests',
  'Internal Server Error',
  'Not Implemented',
  'Bad Gateway',
  'Service Unavailable',
  'Gateway Timeout',
])
/** Sent by a proxy that can't reach the server. */
const UNREACHABLE = [408, 502, 503, 504]

/** Why a call failed, as a parent would want to read it. The server's own messages stay. */
export function inPlainWords({ message, statusCode = 0 }: ResponseEntity<unknown>): string {
  // The error page of a proxy can't be read, and says nothing about the app's own server.
  const isPage = statusCode > 0 && message === t('parse_error')
  if (!isPage && !phrases.has(message.trim())) return message
  if (UNREACHABLE.includes(statusCode)) return t('connection_error')
  return t(statusCode === 401 ? 'sign_in_again' : 'trylater')
}
