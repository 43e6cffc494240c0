// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useSwap } from './useSwap'

afterEach(() => vi.useRealTimers())

it('reaches a third thing that is asked for just as the second one comes', () => {
  vi.useFakeTimers()
  const { result, rerender } = renderHook((key) => useSwap({ key }, 100), { initialProps: 'calendar' })
  rerender('clients')
  // The timer brings 'clients' and the rerender asks for 'profile' within one act, so 'clients'
  // may render for the first time already leaving. It then needs a full 100 ms of its own.
  act(() => {
    vi.advanceTimersByTime(100)
    rerender('profile')
  })
  act(() => vi.advanceTimersByTime(100))
  expect(result.current).toEqual({ shown: { key: 'profile' }, isLeaving: false })
})
