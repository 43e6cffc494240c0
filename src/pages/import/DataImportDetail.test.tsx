// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { imports } from '../../../server/rooms/import/records'
import { importer } from '../../../server/testing/imports'

test('what a coach has chosen for a file stays when an update of the server has it read anew', async () => {
  const here = practice()
  // Lea and Nora are two clients of one file, so one can be changed by hand while the other shows
  // what happens to an untouched row.
  const { id, mapping, preview } = await importer(here).review(
    'weights.csv',
    'Name,Date,Weight (kg)\nLea Moreau,2026-03-02,81.5\nNora Whelan,2026-03-02,61.5\n',
  )
  await renderWithServer(here.owner, `/data-import/${id}`)
  const choice = (name: string) => screen.findByLabelText<HTMLSelectElement>(`What happens to ${name}`)
  const proposed = (await choice('Nora Whelan')).value
  // A change in the store does not reach the page by itself; invalidating the queries makes the
  // mounted ones fetch again.
  const showAs = async (changes: object) => {
    here.store.update(imports, id, changes)
    await queryClient.invalidateQueries()
  }
  // Nothing is invalidated here, so the page still offers the review while the server already
  // holds the job as pending.
  here.store.update(imports, id, { status: 'pending', mapping: null, preview: null })
  await userEvent.selectOptions(await choice('Lea Moreau'), "Skip this client's data")
  const chosen = (await choice('Lea Moreau')).value
  // The preview of this choice is refused.
  await screen.findByText('The AI is reading your spreadsheet...', {}, { timeout: 5000 })
  await showAs({ status: 'ready_for_review', mapping, preview })
  expect((await choice('Lea Moreau')).value).toBe(chosen)
  expect((await choice('Nora Whelan')).value).toBe(proposed)
  // Keeps the test honest: if the choice equalled the proposal, the checks above would pass even
  // with the choice lost.
  expect(chosen).not.toBe(proposed)

  // The server reads the file in a worker, which there is none of here, and says so.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await userEvent.click(screen.getByRole('button', { name: 'Re-run the AI analysis' }))
  await screen.findByText('The AI is reading your spreadsheet...')
  // The very same mapping and preview come back, so a different value for Lea can only mean that
  // her choice was dropped.
  await showAs({ status: 'ready_for_review', mapping, preview })
  expect((await choice('Lea Moreau')).value, 'another proposal was asked for').toBe(proposed)
})
