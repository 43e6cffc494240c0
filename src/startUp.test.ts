// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getAppHost } from '@/lib/core/native'
import { startUp } from './startUp'

// The real module would create a router on import.
vi.mock('@/routes', () => ({ preloadPage: vi.fn() }))

const register = vi.fn(async () => {})
const frames: FrameRequestCallback[] = []
/**
 * splice(0) empties the queue before drawing, so a callback that is requested during a frame waits
 * for the next call.
 */
const nextFrame = () => frames.splice(0).forEach((draw) => draw(0))

beforeEach(() => {
  register.mockClear()
  // jsdom has no service worker. Without `configurable`, defining it again before the second test
  // would throw.
  Object.defineProperty(navigator, 'serviceWorker', { value: { register }, configurable: true })
  vi.stubGlobal('requestAnimationFrame', (draw: FrameRequestCallback) => frames.push(draw))
})
afterEach(() => {
  delete window.__KALVORO_NATIVE__
  delete window.__KALVORO_PLUGINS__
  vi.unstubAllGlobals()
})

test('in a browser notifications are made ready once the page has loaded', () => {
  startUp()
  expect(register).not.toHaveBeenCalled()
  window.dispatchEvent(new Event('load'))
  expect(register).toHaveBeenCalledWith('/sw.js', { scope: '/' })
  expect(getAppHost()).toBe(window.location.host)
})

// The status bar is hidden before the splash, so an error that escaped from it would leave the
// splash standing.
test('in the phone shell the splash goes after two frames, and a failing plugin stops nothing', () => {
  const hideSplash = vi.fn()
  window.__KALVORO_NATIVE__ = { host: '' }
  window.__KALVORO_PLUGINS__ = {
    statusBar: {
      hide: () => {
        throw new Error('No status bar')
      },
    },
    splash: { hide: hideSplash },
  }
  startUp()
  nextFrame()
  expect(hideSplash).not.toHaveBeenCalled()
  nextFrame()
  expect(hideSplash).toHaveBeenCalledWith({ fadeOutMs: 200 })
  window.dispatchEvent(new Event('load'))
  // The listener of the test before was registered with `once` and is used up, so a call here
  // could only come from this start.
  expect(register).not.toHaveBeenCalled()
  expect(getAppHost()).toBe('')
})

test('on touch screens dialogs know the part that the keyboard leaves free; with a mouse they need not', () => {
  const area = Object.assign(new EventTarget(), { height: 800, offsetTop: 0 })
  const { style } = document.documentElement
  vi.stubGlobal('visualViewport', area)
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  startUp()
  // The mouse comes first because the properties stay on the root element once they are set.
  expect(style.getPropertyValue('--vvh')).toBe('')

  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  startUp()
  Object.assign(area, { height: 420, offsetTop: 30 })
  area.dispatchEvent(new Event('resize'))
  // The last value is the middle of the free part: 30 + 420 / 2 = 240.
  expect(['--vvh', '--vvt', '--dlg-vh', '--dlg-top'].map((name) => style.getPropertyValue(name))).toEqual([
    '420px',
    '30px',
    '420px',
    '240px',
  ])
})
