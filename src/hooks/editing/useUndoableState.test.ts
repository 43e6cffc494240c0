// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useUndoableState } from './useUndoableState'

// Steps are told apart by `Date.now()`, so each test drives a fake clock.
beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

function editor(options?: { limit?: number }) {
  const { result } = renderHook(() => useUndoableState('', options), { wrapper: StrictMode })
  return {
    // Getters, so that each access reads the newest render; a copied value would stay at the first
    // one.
    get text() {
      return result.current[0]
    },
    get controls() {
      return result.current[2]
    },
    type: (letter: string, afterMs = 0) => {
      // The clock moves before the edit: `afterMs` is the gap since the previous one.
      vi.advanceTimersByTime(afterMs)
      act(() => result.current[1]((text) => text + letter))
    },
    do: (action: 'undo' | 'redo' | 'checkpoint') => act(() => result.current[2][action]()),
  }
}

it('takes back a quick run of edits as one step, however long it lasts', () => {
  const page = editor()
  // Only the gap counts: 200 ms is under the default 450 and joins the step, while the 500 ms
  // before 'd' starts a new one.
  for (const letter of 'abc') page.type(letter, 200)
  page.type('d', 500)
  page.do('undo')
  expect(page.text).toBe('abc')
  page.do('undo')
  expect(page.text).toBe('')
  expect(page.controls.canUndo).toBe(false)
  page.do('redo')
  page.do('redo')
  expect(page.text).toBe('abcd')
})

it('an undo right after an edit takes back exactly that edit', () => {
  const page = editor()
  page.type('a')
  page.do('checkpoint')
  // At 100 ms 'b' would join the step of 'a', had the checkpoint not ended it.
  page.type('b', 100)
  page.do('undo')
  expect(page.text).toBe('a')
  // The next edit never joins the step that the undo went back to.
  page.type('c', 10)
  page.do('undo')
  expect(page.text).toBe('a')

  const { result } = renderHook(() => useUndoableState(1))
  // All within one `act`, before a new render: the store holds the value outside React, so
  // `current()` is 2 at once.
  act(() => {
    const [, set, controls] = result.current
    set(2)
    expect(controls.current()).toBe(2)
    controls.undo()
  })
  expect(result.current[0]).toBe(1)
})

it('forgets what was undone after a new edit or a correction, and corrections are no steps', () => {
  const page = editor()
  page.type('a')
  page.type('b', 500)
  page.do('undo')
  // The correction drops the 'b' that could be redone. The next undo goes to '' and not to 'a',
  // since 'A' replaced the present without a step.
  act(() => page.controls.replace((text) => text.toUpperCase()))
  expect([page.text, page.controls.canRedo]).toEqual(['A', false])
  page.do('undo')
  expect(page.text).toBe('')
  act(() => page.controls.reset('loaded'))
  expect([page.text, page.controls.canUndo, page.controls.canRedo]).toEqual(['loaded', false, false])
})

it('keeps the last steps only, and no step for an edit that changes nothing', () => {
  const page = editor({ limit: 2 })
  for (const letter of 'abcd') page.type(letter, 1000)
  // Were this a step, it would push out an older one, and the undos would end at 'abc'.
  page.type('', 1000)
  page.do('undo')
  page.do('undo')
  page.do('undo')
  expect(page.text).toBe('ab')
})

it('keeps its functions between renders, so that rows need no new render', () => {
  const { result } = renderHook(() => useUndoableState(0))
  // The first edit turns `canUndo` true, which makes new controls. They are therefore taken after
  // it; the second edit leaves both flags as they are.
  act(() => result.current[1](1))
  const [, set, controls] = result.current
  act(() => result.current[1](2))
  expect(result.current[1]).toBe(set)
  expect(result.current[2]).toBe(controls)
})
