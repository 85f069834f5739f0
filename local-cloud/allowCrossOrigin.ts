import type { IncomingMessage, ServerResponse } from 'node:http'

/**
 * Lets pages of any origin read the response. Returns true for a preflight request, which it answers.
 */
export function allowCrossOrigin(request: IncomingMessage, response: ServerResponse): boolean {
  const { headers, method } = request
  response.setHeader('access-control-allow-origin', headers.origin ?? '*')
  response.setHeader('access-control-allow-credentials', 'true')
  // Browsers don't accept "*" here for requests with credentials.
  response.setHeader(
    'access-control-expose-headers',
    'content-range, x-http-session-id, x-goog-upload-url, x-goog-upload-status, x-goog-upload-size-received, x-goog-upload-chunk-granularity',
  )
  if (method !== 'OPTIONS') return false
  response.setHeader(
    'access-control-allow-headers',
    headers['access-control-request-headers'] ?? '*',
  )
  response.setHeader('access-control-allow-methods', 'GET, HEAD, POST, PUT, PATCH, DELETE')
  response.setHeader('access-control-max-age', '7200')
  response.writeHead(204).end()
  return true
}
