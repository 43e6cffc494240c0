// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useDebounced } from './useDebounced'

// Runs the hook on fake timers with a pretended render cost, and checks which of the typed texts
// reach the list.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

// Without `pauseMs` the hook goes by the time it measured: 300 ms a render is over its limit of
// 100, so it waits 200 ms, longer than the 120 between keys, and skips 'b' and 'be'.
it.each([
  { machine: 'quick', renderMs: 5, lists: ['', 'b', 'be', 'ben'] },
  { machine: 'slow', renderMs: 300, lists: ['', 'ben'] },
  { machine: 'quick', renderMs: 5, pauseMs: 150, lists: ['', 'ben'] },
])('a $machine machine renders $lists for three fast keys (pause: $pauseMs)', ({ renderMs, pauseMs, lists }) => {
  vi.useFakeTimers()
  const now = performance.now.bind(performance)
  const rendered = new Set<string>()
  // Each distinct value rendered so far puts the clock forward by `renderMs`, since fake time
  // stands still during a render.
  vi.spyOn(performance, 'now').mockImplementation(() => now() + rendered.size * renderMs)
  const { rerender } = renderHook((text: string) => rendered.add(useDebounced(text, pauseMs)), { initialProps: '' })

  for (const text of ['b', 'be', 'ben']) {
    act(() => vi.advanceTimersByTime(120))
    rerender(text)
  }
  act(() => vi.advanceTimersByTime(250))

  expect([...rendered]).toEqual(lists)
})
