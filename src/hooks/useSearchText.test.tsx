// @vitest-environment jsdom
import { act, cleanup, fireEvent, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useSearchText } from './useSearchText'

// Plays the URL by rerendering the hook with another address, and looks at when the search writes
// and whose text wins.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function search() {
  const write = vi.fn()
  const hook = renderHook(({ address }) => useSearchText(address, write), { initialProps: { address: '' } })
  const type = (text: string) => act(() => hook.result.current[1](text))
  // Well over the hook's pause of 300 ms, so that the paint it also waits for fits in.
  const pause = () => act(() => vi.advanceTimersByTime(1000))
  return {
    write,
    type,
    pause,
    text: () => hook.result.current[0],
    address: (address: string) => hook.rerender({ address }),
  }
}

test('letters typed while the URL catches up stay; a URL that changes by itself replaces them', () => {
  const { write, type, pause, text, address } = search()
  type('an')
  expect(write).not.toHaveBeenCalled()
  pause()
  expect(write.mock.calls).toEqual([['an']])
  type('anna')
  // The address arrives late with what the search wrote itself, so 'anna' must stay.
  address('an')
  expect(text()).toBe('anna')
  pause()
  address('anna')
  expect([text(), write.mock.calls.length]).toEqual(['anna', 2])

  // Nobody typed this, so the text follows. It also counts as written, which is why the pause
  // after it adds no third write.
  address('')
  expect(text()).toBe('')
  pause()
  expect(write).toHaveBeenCalledTimes(2)
})

test('a press writes at once, since it may lead to another page', () => {
  const { write, type, pause } = search()
  type('kel')
  fireEvent.pointerDown(document.body)
  expect(write.mock.calls).toEqual([['kel']])
  // The pause still ends, but finds 'kel' already written.
  pause()
  expect(write).toHaveBeenCalledTimes(1)
})
