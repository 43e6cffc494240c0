// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import type { FormField } from '@/lib/forms/structure'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { formSubmissions } from '../../../../server/rooms/forms/records'
import { WeeklyCheckIns } from './WeeklyCheckIns'

test('a rise is green or red where it is known which way is good, and has no colour elsewhere', async () => {
  const { owner, anna, store, orgId } = practice()
  // Makes a scale question whose id is also its label, so the answers and the dialog can be looked
  // up by the same word.
  const scale = (id: string, more: Partial<FormField> = {}): FormField => ({ id, type: 'scale', label: id, ...more })
  // Energy and Stress are known by their metricId and Cravings by its smartFieldSlug. Own has
  // neither, so no direction is expected for it.
  const fields = [
    scale('Energy', { metricId: 'sys-energy' }),
    scale('Stress', { metricId: 'sys-stress' }),
    scale('Cravings', { smartFieldSlug: 'cravings-level' }),
    scale('Own'),
  ]
  // The index gives the day: 2 is stored for June 1 and 9 for June 2, so each question rises by 7.
  for (const [day, value] of [2, 9].entries()) {
    store.insert(formSubmissions, {
      org_id: orgId,
      client_id: anna.id,
      form_id: 'weekly',
      form_category: 'check_in',
      submitted_at: `2026-06-0${day + 1}T10:00:00.000Z`,
      responses_json: Object.fromEntries(fields.map(({ id }) => [id, value])),
      form_fields_json: fields,
    } as never)
  }
  await renderWithServer(owner, <WeeklyCheckIns clientId={anna.id} />)
  const colours = (marks: Element[]) =>
    marks.map((mark) => /success|destructive/.exec(mark.getAttribute('class')!)?.[0])
  // In the order of the fields: a rise is good for Energy, bad for Stress and Cravings, and
  // without colour for Own.
  const told = ['success', 'destructive', 'destructive', undefined]
  // Both sides are sorted, so the order of the arrows in the table does not matter here.
  await waitFor(() => expect(colours(screen.getAllByRole('img', { name: 'Up' })).sort()).toEqual(told.toSorted()))

  const user = userEvent.setup()
  // Compare stays disabled until two check-ins are selected.
  for (const box of screen.getAllByRole('checkbox')) await user.click(box)
  await user.click(screen.getByRole('button', { name: /^Compare/ }))
  const dialog = within(await screen.findByRole('dialog'))
  const changeOf = (label: string) => within(dialog.getByText(label).closest('li')!).getByText(/^\+/)
  // Unsorted this time: each change is found by its label, which ties the colour to its question.
  expect(colours(fields.map(({ label }) => changeOf(label)))).toEqual(told)
})
