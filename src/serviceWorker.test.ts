/*
 * Runs the real public/sw.js against a fake `self` and checks what it does with pushes and with
 * clicks on notifications. The worker registers its listeners on the fake, the helpers fire them
 * and wait for their work, and the tests then look at the mocks.
 */
import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'

/** Runs the site's service worker with a made-up browser around it. */
function startWorker(pages: { visibilityState: string; postMessage: unknown; focus: unknown }[]) {
  const listeners: Record<string, (event: object) => void> = {}
  const browser = {
    location: { origin: 'https://coach.example' },
    addEventListener: (name: string, listener: (event: object) => void) => {
      listeners[name] = listener
    },
    registration: { showNotification: vi.fn() },
    clients: { matchAll: async () => pages, openWindow: vi.fn() },
  }
  // The script becomes the body of a function whose parameter is `self`, so it meets the fake
  // instead of a global. The path is relative, so tests must run from the project root.
  new Function('self', readFileSync('public/sw.js', 'utf8'))(browser)
  const send = async (name: string, event: object) => {
    let done: unknown
    // Keeps the promise that the worker hands over, so that the checks come after its work has
    // ended.
    listeners[name]!({ ...event, waitUntil: (work: unknown) => (done = work) })
    await done
  }
  const pushed = async (message: unknown) => {
    // A string goes out unencoded, so json() throws on 'Plain words' as it would for a real push
    // without JSON.
    const text = typeof message === 'string' ? message : JSON.stringify(message)
    await send('push', { data: { json: () => JSON.parse(text), text: () => text } })
    return browser.registration.showNotification.mock.lastCall!
  }
  const choose = (url: unknown) => send('notificationclick', { notification: { close: vi.fn(), data: { url } } })
  return { browser, pushed, choose }
}

test('a pushed message is shown, and one that is no JSON too', async () => {
  const { pushed } = startWorker([])
  const [title, options] = await pushed({ title: 'Anna', body: 'Hi', tag: 'msg-7', url: '/messages?c=7' })
  expect([title, options]).toMatchObject(['Anna', { body: 'Hi', tag: 'msg-7', data: { url: '/messages?c=7' } }])
  expect(await pushed('Plain words')).toMatchObject(['Kalvoro', { body: 'Plain words', renotify: false }])
})

test('a chosen notification opens only pages of this site, in an open window if there is one', async () => {
  const empty = startWorker([])
  for (const [url, opened] of [
    ['/messages?c=7', '/messages?c=7'],
    ['https://coach.example/clients/1#notes', '/clients/1#notes'],
    ['https://elsewhere.example/login', '/'],
    ['//elsewhere.example', '/'],
    ['javascript:alert(1)', '/'],
    [undefined, '/'],
  ]) {
    await empty.choose(url)
    expect(empty.browser.clients.openWindow).toHaveBeenLastCalledWith(opened)
  }

  const page = { visibilityState: 'visible', postMessage: vi.fn(), focus: vi.fn() }
  // The hidden window comes first, so taking simply the first one would fail here.
  const busy = startWorker([{ visibilityState: 'hidden', postMessage: vi.fn(), focus: vi.fn() }, page])
  await busy.choose('/messages?c=7')
  expect(page.postMessage).toHaveBeenCalledWith({ type: 'push-navigate', url: '/messages?c=7' })
  expect(page.focus).toHaveBeenCalled()
  expect(busy.browser.clients.openWindow).not.toHaveBeenCalled()
})
