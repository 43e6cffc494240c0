// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { isProgramRunValid, type ProgramRun } from '@/lib/program/run'
import { ProgramRunSettings } from './ProgramRunSettings'

afterEach(cleanup)

/**
 * The value of the latest render, written by Editor so that the tests can read what the settings
 * reported.
 */
let run: Partial<ProgramRun>

function Editor({ start }: { start: Partial<ProgramRun> }) {
  const [value, setValue] = useState(start)
  run = value
  return <ProgramRunSettings program={{}} value={value} onChange={setValue} startDate="2026-07-23" />
}

// Monday is 1, so Wed gives 3. If the click on Wed reached the option too, its handler would still
// see the old empty days and put [1, 3, 5] in place of [3].
it('a day is picked without choosing the option around it, which picks days of its own', async () => {
  render(<Editor start={{ run_mode: 'in_order', sessions_per_week: 3 }} />)
  await userEvent.click(screen.getByRole('checkbox', { name: 'Wed' }))
  expect(run).toMatchObject({ run_mode: 'calendar', days: [3] })
  await userEvent.click(screen.getByRole('checkbox', { name: 'Wed' }))
  expect(run.days).toEqual([])
  await userEvent.click(screen.getByRole('button', { name: 'Calendar · pick days' }))
  expect(run.days).toEqual([1, 3, 5])
})

// Editing the target also turns the calendar run into one in order, while the picked days stay in
// the value. Without a target that run is not valid.
it('a cleared weekly target is no target', async () => {
  render(<Editor start={{ run_mode: 'calendar', days: [2], sessions_per_week: 3 }} />)
  await userEvent.clear(screen.getByRole('spinbutton', { name: 'Workouts per week' }))
  expect(run).toEqual({ run_mode: 'in_order', days: [2], sessions_per_week: null })
  expect(isProgramRunValid({}, run)).toBe(false)
  await userEvent.type(screen.getByRole('spinbutton'), '4')
  expect(run.sessions_per_week).toBe(4)
})
