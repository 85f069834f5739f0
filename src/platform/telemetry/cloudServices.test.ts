import { Capacitor } from '@capacitor/core'
import { expect, test, vi } from 'vitest'
import { report } from './cloudServices'
import { startRequestTrace } from './requestTrace'

const plugin = vi.hoisted(() => {
  const running = new Set<string>()
  return {
    running,
    recordException: vi.fn<(report: object) => Promise<void>>(async () => {}),
    startTrace: vi.fn<(trace: { traceName: string }) => Promise<void>>(async ({ traceName }) => {
      if (running.has(traceName)) throw new Error('traceName already assigned.')
      running.add(traceName)
    }),
    putAttribute: async () => {},
    stopTrace: async ({ traceName }: { traceName: string }) => void running.delete(traceName),
  }
})
vi.mock('@capacitor-firebase/crashlytics', () => ({ FirebaseCrashlytics: plugin }))
vi.mock('@capacitor-firebase/performance', () => ({ FirebasePerformance: plugin }))

test('a report names the place in a release by its file, line and column', async () => {
  const error = new TypeError('No map')
  error.stack = `    at Xc.open (https://localhost/assets/index-D3f4.js:2:34567)
    at https://localhost/assets/ChatPage-Ab1.js:1:89`
  await report(error, ['module: HomeController'])
  expect(plugin.recordException).toHaveBeenCalledWith({
    message: 'TypeError: No map',
    stacktrace: [
      { functionName: 'Xc.open', fileName: 'index-D3f4.js:2', lineNumber: 34567 },
      { functionName: '', fileName: 'ChatPage-Ab1.js:1', lineNumber: 89 },
    ],
    keysAndValues: [{ key: 'module', value: 'HomeController', type: 'string' }],
  })
})

test('of two equal requests at the same time, the first is measured completely', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  const [first, second] = [startRequestTrace('/api/notif'), startRequestTrace('/api/notif')]
  second.stop()
  await vi.waitFor(() => expect(plugin.startTrace).toHaveBeenCalledTimes(2))
  await new Promise((resolve) => setTimeout(resolve))
  expect([...plugin.running]).toEqual(['/api/notif'])
  first.stop()
  await vi.waitFor(() => expect([...plugin.running]).toEqual([]))
})
