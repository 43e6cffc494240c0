// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { MetricEntry } from '@/lib/metrics/entries'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { BodyStatsEntryDialog } from './BodyStatsEntryDialog'

test('a weight that a colleague has corrected meanwhile stays when only the waist is entered, or until a question', async () => {
  const { owner, anna } = practice()
  const date = clientLocalDate(anna.timezone)
  const path = `/clients/${anna.id}/metric-entries`
  // Posts straight to the endpoint instead of through the dialog, which makes it the colleague's
  // save.
  const weigh = (value: number) => {
    const weight = { metric_key: 'sys-weight', value, unit: 'kg', recorded_date: date, source_type: 'manual' }
    return owner.post(`${path}/upsert`, { entries: [{ ...weight, org_id: anna.org_id }] })
  }
  await weigh(82)
  const dialog = { open: true, onOpenChange: vi.fn(), clientId: anna.id, orgId: anna.org_id, date }
  await renderWithServer(owner, <BodyStatsEntryDialog {...dialog} />)
  // The field appears only once the day's entries have loaded, so the dialog has already read 82
  // when 72 is written.
  await userEvent.type(await screen.findByRole('spinbutton', { name: /Waist/ }), '90')
  await weigh(72)
  const save = () => userEvent.click(screen.getByRole('button', { name: 'Save' }))
  await save()
  const stored = async () =>
    Object.fromEntries((await owner.get(path)).data.map((entry: MetricEntry) => [entry.metric_key, entry.value]))
  // The weight was never typed, so saving the waist must not send the old 82 back over 72.
  await waitFor(async () => expect(await stored()).toEqual({ 'sys-weight': 72, 'sys-waist': 90 }))

  const weight = screen.getByRole('spinbutton', { name: /Weight/ })
  // The next part needs the refreshed 72 in the field first: the typed 80 is then based on 72, and
  // the 73 stored afterwards is the conflict.
  await waitFor(() => expect(weight).toHaveProperty('value', '72'))
  await userEvent.clear(weight)
  await userEvent.type(weight, '80')
  await weigh(73)
  await save()
  const replace = await screen.findByRole('button', { name: 'Replace with mine' })
  // Asking writes nothing. The colleague's 73 stays until the button is pressed.
  expect(await stored()).toMatchObject({ 'sys-weight': 73 })
  await userEvent.click(replace)
  await waitFor(async () => expect(await stored()).toMatchObject({ 'sys-weight': 80 }))
})
