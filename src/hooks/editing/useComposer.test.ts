// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { apiPost } from '@/lib/core/request'
import { clearAuthToken, setAuthToken } from '@/lib/core/session'
import { useComposer } from './useComposer'

afterEach(() => {
  vi.unstubAllGlobals()
  clearAuthToken()
})

test('words changed after a lost answer correct the first ones; in a field opened anew even the same are another message', async () => {
  setAuthToken('mine')
  const keys: string[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Headers }) => {
    // Each try is recorded before it fails the way `fetch` does without a network, so the sender
    // can't know whether the note arrived.
    keys.push(headers.get('idempotency-key')!)
    throw new TypeError('Failed to fetch')
  })
  const open = () => renderHook(() => useComposer(false))
  const send = (field: ReturnType<typeof open>, text: string) =>
    field.result.current(() => apiPost('/notes', { text })).catch(() => {})
  const field = open()
  await send(field, 'Sleeps')
  await send(field, 'Sleeps well')
  // The field stayed mounted and not empty, so both tries share one composition, and the second
  // key also carries the first.
  expect(keys[1]).toContain(`,${keys[0]}`)
  // Unmounting disconnects that composition; the next field begins its own, even for equal words.
  field.unmount()
  await send(open(), 'Sleeps well')
  expect(keys[2]).not.toContain(keys[0])
})
