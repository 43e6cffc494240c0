// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { PLATFORM_ORG_ID, users } from '../../../server/accounts'
import { exercises } from '../../../server/rooms/exercises/records'
import ExerciseLibrary from './ExerciseLibrary'

/** The usual people, and ways to fill their library. */
function gym() {
  const people = practice()
  const { owner, orgId, store } = people
  return {
    ...people,
    // Goes through the API as the owner, like a coach's own request, and returns the record from
    // the reply.
    addOwn: async (name: string, more = {}) => (await owner.post('/exercises', { org_id: orgId, name, ...more })).data,
    // Written straight into the store instead of through a request. The extra fields come last, so
    // they can override the defaults, as is_archived does below.
    addToPlatform: (name: string, more = {}) =>
      store.insert(exercises, {
        org_id: PLATFORM_ORG_ID,
        name,
        is_platform: true,
        is_archived: false,
        ...more,
      } as never),
  }
}

/**
 * Compares the whole list in order, so it also checks the sorting and that no other card is left.
 * It retries until the list has settled.
 */
const expectShown = (names: string[]) => waitFor(() => expect(cards().map((card) => card.textContent)).toEqual(names))
const cards = () => screen.queryAllByRole('heading', { level: 3 })
const search = () => screen.getByPlaceholderText('Search exercises or aliases...')
/**
 * Leaves the menu open: the caller clicks an item or closes it with Escape before opening the next
 * one.
 */
const actionsOf = async (name: string) => {
  await userEvent.click(await screen.findByRole('button', { name: `Actions for ${name}` }))
  return screen.getAllByRole('menuitem').map((item) => item.textContent)
}

test('shows 60 exercises, more on request, and starts over with another search', async () => {
  const { owner, addToPlatform } = gym()
  // One more than the first page of 60, so exactly one exercise stays hidden.
  for (let at = 0; at < 61; at++) addToPlatform(`Press ${at}`)
  // Must not be counted: the text below says 61, not 62.
  addToPlatform('Press gone', { is_archived: true })
  await renderWithServer(owner, <ExerciseLibrary />)

  await screen.findByText(/Showing 60 of 61/)
  expect(cards()).toHaveLength(60)
  await userEvent.click(screen.getByRole('button', { name: 'Load more' }))
  // The limit is now 60 + 120 = 180, which covers all 61, so the counting line goes away as well.
  expect(cards()).toHaveLength(61)
  expect(screen.queryByText(/Showing/)).toBeNull()
  // The letter still matches all 61, so the drop back to 60 can come only from the limit being
  // reset.
  await userEvent.type(search(), 'p')
  await waitFor(() => expect(cards()).toHaveLength(60))
  // Added to the letter already in the field, this makes "press 33".
  await userEvent.type(search(), 'ress 33')
  await expectShown(['Press 33'])
  expect(screen.getByTestId('exercise-result-count').parentElement?.textContent).toBe(
    '1 exercise (including platform exercises)',
  )
})

test('a search puts what was meant first, and the library returns to its own order without one', async () => {
  const { owner, addOwn } = gym()
  await addOwn('Arnold Dumbbell Press')
  await addOwn('Bench Dip')
  await addOwn('Dumbbell Bench Press', { aliases_json: ['DB press'] })
  await renderWithServer(owner, <ExerciseLibrary />)

  await userEvent.type(search(), 'db press')
  // The alias "DB press" puts the exercise that was added last in front. Arnold Dumbbell Press
  // still matches, and Bench Dip drops out.
  await expectShown(['Dumbbell Bench Press', 'Arnold Dumbbell Press'])
  await userEvent.clear(search())
  await expectShown(['Arnold Dumbbell Press', 'Bench Dip', 'Dumbbell Bench Press'])
})

test('a library that could not be loaded says so, and comes on request', async () => {
  const { owner, addOwn } = gym()
  await addOwn('Lunge')
  const repair = network.fail('GET /exercises')
  await renderWithServer(owner, <ExerciseLibrary />)

  const retry = await screen.findByRole('button', { name: 'Try again' })
  // The request fails until this is called, so it has to come before the click that loads the list
  // again.
  repair()
  await userEvent.click(retry)
  await expectShown(['Lunge'])
})

test('coaches customise and reset platform exercises and delete only their own', async () => {
  const { owner, orgId, addOwn, addToPlatform } = gym()
  // The override gives Squat its reset entry; Lunge, without one, offers just Customize.
  await owner.put(`/exercises/${addToPlatform('Squat').id}/override`, { org_id: orgId, instructions: 'Deep' })
  addToPlatform('Lunge')
  const mine = await addOwn('Mine')
  await renderWithServer(owner, <ExerciseLibrary />)

  expect(await actionsOf('Squat')).toEqual(['Customize', 'Reset to Platform'])
  await userEvent.keyboard('{Escape}')
  // The owner is no operator in this test, so there is nothing to tick.
  expect(screen.queryByRole('checkbox')).toBeNull()
  expect(await actionsOf('Lunge')).toEqual(['Customize'])
  await userEvent.keyboard('{Escape}')
  expect(await actionsOf('Mine')).toEqual(['Edit', 'Delete'])
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  const question = await screen.findByRole('alertdialog')
  expect(question.textContent).toContain('Are you sure you want to delete "Mine"?')
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))

  await expectShown(['Lunge', 'Squat'])
  // Deleting archives: the record can still be fetched by its id, while the page filters it out.
  expect((await owner.get(`/exercises/${mine.id}`)).data.is_archived).toBe(true)
})

test('the operator deletes what is ticked, also what a search hides', async () => {
  const { owner, store, addToPlatform } = gym()
  // Turns the owner into an operator before the page is rendered, which brings in the checkboxes
  // and the bulk deletion.
  store.update(users, owner.user!.id, { is_super_admin: true })
  addToPlatform('Squat')
  addToPlatform('Lunge')
  await renderWithServer(owner, <ExerciseLibrary />)

  await userEvent.click(await screen.findByRole('checkbox', { name: 'Select Lunge' }))
  // Takes Lunge off the screen after it was ticked: 1 is selected, 0 of those are shown, and the
  // question has to say so.
  await userEvent.type(search(), 'squat')
  await expectShown(['Squat'])
  await userEvent.click(screen.getByRole('button', { name: /Delete Selected/ }))
  const question = await screen.findByRole('alertdialog', { name: 'Delete 1 Exercise' })
  expect(question.textContent).toContain('the 1 selected exercise, not shown?')
  await userEvent.click(within(question).getByRole('button', { name: 'Delete' }))

  await waitFor(() => expect(screen.queryByText(/Delete Selected/)).toBeNull())
  // Read from the store rather than the screen, which shows that Squat, the visible one, was left
  // alone.
  const archived = store.list(exercises, { org_id: PLATFORM_ORG_ID }).filter((one) => one.is_archived)
  expect(archived).toMatchObject([{ name: 'Lunge' }])
})
