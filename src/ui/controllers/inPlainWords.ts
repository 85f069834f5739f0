import { t } from '@/core/texts/translations'
import type { ResponseEntity } from '@/platform/http/ResponseEntity'

/** What the network says where no server has written a message. */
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
/** Somebody answered in the server's place. */
const UNREACHABLE = [408, 502, 503, 504]

/** Why a call failed, as a parent would want to read it. The server's own messages stay. */
export function inPlainWords({ message, statusCode = 0 }: ResponseEntity<unknown>): string {
  if (!phrases.has(message.trim())) return message
  if (UNREACHABLE.includes(statusCode)) return t('connection_error')
  return t(statusCode === 401 ? 'sign_in_again' : 'trylater')
}
