// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { beginSubmission } from '@/lib/core/idempotency'
import { apiPost } from '@/lib/core/request'
import { clearAuthToken, setAuthToken } from '@/lib/core/session'
import { useComposer } from './useComposer'

afterEach(() => {
  vi.unstubAllGlobals()
  clearAuthToken()
})

test('opened anew, a dialog goes on under the same name, and another name begins something else', async () => {
  setAuthToken('mine')
  const keys: string[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Headers }) => {
    keys.push(headers.get('idempotency-key')!)
    throw new TypeError('Failed to fetch')
  })
  const { result } = renderHook(() => useComposer(false))
  const send = async (dialog: { isConnected: boolean }, name: string) => {
    const end = beginSubmission(dialog)
    await result.current(() => apiPost('/forms', { name }), name).catch(() => {})
    end(true)
  }
  const [first, second] = [{ isConnected: true }, { isConnected: true }]
  for (const [dialog, name] of [
    [first, 'Weekly'],
    [first, 'Every week'],
    [second, 'Every week'],
    [{ isConnected: true }, 'Monthly'],
  ] as const)
    await send(dialog, name)
  expect(keys[1]).toContain(`,${keys[0]}`)
  expect(keys[2]).toBe(keys[1])
  expect(keys[3]).not.toContain(',')
})

test('words changed after a lost answer correct the first ones; in a field opened anew even the same are another message', async () => {
  setAuthToken('mine')
  const keys: string[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Headers }) => {
    keys.push(headers.get('idempotency-key')!)
    throw new TypeError('Failed to fetch')
  })
  const open = () => renderHook(() => useComposer(false))
  const send = (field: ReturnType<typeof open>, text: string) =>
    field.result.current(() => apiPost('/notes', { text })).catch(() => {})
  const field = open()
  await send(field, 'Sleeps')
  await send(field, 'Sleeps well')
  expect(keys[1]).toContain(`,${keys[0]}`)
  field.unmount()
  await send(open(), 'Sleeps well')
  expect(keys[2]).not.toContain(keys[0])
})
