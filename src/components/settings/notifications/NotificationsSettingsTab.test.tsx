// @vitest-environment jsdom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { NotificationsSettingsTab } from './NotificationsSettingsTab'

// The server's device list and the browser's subscription can disagree, and the page has to follow
// the server. The test walks through on, removed and on again without the browser ever giving up
// its subscription.
test('a removed device is off, also while its browser still holds the subscription, and can be switched on again', async () => {
  const { owner } = practice()
  const registered = { endpoint: 'https://push.example.com/1', keys: { p256dh: 'key', auth: 'secret' } }
  await owner.post('/push/devices', registered)
  const { vapid_public_key } = (await owner.get('/push/settings')).data
  // Copying into a new Uint8Array matters: a small Buffer may be a view into Node's shared pool,
  // and its own .buffer would then hold far more than the key.
  const applicationServerKey = Uint8Array.from(Buffer.from(vapid_public_key, 'base64url')).buffer
  // The endpoint equals that of the device registered above, which ties this browser to that row.
  const subscription = { endpoint: registered.endpoint, options: { applicationServerKey }, toJSON: () => registered }
  vi.stubGlobal('Notification', { permission: 'granted' })
  vi.stubGlobal('PushManager', class {})
  // Returns the same subscription after the removal too, so the browser alone would still look
  // switched on.
  const getRegistration = async () => ({ pushManager: { getSubscription: async () => subscription } })
  Object.defineProperty(navigator, 'serviceWorker', { configurable: true, value: { getRegistration } })

  await renderWithServer(owner, <NotificationsSettingsTab />)
  await screen.findByText('Notifications are on in this browser.')
  fireEvent.click(screen.getByRole('button', { name: 'Remove this device' }))
  await screen.findByText('Notifications are not enabled in this browser yet.')
  fireEvent.click(screen.getByRole('button', { name: 'Enable notifications' }))
  await screen.findByText('Notifications are on in this browser.')
  // Enabling again with the same endpoint must leave one row, not a second one beside it.
  expect(await screen.findAllByRole('button', { name: 'Remove this device' })).toHaveLength(1)
})
