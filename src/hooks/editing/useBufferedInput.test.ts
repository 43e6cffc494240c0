// @vitest-environment jsdom
import { act, cleanup, fireEvent, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useBufferedInput } from './useBufferedInput'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // Unmounting can still hand over typed text and call off its timer, so it happens while the fake
  // clock is in place.
  cleanup()
  vi.useRealTimers()
})

/**
 * `heard` stands for the owner and never changes `stored`, so a test decides by `rerender` what
 * the editor answers.
 */
function typeInto(stored: string, text: string) {
  const heard = vi.fn()
  const field = renderHook((value: string) => useBufferedInput(value, heard), { initialProps: stored })
  act(() => field.result.current[1](text))
  return { heard, ...field }
}

it.each<[string, (field: ReturnType<typeof typeInto>) => unknown]>([
  ['after the picture', () => vi.advanceTimersByTime(50)],
  ['before the next key, which may save', () => fireEvent.keyDown(document.body)],
  ['before a click', () => fireEvent.pointerDown(document.body)],
  ['when the field is left', () => fireEvent.focusOut(document.body)],
  ['when the field goes away', (field) => field.unmount()],
])('the editor hears once of what was typed: %s', (_when, happen) => {
  const field = typeInto('8', '8-')
  expect(field.heard).not.toHaveBeenCalled()
  // `void` drops what the move returns, so `act` gets no value that it might wait for.
  act(() => void happen(field))
  expect(field.heard.mock.calls).toEqual([['8-']])
  // The first handover must have called off the paint callback and removed the window listeners,
  // or one of these would report `8-` again.
  act(() => vi.advanceTimersByTime(50))
  fireEvent.keyDown(document.body)
  expect(field.heard).toHaveBeenCalledOnce()
})

it('keeps the letter while the editor renders its old value, and shows the editor’s value afterwards', () => {
  const field = typeInto('8', '8-')
  field.rerender('8')
  expect(field.result.current[0]).toBe('8-')
  act(() => vi.advanceTimersByTime(50))
  // The handover has cleared the typed value, so the field follows its owner again, even to
  // another text.
  field.rerender('undone')
  expect(field.result.current[0]).toBe('undone')
})
