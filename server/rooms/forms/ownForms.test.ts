/*
 * Checks that a client who is given a check-in gets a copy of the template, and that later changes
 * to the template do not reach that copy. The tests share gym, which sets up one template and
 * returns asked, a view of the client's calendar that goes from each scheduled check-in through
 * its assignment to the questions of its form. Requests go through owner, while the outcome is
 * mostly read straight from store. The last two tests first bring the stored rows into an older
 * state and then run a migration on them.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { giveClientsOwnForms } from '../../migrations/clientForms'
import { settleFormMails } from '../../migrations/formMails'
import { practice } from '../../testing'
import { assigned, program } from '../../testing/programs'
import { scheduledActivities } from '../client-training/records'
import { recordSubmission } from './answerValues'
import { formAssignments, formSubmissions, forms } from './records'

const QUESTIONS = [
  { id: 'energy', type: 'scale', label: 'Energy' },
  { id: 'sleep', type: 'scale', label: 'Sleep' },
]

async function gym() {
  const people = practice()
  const { owner, orgId: org_id, server, store, anna } = people
  // A Monday, the same day as check_in_day below, so the first weekly check-in falls due on
  // 2025-03-03 itself.
  server.now = () => new Date('2025-03-03T09:00:00Z')
  const content = { org_id, name: 'Weekly', category: 'check_in', status: 'active', fields_json: QUESTIONS }
  const template = (await owner.post('/forms', content)).data
  // The program activities in these tests name no form, so this default is what leads them to the
  // template.
  await owner.put('/org-settings', { org_id, settings_json: { defaultCheckInFormId: template.id } })
  // What is passed in more wins over the defaults, which is how a one-off request clears
  // check_in_day with null.
  const ask = (more = {}) =>
    owner.post('/form-assignments', { client_id: anna.id, form_id: template.id, check_in_day: 'Monday', ...more })
  /** On each day that is asked: the questions. */
  const asked = () =>
    store.list(scheduledActivities, { client_id: anna.id, activity_type: 'checkin' }).map((item) => {
      const { form_id } = store.must(formAssignments, item.source_assignment_id!)
      // The form id is stored twice, on the assignment and in the calendar item, so every call of
      // asked also checks that the two agree.
      expect(item.config_json.form_id).toBe(form_id)
      return [item.scheduled_date, store.must(forms, form_id).fields_json]
    })
  return { ...people, template, ask, asked }
}
type Gym = Awaited<ReturnType<typeof gym>>

test.each<[string, (at: Gym) => Promise<unknown>]>([
  ['their setup', ({ ask }) => ask()],
  ['their calendar', ({ ask }) => ask({ one_off: true, due_date: '2025-03-12', check_in_day: null })],
  [
    'a program',
    async ({ owner, anna }) => {
      const base = await program(owner, { Build: [4, 'A'] })
      // Three check-ins in one program, yet the test below expects a single copy of the form.
      for (const week_index of [1, 2, 3]) {
        const checkIn = { activity_type: 'checkin', week_index, day_index: 2, phase_id: base.phases[0]!.id }
        await owner.post(`/programs/${base.id}/activities`, checkIn)
      }
      await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
    },
  ],
])('a check-in that came by %s stays as it is when its template is changed and deleted', async (_, give) => {
  const at = await gym()
  const { owner, template, store, anna, asked } = at
  await give(at)
  const before = asked()
  // Without this, an empty calendar before and after would pass as unchanged.
  expect(before.length).toBeGreaterThan(0)
  // The array must match in length too, so a second copy for the same client would fail here.
  expect(store.list(forms, { client_id: anna.id })).toMatchObject([{ source_form_id: template.id, status: 'active' }])
  expect((await owner.get(`/forms/${template.id}`)).data.started_by_count).toBe(1)
  await owner.patch(`/forms/${template.id}`, { fields_json: [QUESTIONS[0]] })
  await owner.delete(`/forms/${template.id}`)
  expect(asked()).toEqual(before)
})

test('a program asks for the usual check-in while that is paused only whom it has asked before', async () => {
  const { owner, template, anna, boris, asked, store } = await gym()
  const base = await program(owner, { Build: [4, 'A'] })
  const checkIn = { activity_type: 'checkin', week_index: 2, day_index: 2, phase_id: base.phases[0]!.id }
  await owner.post(`/programs/${base.id}/activities`, checkIn)
  const assign = (client: { id: string }, start_date: string) =>
    assigned(owner, base.id, client.id, { start_date, days: [1] })
  await assign(anna, '2025-03-03')
  // From here on the template is paused: anna already has her copy from the first assignment,
  // boris has none.
  await owner.patch(`/forms/${template.id}`, { status: 'paused' })
  await assign(anna, '2025-04-07')
  await assign(boris, '2025-03-03')
  // One check-in from each of her two assignments, the second made during the pause.
  expect(asked()).toHaveLength(2)
  expect(store.list(formAssignments, { client_id: boris.id })).toEqual([])
})

test('a check-in that a program asks once more follows when the client gets another form', async () => {
  const { owner, anna, ask, asked } = await gym()
  await ask()
  const base = await program(owner, { Build: [4, 'A'] })
  const checkIn = { activity_type: 'checkin', week_index: 2, day_index: 2, phase_id: base.phases[0]!.id }
  await owner.post(`/programs/${base.id}/activities`, checkIn)
  await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
  const fields_json = [QUESTIONS[1]]
  await owner.post(`/clients/${anna.id}/forms`, { category: 'check_in', fields_json, replace: true })
  const days = new Map(asked() as [string, unknown][])
  // Week 2 counts from one and day 2 from zero: 2025-03-03 plus 7 plus 2 days is 2025-03-12.
  expect(days.get('2025-03-12')).toEqual(fields_json)
  const { data } = await owner.get(`/form-assignments?client_id=${anna.id}`)
  // Replacing the form keeps both assignments, the weekly one and the program's, and adds no
  // third.
  expect(data.map((one: { due_date: string }) => one.due_date).sort()).toEqual(['2025-03-03', '2025-03-12'])
})

test('whoever held the template itself before the update gets a copy with their days and answers', async () => {
  const { owner, template, ask, asked, store, anna, boris, orgId: org_id } = await gym()
  const sent = { org_id, form_name: 'Weekly', form_category: 'check_in', reviewed_at: null } as const
  const answer = (client_id: string) =>
    recordSubmission(store, {
      ...sent,
      client_id,
      form_id: template.id,
      submitted_at: '2025-03-02T09:00:00.000Z',
      responses_json: { energy: 4 },
    })
  // Both clients have answered the template, but only anna is also assigned it, which decides
  // below whose answer moves.
  const [ofAnna, ofBoris] = [answer(anna.id), answer(boris.id)]
  await ask()
  await ask({ one_off: true, due_date: '2025-03-12', check_in_day: null })
  // As the first version stored them.
  const held = store.list(formAssignments, { client_id: anna.id }).map(({ id, form_id }) => {
    store.remove(forms, form_id)
    return store.update(formAssignments, id, { form_id: template.id })
  })
  // The calendar items must go back to the template as well, or the check inside asked would fail.
  for (const item of store.list(scheduledActivities, { client_id: anna.id })) {
    store.update(scheduledActivities, item.id, { config_json: { ...item.config_json, form_id: template.id } })
  }
  const before = asked()
  // The copy is expected to be active all the same, so the template's status must not carry over.
  await owner.patch(`/forms/${template.id}`, { status: 'archived' })

  giveClientsOwnForms(store)
  expect(asked()).toEqual(before)
  const own = store.list(forms, { client_id: anna.id })
  expect(own).toMatchObject([{ source_form_id: template.id, status: 'active', fields_json: QUESTIONS }])
  const after = store.list(formAssignments, { client_id: anna.id })
  // Only form_id may differ, so ids, days and the rest survive; updated_at is left out of the
  // comparison on both sides.
  expect(after.map(({ updated_at: _, ...one }) => one)).toEqual(
    held.map(({ updated_at: _, ...one }) => ({ ...one, form_id: own[0]!.id })),
  )
  expect(store.must(formSubmissions, ofAnna.id).form_id).toBe(own[0]!.id)
  expect(store.must(formSubmissions, ofBoris.id).form_id, 'who was given no form').toBe(template.id)
  await owner.delete(`/forms/${template.id}`)
  expect(asked()).toEqual(before)
})

test('the update silences copies with their template and frees those that only took its silence along', async () => {
  const { owner, store, template, anna, boris } = await gym()
  const mails = (notifyOnSubmission: boolean) => ({ settings_json: { notifyOnSubmission } })
  // Sets the template's switch, runs the migration and returns the switch of both copies, anna's
  // first. Calls build on each other, as the second starts from what the first left.
  const settled = (ofTemplate: boolean) => {
    store.update(forms, template.id, mails(ofTemplate))
    settleFormMails(store)
    return [anna, boris].map(({ id }) => store.first(forms, { client_id: id })!.settings_json?.notifyOnSubmission)
  }
  // Silenced before the copies are made, so that both take the silence along.
  store.update(forms, template.id, mails(false))
  await owner.post(`/forms/${template.id}/assign`, { client_ids: [anna.id, boris.id] })
  // Puts time between the making of the copies and the edit of boris's, which writes the same
  // false again and so differs by when it was written, not by its value.
  await wait(2)
  store.update(forms, store.first(forms, { client_id: boris.id })!.id, mails(false))
  // With the template's mails on, anna's copy is freed, while the one silenced by its own edit
  // stays silent.
  expect(settled(true)).toEqual([true, false])
  expect(settled(false)).toEqual([false, false])
})
