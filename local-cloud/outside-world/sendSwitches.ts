import type { IncomingMessage, ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'

const entries = { thirdPartyOTP: 'true', showCameraQr: 'true', showQMControls: 'true' }
const refusal = { code: 400, message: 'Invalid request.', status: 'INVALID_ARGUMENT' }

/** Answers as Firebase Remote Config does. */
export async function sendSwitches(request: IncomingMessage, response: ServerResponse) {
  const body = (await json(request).catch(() => ({}))) as Record<string, unknown>
  const isGood = request.method === 'POST' && body.app_id && body.app_instance_id
  response.writeHead(isGood ? 200 : 400, { 'content-type': 'application/json' })
  response.end(JSON.stringify(isGood ? { entries, state: 'UPDATE' } : { error: refusal }))
}
