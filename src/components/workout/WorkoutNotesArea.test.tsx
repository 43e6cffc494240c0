// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { useLayoutEffect } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import WorkoutNotesArea from './WorkoutNotesArea'

afterEach(() => vi.useRealTimers())

/** As on a busy machine: timers fire between the commit and its effects. */
function SlowCommit() {
  useLayoutEffect(() => void vi.advanceTimersByTime(10), [])
  return null
}

test('the notes open even when their effects come late', () => {
  vi.useFakeTimers()
  render(
    <>
      <WorkoutNotesArea value="<p>Warm up well</p>" onChange={() => {}} />
      <SlowCommit />
    </>,
  )
  expect(screen.getByRole('textbox').textContent).toBe('Warm up well')
})
