// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Activity } from 'lucide-react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import type { GlanceSettings } from '@/lib/progress/glance/settings'
import { weekStartKey } from '@/lib/training-log/weeks'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { targetVersions } from '../../../../server/rooms/goals/targets'
import { WeekGlanceWidget } from './WeekGlanceWidget'

/** As the board does it: what was changed comes back at once. */
function Board(client: { clientId: string; orgId: string; saved?: (settings: GlanceSettings) => void }) {
  // Starts empty, so the widget has to fill in its own defaults.
  const [settings, setSettings] = useState<unknown>({})
  function save(next: GlanceSettings) {
    // The copy is a new object, so React renders again even if the widget hands back the one it
    // was given.
    setSettings({ ...next })
    client.saved?.(next)
  }
  return (
    <WeekGlanceWidget
      {...client}
      widget={{ id: 'glance', settings }}
      icon={<Activity />}
      tone="wellness"
      colSpan={2}
      size="M"
      onSettingsChange={save}
    />
  )
}

/**
 * Sets up a client with three wellness questions and steps in the two weeks before the current
 * one, which itself stays without entries.
 */
async function withAnswers() {
  const people = practice()
  const { owner, anna } = people
  // Taken from the client's own local day, so the entries fall into the weeks the client would
  // see, whatever the time zone of the machine.
  const week = weekStartKey(clientLocalDate(anna.timezone), 1)
  const fields_json = ['sys-energy', 'sys-stress', 'sys-mood'].map((key, index) => metricFieldFromCatalog(key, index))
  await owner.put(`/clients/${anna.id}/daily-log-config`, { fields_json })
  const record = (metric_key: string, recorded_date: IsoDay, value: number) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [{ metric_key, recorded_date, value }] })
  // Each past week has a single entry, so its average is that value. The different numbers, shown
  // as 9k and 5k, tell the tests which week is on screen.
  await record('sys-steps', shiftIsoDate(week, -7), 9000)
  await record('sys-steps', shiftIsoDate(week, -14), 5000)
  return { ...people, week, record }
}

test('quick ticks add up, and a turned question stays turned', async () => {
  const { owner, anna, orgId } = await withAnswers()
  const saved: GlanceSettings[] = []
  // Each save is collected, and the last one shows what all the clicks add up to.
  await renderWithServer(owner, <Board clientId={anna.id} orgId={orgId} saved={(settings) => saved.push(settings)} />)
  const user = userEvent.setup()
  await screen.findAllByText('Steps')
  await user.click(screen.getByRole('button', { name: 'Settings for this client' }))

  // The answers to the new questions are still under way when the next one is ticked off.
  const end = network.hold(`GET /clients/${anna.id}/week-glance`)
  // Two of the three questions are ticked off while the reply is held back, so the second click
  // can't rely on fresh data from the server.
  await user.click(screen.getByRole('checkbox', { name: /Energy Level/ }))
  await user.click(screen.getByRole('checkbox', { name: /Mood/ }))
  // A function, so the row is looked up anew after each render. The button sits beside the
  // checkbox, hence the step up to the parent.
  const stress = () => screen.getByRole('checkbox', { name: /Stress Level/ }).parentElement!
  await user.click(within(stress()).getByRole('button', { name: 'Higher is worse' }))
  end()
  // Only stress is left, with its direction turned. Had a click started from older settings, a
  // question ticked off before would be back in the list.
  expect(saved.at(-1)!.questions).toEqual([{ key: 'sys-stress', higher_is_worse: false }])
  // A question that was ticked off must stay on offer, or it could not be chosen again.
  expect(screen.getByRole('checkbox', { name: /Energy Level/, checked: false })).toBeTruthy()

  await user.click(screen.getByRole('switch', { name: 'Steps' }))
  await waitFor(() => expect(screen.queryByText('goal 8-12k', { exact: false })).toBeNull())
  // With no workouts to show the switch is locked, but the stored choice must not be turned off by
  // that.
  expect(screen.getByRole<HTMLButtonElement>('switch', { name: 'Workouts' }).disabled).toBe(true)
  expect(saved.at(-1)!.show.workouts, 'what can not be shown keeps its setting').toBe(true)
})

test('who logs no food is not told to have missed every day', async () => {
  const { owner, anna, orgId, store } = await withAnswers()
  const goal = { kind: 'nutrition', values: { calories: 2000 }, source: 'initial', effective_date: '2020-01-01' }
  // Written straight to the store, so that a calorie goal applies while no food is logged.
  store.insert(targetVersions, { client_id: anna.id, org_id: orgId, ...goal } as never)
  await renderWithServer(owner, <Board clientId={anna.id} orgId={orgId} />)
  // Waiting for this text first makes the next check meaningful: before loading, "on target" would
  // be absent anyway.
  await screen.findByText('No logs this week')
  expect(screen.queryByText('on target', { exact: false })).toBeNull()
})

test('card and table show the same week, and one that could not be read can be tried again', async () => {
  const { owner, anna, orgId } = await withAnswers()
  await renderWithServer(owner, <Board clientId={anna.id} orgId={orgId} />)
  const user = userEvent.setup()
  // Waits until the current week has loaded before going back.
  await screen.findAllByText('no entries', { exact: false })
  await user.click(await screen.findByRole('button', { name: 'Previous week' }))
  await screen.findByText('1 week ago')
  expect(screen.getAllByText('9k').length).toBeGreaterThan(0)

  await user.click(screen.getByRole('button', { name: 'Open the large view' }))
  const table = within(await screen.findByRole('dialog', { name: 'Your week at a glance' }))
  // Looked up without waiting: the dialog has to open on the week that the card already shows.
  table.getByText('1 week ago')
  const end = network.fail(`GET /clients/${anna.id}/week-glance`)
  await user.click(table.getByRole('button', { name: 'Previous week' }))
  // The message gets up to 15 seconds, well above the default wait of the testing library.
  await table.findByText('Could not load this week.', undefined, { timeout: 15_000 })
  // Requests must work again before the retry is clicked, or it would fail as well.
  end()
  await user.click(table.getByRole('button', { name: 'Try again' }))
  // The retry has to load the week that failed, not return to the one before the click.
  await table.findByText('2 weeks ago')
  expect(table.getAllByText('5k').length).toBeGreaterThan(0)
})
