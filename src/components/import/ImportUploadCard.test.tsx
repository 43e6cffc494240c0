// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { ImportUploadCard } from './ImportUploadCard'

test('what is said about a file is asked about on leaving, but not when the file is sent', async () => {
  // The server reads the file in a worker, which there is none of here, and says so.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { router } = await renderWithServer(practice().owner, <ImportUploadCard />)
  await userEvent.type(await screen.findByLabelText('Anything I should know?'), 'Η δεύτερη σελίδα')
  // Not awaited: the guard holds the navigation back until its question is answered on the next
  // line.
  void router.navigate('/clients')
  await userEvent.click(await screen.findByRole('button', { name: 'Keep editing' }))

  const file = new File(['Date,Weight\n2026-03-02,81.5\n'], 'weights.csv', { type: 'text/csv' })
  await userEvent.upload(screen.getByLabelText('Spreadsheet to import'), file)
  // The path is that of the new import, so the upload has succeeded and led on by itself.
  await waitFor(() => expect(router.state.location.pathname).toMatch(/^\/data-import\/.+/))
  // The note is still in its field when the file is sent, and yet the guard must not ask about it.
  expect(screen.queryByRole('alertdialog')).toBeNull()
})
