// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignProgramsDialog } from './AssignProgramsDialog'

test('of several programs the one that was not given is named, with whoever lacks it', async () => {
  const { owner, anna, orgId } = practice()
  const make = async (name: string) => (await owner.post('/programs', { org_id: orgId, name })).data
  const programs = [await make('Base'), await make('Peak')]
  const onOpenChange = vi.fn()
  await renderWithServer(
    owner,
    <AssignProgramsDialog items={programs} open onOpenChange={onOpenChange} onAssigned={() => {}} />,
  )
  await userEvent.click(await screen.findByRole('checkbox', { name: new RegExp(anna.full_name) }))
  network.fail(`POST /programs/${programs[1].id}/assign`)
  await userEvent.click(screen.getByRole('button', { name: /^Assign \(/ }))
  await screen.findByText('1 of 2 assignments failed')
  await screen.findByText(`Peak: ${anna.full_name}`)
  expect(onOpenChange).toHaveBeenCalledWith(false)
})
