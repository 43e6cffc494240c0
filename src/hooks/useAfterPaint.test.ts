// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useAfterPaint } from './useAfterPaint'

// Unmounts the hook and gives back the real clock, so the next case starts with neither.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it.each([
  { machine: 'quick', drawingMs: 5, lists: ['', 'b', 'be', 'ben'] },
  { machine: 'slow', drawingMs: 300, lists: ['', 'ben'] },
])('a $machine machine draws the lists $lists for three fast keys', ({ drawingMs, lists }) => {
  vi.useFakeTimers()
  // Bound before the spy takes its place, or the mock would call itself.
  const now = performance.now.bind(performance)
  const drawn = new Set<string>()
  // Each distinct list drawn moves the clock on by `drawingMs`: on the slow machine two lists add
  // 600 ms.
  vi.spyOn(performance, 'now').mockImplementation(() => now() + drawn.size * drawingMs)
  const { rerender } = renderHook((text: string) => drawn.add(useAfterPaint(text)), { initialProps: '' })

  for (const text of ['b', 'be', 'ben']) {
    act(() => vi.advanceTimersByTime(120))
    rerender(text)
  }
  // After the last key, this gives a list held back time to be drawn.
  act(() => vi.advanceTimersByTime(250))

  expect([...drawn]).toEqual(lists)
})
