// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { useDialog } from '@/hooks/useDialog'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { CoachTaskDialog } from './CoachTaskDialog'

function AddTask() {
  const dialog = useDialog()
  return (
    <>
      <button type="button" onClick={() => dialog.show()}>
        New
      </button>
      <CoachTaskDialog open={dialog.props.open} onClose={dialog.close} />
    </>
  )
}

test('keeps what is typed through a failure and a closing, and starts empty after a success', async () => {
  const { owner, orgId } = practice()
  await renderWithServer(owner, <AddTask />)
  const open = () => userEvent.click(screen.getByText('New'))
  const title = () => screen.getByLabelText<HTMLInputElement>('Title')
  await open()
  await userEvent.type(title(), '  {Enter}')
  await screen.findByText('Please enter a task title')

  const repair = network.fail('POST /coach-tasks')
  await userEvent.type(title(), 'Order bands{Enter}')
  await screen.findByText('Failed to create task')
  await userEvent.keyboard('{Escape}')
  expect(screen.queryByRole('dialog')).toBeNull()
  await open()
  expect(title().value.trim()).toBe('Order bands')
  expect(screen.queryByText('Failed to create task')).toBeNull()

  repair()
  await userEvent.type(title(), '{Enter}')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect((await owner.get(`/coach-tasks?org_id=${orgId}`)).data).toMatchObject([{ title: 'Order bands' }])
  await open()
  expect(title().value).toBe('')
})
