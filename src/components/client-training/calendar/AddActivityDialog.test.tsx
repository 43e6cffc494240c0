// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { losePage } from '@/testing/losePage'
import { ANNAS_TIME_ZONE, practice, renderWithServer } from '@/testing/renderWithServer'
import { AddActivityDialog } from './AddActivityDialog'

// Covers a draft that outlives its page: the first dialog is filled in but not submitted, the page
// is lost, and a second dialog opens with a later today. The text must return, the file must not,
// and the message must go out on the new day.
test('a message planned in the evening comes back the next morning without its file, and can be sent', async () => {
  const { owner, anna, orgId } = practice()
  // Counted from the client's own date, not the machine's, since the two can differ around
  // midnight.
  const tomorrow = shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), 1)
  const open = (today: string) =>
    renderWithServer(
      owner,
      <AddActivityDialog
        open
        onOpenChange={() => {}}
        clientId={anna.id}
        orgId={orgId}
        planId={null}
        programStartDate={null}
        phases={[]}
        weekStartsOn={1}
        today={today}
        initialKind="auto_messages"
      />,
    )
  await open(tomorrow)
  await userEvent.type(await screen.findByLabelText('Message'), 'Drink enough')
  await userEvent.upload(screen.getByLabelText('Attachment'), new File(['%PDF'], 'water.pdf'))
  await screen.findByText('water.pdf')
  // Nothing has been submitted up to here, so the text found afterwards can come only from the
  // kept draft.
  losePage()

  const dayAfter = shiftIsoDate(tomorrow, 1)
  await open(dayAfter)
  await waitFor(() => expect(screen.getByLabelText('Message')).toHaveProperty('value', 'Drink enough'))
  // The attach button in place of the file's name shows that the upload was not brought back.
  await screen.findByRole('button', { name: 'Attach file' })
  const submit = screen.getByRole('button', { name: 'Add to Schedule' })
  // The button stays disabled until the client has loaded, so a click straight after the text
  // returns could do nothing.
  await waitFor(() => expect(submit).toHaveProperty('disabled', false))
  await userEvent.click(submit)
  await screen.findByText('Message scheduled')
  // Read back from the server, as the notice on screen would not show which day or attachment was
  // saved.
  const [planned] = (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  expect(planned).toMatchObject({
    scheduled_date: dayAfter,
    config_json: { body: 'Drink enough', attachment_url: null },
  })
})
