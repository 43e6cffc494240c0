// @vitest-environment jsdom
import { fireEvent, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { newId } from '@/lib/base/ids'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignProgramsDialog } from './AssignProgramsDialog'

// Two programs for one client make two assignments, of which one is made to fail. That is the
// partial case: it ends in a warning with names and still closes the dialog, whereas a total
// failure would throw.
test('of several programs the one that was not given is named, with whoever lacks it', async () => {
  const { owner, anna, orgId } = practice()
  // The calls are awaited one after the other, so programs[1] is surely 'Peak', the one whose
  // route fails below.
  const make = async (name: string) => (await owner.post('/programs', { org_id: orgId, name })).data
  const programs = [await make('Base'), await make('Peak')]
  const onOpenChange = vi.fn()
  await renderWithServer(
    owner,
    <AssignProgramsDialog items={programs} open onOpenChange={onOpenChange} onAssigned={() => {}} />,
  )
  await userEvent.click(await screen.findByRole('checkbox', { name: new RegExp(anna.full_name) }))
  // Has to be set before the click, and names one program's route only, so that 'Base' still goes
  // through.
  network.fail(`POST /programs/${programs[1].id}/assign`)
  await userEvent.click(screen.getByRole('button', { name: /^Assign \(/ }))
  await screen.findByText('1 of 2 assignments failed')
  await screen.findByText(`Peak: ${anna.full_name}`)
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

// The limitation is stored before the dialog renders, so it is there when the dialog asks for it.
// The expected line starts with the client's name, as several ticked clients may each have their
// own.
test('whoever gives a program to several clients reads the injuries of those that are ticked', async () => {
  const { owner, anna, orgId } = practice()
  await owner.post(`/clients/${anna.id}/limitations`, { org_id: orgId, title: 'Right shoulder' })
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Base' })).data
  const dialog = { open: true, onOpenChange: () => {}, onAssigned: () => {} }
  await renderWithServer(owner, <AssignProgramsDialog items={[program]} {...dialog} />)
  await userEvent.click(await screen.findByRole('checkbox', { name: new RegExp(anna.full_name) }))
  await screen.findByText(`${anna.full_name}: Right shoulder`)
})

test('below the date stands what becomes of the first week', async () => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/programs', { org_id: orgId, name: 'Base' })).data
  // One workout on the first day of week 1. The chosen dates are a Sunday and the Monday after it:
  // the first leaves that day behind in its calendar week, the second leaves nothing behind.
  const entry = { id: newId(), workout_id: newId(), workout_name: 'A', phase_id: newId(), week_index: 1, day_index: 0 }
  // The answer to the patch is what the dialog gets, as the program returned on creation does not
  // yet have this entry.
  const program = (await owner.patch(`/programs/${id}`, { schedule_json: [entry] })).data
  const dialog = { open: true, onOpenChange: () => {}, onAssigned: () => {} }
  await renderWithServer(owner, <AssignProgramsDialog items={[program]} {...dialog} />)
  const date = await screen.findByLabelText('Date')
  // A function, so each expectation searches the current page anew. queryByText returns null where
  // getByText would throw, which the last expectation relies on.
  const note = () => screen.queryByText(/^Week 1 is the calendar week .* Its 1 workout before Sun 3 Jan moves forward/)
  fireEvent.change(date, { target: { value: '2027-01-03' } })
  expect(note()).toBeTruthy()
  fireEvent.change(date, { target: { value: '2027-01-04' } })
  expect(note()).toBeNull()
})
