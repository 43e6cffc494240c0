// @vitest-environment jsdom
import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { usePhaseActivation } from '@/hooks/goals/usePhaseActivation'
import { clientLocalDate } from '@/lib/base/clientDates'
import { queryClient } from '@/lib/core/cache'
import { network, practice, renderHookWithServer, renderWithServer } from '@/testing/renderWithServer'
import { NewPhaseEditor } from './NewPhaseEditor'

// The same open editor is submitted three times, and only the last answer arrives. The server must
// end up with one phase and the calories typed last, so a repeated start has to correct the phase
// that is already stored instead of adding another.
test('a phase that is corrected after a lost answer begins with what was typed last', async () => {
  const { owner, orgId, anna } = practice()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories: 2000 })
  // Asks the server and not the screen, so the checks see what was really stored even while the
  // editor shows an error.
  const caloriesNow = async () => (await owner.get(`/clients/${anna.id}/nutrition-goal`)).data.current.values.calories
  await renderWithServer(owner, <NewPhaseEditor clientId={anna.id} orgId={orgId} onClose={() => {}} />)
  await userEvent.click(await screen.findByRole('button', { name: /Nutrition goal/ }))
  const calories = await screen.findByLabelText('New calories')
  // Clears the field first, since typing appends: 1600 typed after 1800 would become 18001600.
  const start = async (typed: string) => {
    await userEvent.clear(calories)
    await userEvent.type(calories, typed)
    await userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  }
  // From here until answerAgain is called, the answers of this request are lost, which is why both
  // of the next two starts end in an alert.
  const answerAgain = network.loseAnswer('POST /clients/:id/coaching-phases')
  await start('1800')
  await screen.findByRole('alert')
  // The first try did its work on the server, although the editor could only report a failure.
  expect(await caloriesNow()).toBe(1800)
  await start('1600')
  // The alert of the first try may still be on the screen, so finding one proves nothing yet. The
  // stored value turning to 1600 is the sign that the second try has arrived.
  await waitFor(async () => expect(await caloriesNow()).toBe(1600))
  await screen.findByRole('alert')

  // Read again, the goal is that of the last try.
  await act(() => queryClient.invalidateQueries())
  // Changes something other than the goal, so the last start differs from the one before while the
  // calories field still holds 1600. The goal must survive that start unchanged.
  await userEvent.type(screen.getByLabelText('Weeks'), '6')
  answerAgain()
  await userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  await screen.findByText('Phase started')
  expect(await caloriesNow()).toBe(1600)
  expect((await owner.get(`/clients/${anna.id}/coaching-phases`)).data).toHaveLength(1)
})

test('a phase that a colleague has started meanwhile is ended only after a question, by a new one and by a planned one', async () => {
  const { owner, orgId, anna } = practice()
  const path = `/clients/${anna.id}/coaching-phases`
  // Taken in the client's time zone, as the day on the machine that runs the test may already be
  // another one.
  const today = clientLocalDate(anna.timezone)
  const add = async (phase_type: string, status: string) =>
    (await owner.post(path, { org_id: orgId, phase_type, status, start_date: today })).data
  // Throws when no phase is active, so a check with it also fails if the old phase was ended and
  // nothing took its place.
  const running = async () => (await owner.get(path)).data.find((phase: any) => phase.status === 'active').phase_type
  const planned = await add('maintenance', 'projected')
  await renderWithServer(owner, <NewPhaseEditor clientId={anna.id} orgId={orgId} onClose={() => {}} />)
  await screen.findByRole('button', { name: 'Start now' })
  // The editor must have finished reading before the colleague's phase is added. If it read later,
  // it would already know that phase and there would be nothing to ask about.
  await waitFor(() => expect(queryClient.isFetching()).toBe(0))
  const theirs = await add('gaining', 'active')
  await userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  await screen.findByText('Changed elsewhere')
  expect(await running()).toBe('gaining')
  // With replaces the caller names the phase it believes to be running, and null says that there
  // is none. While the colleague's phase runs, null is therefore turned down.
  const activate = (replaces: string | null) => owner.post(`/coaching-phases/${planned.id}/activate`, { replaces })
  expect((await activate(null)).body.code).toBe('changed_elsewhere')
  await userEvent.click(await screen.findByRole('button', { name: 'Replace with mine' }))
  await screen.findByText('Phase started')
  // No type was picked in the form, so fat_loss is what the editor begins with.
  expect(await running()).toBe('fat_loss')
  // This id was right while the colleague's phase was running. The new phase has taken its place,
  // so the id is out of date and the planned phase may not start with it either.
  expect((await activate(theirs.id)).body.code).toBe('changed_elsewhere')
})

test('a new phase changes only what was typed, and asks before it replaces a goal that a colleague has set meanwhile', async () => {
  const { owner, orgId, anna } = practice()
  const set = (calories: number, protein: number) =>
    owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories_protein', calories, protein })
  await set(2000, 150)
  // The editor opens with 90 and nobody types in that field, so the colleague's later 120 must
  // still be there at the end.
  await owner.patch(`/clients/${anna.id}`, { cardio_target_minutes_per_week: 90 })
  await renderWithServer(owner, <NewPhaseEditor clientId={anna.id} orgId={orgId} onClose={() => {}} />)
  for (const name of [/^Nutrition goal/, /^Targets/]) await userEvent.click(await screen.findByRole('button', { name }))
  const type = async (label: string, text: string) => {
    await userEvent.clear(await screen.findByLabelText(label))
    await userEvent.type(screen.getByLabelText(label), text)
  }
  await type('New calories', '1800')
  await type('Water from', '3')

  // Comes after the typing, so the form now holds calories of its own next to a protein value that
  // has gone stale.
  await set(1900, 180)
  await owner.patch(`/clients/${anna.id}`, { cardio_target_minutes_per_week: 120 })
  const start = () => userEvent.click(screen.getByRole('button', { name: 'Start now' }))
  await start()
  // Declining starts nothing but brings the form up to date: protein moves from 150 to 180, while
  // the typed 1800 stays. The second start then goes through without another question.
  await userEvent.click(await screen.findByRole('button', { name: 'Not now' }))
  await waitFor(() => expect(screen.getByLabelText('New protein')).toHaveProperty('value', '180'))
  await start()
  await screen.findByText('Phase started')
  const { current } = (await owner.get(`/clients/${anna.id}/nutrition-goal`)).data
  // One value from each side: 1800 was typed here and 180 was set by the colleague.
  expect(current.values).toMatchObject({ calories: 1800, protein: 180 })
  const client = (await owner.get(`/clients/${anna.id}`)).data
  expect(client).toMatchObject({
    cardio_target_minutes_per_week: 120,
    core_vitals_json: { targets: { 'sys-water': { min: 3 } } },
  })
})

test('a planned phase brings its goal over one that a colleague has set meanwhile only after a question', async () => {
  const { owner, orgId, anna } = practice()
  const set = (calories: number) => owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories })
  const caloriesNow = async () => (await owner.get(`/clients/${anna.id}/nutrition-goal`)).data.current.values.calories
  await set(2000)
  // Travels with the planned phase and is not applied when that is created; the goal stays with
  // what is set directly until the phase is activated.
  const changes = { nutrition_goal: { level: 'calories', calories: 1700, fiber: null } }
  const start_date = clientLocalDate(anna.timezone)
  const planned = { org_id: orgId, phase_type: 'fat_loss', status: 'projected', planned_weeks: 4, start_date, changes }
  const phase = (await owner.post(`/clients/${anna.id}/coaching-phases`, planned)).data
  const { result } = await renderHookWithServer(owner, () =>
    usePhaseActivation(anna.id, phase, useCoachingPhases(anna.id, orgId)),
  )
  // Lets the hook read the goal of 2000 first, so that the change to 1900 happens behind its back.
  await waitFor(() => expect(queryClient.isFetching()).toBe(0))
  await set(1900)
  // A rejection is swallowed on purpose, since the test judges by the stored goal and by the
  // question: 1900 has to hold until the question is answered, and 1700 follows.
  await act(() => result.current.activate().catch(() => {}))
  expect(await caloriesNow()).toBe(1900)
  await userEvent.click(await screen.findByRole('button', { name: 'Replace with mine' }))
  await screen.findByText('Phase is now active')
  expect(await caloriesNow()).toBe(1700)
})
