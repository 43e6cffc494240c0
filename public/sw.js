/*
 * Shows pushed notifications and opens the page that one names. It keeps no copies of the application's files:
 * after a release the old ones would be served for ever.
 */

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

self.addEventListener('push', (event) => {
  const message = readMessage(event.data)
  event.waitUntil(
    self.registration.showNotification(message.title || 'Kalvoro', {
      body: message.body || '',
      tag: message.tag || undefined,
      // A further message in a chat replaces the first one, and still makes itself heard.
      renotify: Boolean(message.tag),
      icon: '/icons/icon-192.png',
      badge: '/icons/badge-96.png',
      data: { url: pathOfThisSite(message.url) },
    }),
  )
})

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(openPage(pathOfThisSite(event.notification.data?.url)))
})

/** An open page goes there by itself, so that nothing typed in it is lost; without one a new page opens. */
async function openPage(url) {
  const pages = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const page = pages.find((one) => one.focused) ?? pages.find((one) => one.visibilityState === 'visible') ?? pages[0]
  if (!page) return self.clients.openWindow(url)
  page.postMessage({ type: 'push-navigate', url })
  return page.focus()
}

function readMessage(data) {
  try {
    return data?.json() ?? {}
  } catch {
    return { body: data.text() }
  }
}

/** A notification never leads away from this site. */
function pathOfThisSite(url) {
  try {
    const target = new URL(url || '/', self.location.origin)
    return target.origin === self.location.origin ? target.pathname + target.search + target.hash : '/'
  } catch {
    return '/'
  }
}
