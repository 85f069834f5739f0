import { expect, test, vi } from 'vitest'
import { NoReply, send } from './send'

type Progress = (event: { loaded: number; total: number }) => void

/** A fake `XMLHttpRequest`, controlled by the test. */
class Exchange {
  static last: Exchange
  upload: { onprogress?: Progress } = {}
  onabort?: (event: { type: string }) => void
  onload?: () => void
  onloadend?: () => void
  getResponseHeader() {}
  open() {}
  setRequestHeader() {}
  send() {
    Exchange.last = this
  }
  wasAborted = false
  abort() {
    this.wasAborted = true
    this.onabort?.({ type: 'abort' })
    this.onloadend?.()
  }
}

test('an upload may take long while it makes progress, and is aborted when it stalls', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('XMLHttpRequest', Exchange)
  const heard = vi.fn<(percent: number) => void>()
  const film = { method: 'POST', url: '/film', headers: {}, body: new FormData() }
  let end = 'none'
  const sending = send({ ...film, uploadProgress: heard }, 30_000).catch((error: unknown) => {
    end = error instanceof NoReply ? 'gave up' : 'failed'
  })
  for (let loaded = 1; loaded <= 10; loaded++) {
    await vi.advanceTimersByTimeAsync(25_000)
    Exchange.last.upload.onprogress!({ loaded, total: 20 })
  }
  expect(heard).toHaveBeenLastCalledWith(50)
  expect(end).toBe('none')
  await vi.advanceTimersByTimeAsync(30_000)
  await sending
  expect(end).toBe('gave up')
})

test('the account no longer holds an upload that has ended', async () => {
  vi.stubGlobal('XMLHttpRequest', Exchange)
  const account = new AbortController()
  const film = { method: 'POST', url: '/film', headers: {}, body: new FormData() }
  const sending = send({ ...film, signal: account.signal }, 30_000)
  const { last } = Exchange
  last.onload!()
  last.onloadend!()
  await sending
  account.abort()
  expect(last.wasAborted).toBe(false)
})
