// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as api from '@/lib/core/push/api'
import { describeBrowser } from '@/lib/core/push/records'
import { ensurePushRegistration, forgetPushDevice } from './push'
import { usePresenceHeartbeat } from './usePresenceHeartbeat'
import { pathWithin } from './usePush'

// Replaces the functions of this module with mocks that return undefined until a test gives them
// an answer. For registerPushDevice that counts as success, since only null means a removed
// device.
vi.mock('@/lib/core/push/api')

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(api.sendWorkPing).mockResolvedValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.resetAllMocks()
  vi.unstubAllGlobals()
  localStorage.clear()
})

const pings = () => vi.mocked(api.sendWorkPing).mock.calls.length
/**
 * jsdom never hides a page by itself, so the state is faked first and the event sent after it, for
 * listeners that read the state.
 */
const show = (state: DocumentVisibilityState) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
  document.dispatchEvent(new Event('visibilitychange'))
}

it('pings once a minute while the coach is active, and again when the page comes back', () => {
  const { unmount } = renderHook(() => usePresenceHeartbeat(true))
  expect(pings()).toBe(1)
  // Ten minutes without input give six pings in all, at minutes 0, 1, 2, 3, 4 and 5.
  vi.advanceTimersByTime(10 * 60_000)
  // The last one five minutes after the last input.
  expect(pings()).toBe(6)
  window.dispatchEvent(new Event('pointermove'))
  // Input alone sends nothing; it lets the next minute's turn ping again.
  expect(pings()).toBe(6)
  vi.advanceTimersByTime(60_000)
  expect(pings()).toBe(7)

  show('hidden')
  vi.advanceTimersByTime(5 * 60_000)
  expect(pings()).toBe(7)
  show('visible')
  vi.advanceTimersByTime(5_000)
  // Two returns within five seconds give one ping between them, so the count goes from 7 to 8 and
  // not to 9.
  show('visible')
  expect(pings()).toBe(8)
  unmount()
  vi.advanceTimersByTime(5 * 60_000)
  expect(pings()).toBe(8)
})

/**
 * The server key equals the public key that browserWith hands out, once decoded; the former one
 * differs from it.
 */
const KEYS = { server: new Uint8Array([1, 2, 3]), former: new Uint8Array([9, 9, 9]) }

/**
 * Sets up a browser that supports push, has permission and holds the given subscription, or none
 * for null. It returns the push manager, so that a test can look at subscribe.
 */
function browserWith(
  subscription: { endpoint: string; unsubscribe: () => Promise<boolean> } | null,
  key = KEYS.server,
) {
  const keys = { p256dh: 'p', auth: 'a' }
  const made = subscription && {
    ...subscription,
    options: { applicationServerKey: key.buffer },
    toJSON: () => ({ endpoint: subscription.endpoint, keys }),
  }
  // The endpoint and keys are read from toJSON, so a new subscription needs nothing else here.
  const fresh = { toJSON: () => ({ endpoint: 'https://push/fresh', keys }) }
  const pushManager = { getSubscription: async () => made, subscribe: vi.fn(async () => fresh) }
  vi.mocked(api.fetchPushSettings).mockResolvedValue({ vapid_public_key: 'AQID' } as never)
  vi.stubGlobal('PushManager', class {})
  vi.stubGlobal('Notification', { permission: 'granted', requestPermission: vi.fn() })
  // Has to be configurable, because a test may call browserWith twice and define the property
  // again.
  Object.defineProperty(navigator, 'serviceWorker', {
    configurable: true,
    value: { getRegistration: async () => ({ pushManager }) },
  })
  return pushManager
}

it('registers the browser anew at every start, and asks for nothing that was given', async () => {
  browserWith({ endpoint: 'https://push/1', unsubscribe: async () => true })
  expect(await ensurePushRegistration()).toBe('registered')
  expect(api.registerPushDevice).toHaveBeenCalledWith(expect.objectContaining({ endpoint: 'https://push/1' }))
  expect(Notification.requestPermission).not.toHaveBeenCalled()

  const fresh = browserWith(null)
  // Must follow browserWith, which sets a usable key. Without one the registration ends before the
  // push manager is asked.
  vi.mocked(api.fetchPushSettings).mockResolvedValue({ vapid_public_key: '' } as never)
  expect(await ensurePushRegistration()).toBe('no-key')
  expect(fresh.subscribe).not.toHaveBeenCalled()
})

it('subscribes anew when the server has other keys than the one it was subscribed for', async () => {
  const unsubscribe = vi.fn(async () => true)
  const { subscribe } = browserWith({ endpoint: 'https://push/old', unsubscribe }, KEYS.former)
  expect(await ensurePushRegistration()).toBe('registered')
  // A subscription made for another key is given up first; only then is a new one made with the
  // server's key.
  expect(unsubscribe).toHaveBeenCalled()
  expect(subscribe).toHaveBeenCalledWith(expect.objectContaining({ applicationServerKey: KEYS.server }))
  expect(api.registerPushDevice).toHaveBeenCalledWith(expect.objectContaining({ endpoint: 'https://push/fresh' }))
})

it('shows a signed-out browser nothing more, even when the server can’t be told', async () => {
  const unsubscribe = vi.fn(async () => true)
  browserWith({ endpoint: 'https://push/1', unsubscribe })
  localStorage.setItem('kalvoro-push-endpoint', 'https://push/1')
  await forgetPushDevice()
  expect(api.unregisterPushDevice).toHaveBeenCalledWith('https://push/1')
  // The server has taken the device off its list, so the browser may keep its subscription.
  expect(unsubscribe).not.toHaveBeenCalled()

  vi.mocked(api.unregisterPushDevice).mockRejectedValue(new Error('offline'))
  await forgetPushDevice()
  // When the server can't be told, unsubscribing is what stops the notifications. The stored
  // endpoint goes in either case.
  expect(unsubscribe).toHaveBeenCalled()
  expect(localStorage.getItem('kalvoro-push-endpoint')).toBeNull()
})

it('opens only pages of this site from a notification', () => {
  const urls = [
    '/messages?c=1',
    'http://localhost:3000/check-ins',
    'https://elsewhere.example/x',
    '//elsewhere.example',
    '',
  ]
  // An absolute address of this site is cut to its path. One that starts with two slashes names
  // another host, although it looks like a path, and leads to the start page.
  expect(urls.map(pathWithin)).toEqual(['/messages?c=1', '/check-ins', '/', '/', '/'])
})

// The order of the checks matters: Edge also names Chrome and Safari, Android also names Linux,
// and an iPhone names Mac OS X. With an unknown system the browser's name stands alone.
it.each([
  ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) Chrome/131.0 Safari/537.36 Edg/131.0', 'Edge on Windows'],
  ['Mozilla/5.0 (Linux; Android 14) Chrome/131.0 Mobile Safari/537.36', 'Chrome on Android'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/17.4 Safari/605.1.15', 'Safari on macOS'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) Version/17.4 Mobile Safari/604.1', 'Safari on iOS'],
  ['Mozilla/5.0 (Haiku) Gecko/20100101 Firefox/133.0', 'Firefox'],
  ['', 'Browser'],
])('calls %s %s', (userAgent, label) => {
  expect(describeBrowser(userAgent)).toBe(label)
})
