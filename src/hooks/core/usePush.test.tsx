// @vitest-environment jsdom
import { fireEvent, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { usePushRegistration } from './usePush'

test('the question about notifications waits for a click, without which some browsers never show it', async () => {
  const requestPermission = vi.fn(async () => 'denied')
  vi.stubGlobal('Notification', { permission: 'default', requestPermission })
  vi.stubGlobal('PushManager', class {})
  const serviceWorker = { addEventListener: vi.fn(), removeEventListener: vi.fn() }
  Object.defineProperty(navigator, 'serviceWorker', { configurable: true, value: serviceWorker })
  await renderHookWithServer(practice().owner, usePushRegistration)
  // The hook imports this module without anyone waiting for it. Importing it here as well keeps
  // the next assertion from passing merely because nothing has loaded yet.
  await import('./push')
  expect(requestPermission).not.toHaveBeenCalled()
  // The click listener is added only after that import, so clicks repeat until one is heard;
  // `once` then keeps further clicks silent.
  await waitFor(() => {
    fireEvent.click(document.body)
    expect(requestPermission).toHaveBeenCalledOnce()
  })
})
