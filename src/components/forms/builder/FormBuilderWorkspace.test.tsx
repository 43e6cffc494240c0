// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useEffect } from 'react'
import { expect, test } from 'vitest'
import { type FormStructureEditor, useFormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { useFormEditor } from '@/hooks/forms/useFormEditor'
import { systemMetricRows } from '@/lib/daily-data/orgMetrics'
import { sketchedForm, sketchOf } from '@/lib/forms/builder/fixtures'
import type { FormField, FormStructure } from '@/lib/forms/structure'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { FormBuilderWorkspace } from './FormBuilderWorkspace'

/**
 * The editor of the latest `Host` render. Tests read it anew after each step, because a value kept
 * from before would show the form as it was then.
 */
let builder: FormStructureEditor

function Host({
  form,
  answered,
  phone,
  orgId,
}: {
  form: FormStructure
  answered: string[]
  phone: boolean
  orgId: string
}) {
  const editor = useFormStructureEditor()
  const { edits } = editor
  builder = editor
  // Runs again when `form` is another object, which would load the form afresh over the edits
  // made. `openBuilder` therefore builds it once and passes that same object.
  useEffect(() => edits.load(form), [edits, form])
  return (
    <FormBuilderWorkspace
      builder={editor}
      formCategory="check_in"
      formName="Weekly"
      orgId={orgId}
      phone={phone}
      answeredFieldIds={new Set(answered)}
    />
  )
}

/**
 * `questions` overrides fields by their id in the sketch. `people` is given when a test has to put
 * something on the server before the builder opens.
 */
interface Setup {
  questions?: Record<string, Partial<FormField>>
  answered?: string[]
  phone?: boolean
  people?: ReturnType<typeof practice>
}

/**
 * In a sketch, letters are question ids and `|` parts the sections, which are titled s1, s2 and so
 * on: "a | b c" has a in s1, b and c in s2. A question without a label of its own is found by its
 * id.
 */
async function openBuilder(
  sketch: string,
  { questions, answered = [], phone = false, people = practice() }: Setup = {},
) {
  const form = sketchedForm(sketch, questions)
  await renderWithServer(people.owner, <Host form={form} answered={answered} phone={phone} orgId={people.orgId} />, {
    phone,
  })
  return people
}

/**
 * The `!` only quiets the type checker. For an id that is gone this gives undefined, which one
 * test below relies on.
 */
const questionOf = (id: string) => builder.fields.find((field) => field.id === id)!
/**
 * Matches a question that is not selected yet; with `pressed: false` an already selected one is
 * not found and the test fails.
 */
const select = (name: string) => userEvent.click(screen.getByRole('button', { name, pressed: false }))
/**
 * Values count from 1, so the first label gets `option-1`, the value that a condition in the next
 * test refers to.
 */
const options = (...labels: string[]) => labels.map((label, at) => ({ label, value: `option-${at + 1}` }))

test('a choice of "Yes", "No" and "Not sure" stays a choice while it is typed, and conditions follow an option', async () => {
  const waits = {
    conditions: { show_if: [{ fieldId: 'a', operator: 'equals' as const, value: 'option-1' }], logic: 'and' as const },
  }
  await openBuilder('a b', { questions: { a: { type: 'radio', options: options('Option 1', 'Option 2') }, b: waits } })
  await select('a')
  // The box is looked up again after clearing, so its accessible name has to stay "Option 1"
  // whatever is typed into it.
  const retype = async (name: string, text: string) => {
    await userEvent.clear(screen.getByRole('textbox', { name }))
    await userEvent.type(screen.getByRole('textbox', { name }), text)
  }
  await retype('Option 1', 'Yes')
  // Enter in the last option adds the third one, which the next line fills.
  await retype('Option 2', 'No{Enter}')
  await retype('Option 3', 'Not sure')
  // Leaving the field ends the typing; the labels and values are checked after that.
  await userEvent.tab()
  expect(questionOf('a').options?.map(({ label }) => label)).toEqual(['Yes', 'No', 'Not sure'])
  expect(questionOf('a').options?.[2]?.value).toBe('not-sure')
  // Compared with whatever value the first option has now rather than with a fixed string: the
  // condition must follow even if rewording "Option 1" to "Yes" changed the value.
  expect(questionOf('b').conditions?.show_if[0]?.value).toBe(questionOf('a').options?.[0]?.value)
})

test('options that were typed come back when the question is a choice again', async () => {
  const typed = ['Sore', 'Fresh', 'Tired'].map((label) => ({ label, value: label.toLowerCase() }))
  await openBuilder('a', { questions: { a: { type: 'radio', options: typed } } })
  await select('a')
  const answerBy = async (name: string) => {
    await userEvent.click(screen.getByRole('combobox', { name: 'Answer' }))
    await userEvent.click(await screen.findByRole('option', { name }))
  }
  // Goes through two kinds that cannot keep the typed options: "Yes / No" puts its own two in
  // their place, and "Number" has none. Coming back must restore the three typed ones with their
  // values, not the last two.
  await answerBy('Yes / No')
  expect(questionOf('a').options?.map(({ label }) => label)).toEqual(['Yes', 'No'])
  await answerBy('Number')
  expect(questionOf('a').options).toBeUndefined()
  await answerBy('Multiple choice')
  expect(questionOf('a').options).toEqual(typed)
})

test('rewording an answered question asks once, and another scale makes it a new question when the field is left', async () => {
  await openBuilder('a b', {
    questions: { a: { type: 'scale', validation: { min: 1, max: 10 } } },
    answered: ['a', 'b'],
  })
  await select('a')
  // One more character changes the wording of an answered question, so the builder asks. Calling
  // it a correction keeps the id, and with it the column.
  await userEvent.type(screen.getByRole('textbox', { name: 'Question text' }), '!')
  await userEvent.click(await screen.findByRole('button', { name: 'Correction · same column' }))
  expect(questionOf('a').label).toBe('a!')

  const top = screen.getByRole('spinbutton', { name: 'To' })
  await userEvent.clear(top)
  await userEvent.type(top, '15')
  // Nothing is applied while typing: after the first key of "15" the box reads 1, which would make
  // a scale from 1 to 1. The range changes once the field is left.
  expect(questionOf('a').validation).toEqual({ min: 1, max: 10 })
  await userEvent.tab()
  await screen.findByText('Now a new question in a new column.')
  // The old id is gone from the form, and the selection has moved to the question that replaced
  // it, which keeps the corrected label.
  expect(questionOf('a')).toBeUndefined()
  expect(builder.selectedField).toMatchObject({ label: 'a!', validation: { min: 1, max: 15 } })
  expect(screen.getByText('New column')).toBeTruthy()
})

test("a question finds its metric in the coach's library and takes over its scale", async () => {
  const people = practice()
  const metric = { org_id: people.orgId, kind: 'metric', name: 'Daily cravings', input_type: 'scale', min: 1, max: 5 }
  await people.owner.post('/coach-library', metric)
  const label = 'How strong were your cravings?'
  await openBuilder('a', { people, questions: { a: { type: 'scale', label, validation: { min: 1, max: 10 } } } })
  await select(label)
  const link = screen.getByRole('switch', { name: 'Show in client progress' })
  // The library may still be loading, and then a metric of its own would be made.
  await expect
    .poll(async () => {
      // Each try starts with the switch off. If the offer does not show, the second click turns it
      // off again, so the next try asks a library that may have loaded by then.
      await userEvent.click(link)
      if (screen.queryByRole('button', { name: 'Use it' })) return true
      await userEvent.click(link)
      return false
    })
    .toBe(true)
  await userEvent.click(screen.getByRole('button', { name: 'Use it' }))
  // The question had 1 to 10 and now has the metric's 1 to 5. It is linked by id, so no metric
  // waits to be made.
  expect(questionOf('a')).toMatchObject({ validation: { min: 1, max: 5 } })
  expect(questionOf('a').metricId).toBeTruthy()
  expect(questionOf('a')).not.toHaveProperty('_newMetric')
})

test('switched off and on again, an answered question feeds its metric as before', async () => {
  const people = practice()
  const made = { key: 'custom-1', name: 'Steps', unit: '', input_type: 'number', category: 'custom' }
  await people.owner.post('/org-metrics', { ...made, org_id: people.orgId })
  const energy = { type: 'scale', label: 'Energy', smartFieldSlug: 'energy', metricId: 'sys-energy' } as const
  const steps = { type: 'number', label: 'Steps', metricId: 'custom-1' } as const
  const questions = { a: { ...energy, validation: { min: 1, max: 10 } }, b: steps }
  await openBuilder('a b', { people, questions, answered: ['a', 'b'] })
  // Covers a built-in metric and one of the practice's own. The constant tuples keep id, question
  // and pattern typed separately.
  for (const [id, question, metric] of [
    ['a', energy, /^Writes to Energy Level/] as const,
    ['b', steps, /^Writes to Steps/] as const,
  ]) {
    await select(question.label)
    await screen.findByText(metric)
    const link = screen.getByRole('switch', { name: 'Show in client progress' })
    await userEvent.click(link)
    // Off removes the link; on must bring back what `question` holds, for the first one its
    // `smartFieldSlug` too, instead of proposing a new metric.
    expect(questionOf(id).metricId).toBeUndefined()
    await userEvent.click(link)
    expect(questionOf(id)).toMatchObject(question)
    expect(questionOf(id)._newMetric).toBeUndefined()
    await screen.findByText(/^Past answers that are numbers/)
  }
})

// Each row gives the metric, the unit stored with the question and the unit the metric is changed
// to before the builder opens.
test.each([
  ['sys-weight', 'kg', 'lb'],
  ['sys-water', 'L', 'ml'],
])('a question for %s in %s says so when its metric is in %s by now', async (metricId, unit, now) => {
  const people = practice()
  await people.owner.post('/org-metrics/seed', { metrics: systemMetricRows(people.orgId) })
  const metrics = (await people.owner.get(`/org-metrics?org_id=${people.orgId}`)).data
  // The question refers to the metric by its key, such as sys-weight, while the server changes a
  // row by its own id, so the row is looked up first.
  const metric = metrics.find(({ key }: { key: string }) => key === metricId)
  const questions = { a: { type: 'number', label: 'Amount', metricId, unit } as const }
  await people.owner.patch(`/org-metrics/${metric.id}`, { unit: now })
  await openBuilder('a', { people, questions })
  await select('Amount')
  await screen.findByText(`Answers are converted to the metric’s unit, ${now}.`)
})

test('a copied question feeds nothing until it is asked to, and then a metric of its own', async () => {
  const energy = { type: 'scale', label: 'Energy', smartFieldSlug: 'energy', metricId: 'sys-energy' } as const
  await openBuilder('a', { questions: { a: energy } })
  await select('Energy')
  await screen.findByText(/^Writes to Energy Level/)
  await userEvent.click(screen.getByRole('button', { name: 'Duplicate question' }))
  expect(builder.selectedField).toMatchObject({ label: 'Energy (Copy)' })
  // The copy must not write to the same metric as its original. Switched on, it proposes one under
  // its own name, and the last line checks that the original kept its link.
  expect(builder.selectedField).not.toHaveProperty('metricId')
  await userEvent.click(screen.getByRole('switch', { name: 'Show in client progress' }))
  expect(builder.selectedField).toMatchObject({ _newMetric: { name: 'Energy (Copy)' } })
  expect(questionOf('a').metricId).toBe('sys-energy')
})

test('a new metric has room for every option that is added before it is made', async () => {
  const options = ['Low', 'High'].map((label) => ({ label, value: label.toLowerCase() }))
  await openBuilder('a', { questions: { a: { type: 'radio', label: 'Mood', options } } })
  await select('Mood')
  await userEvent.click(screen.getByRole('switch', { name: 'Show in client progress' }))
  // Two options score 1 and 2, so the range is 1 to 2. A third option scores 3, and the maximum
  // has to grow with it, or that answer would lie outside the metric.
  expect(questionOf('a')._newMetric).toMatchObject({ name: 'Mood', min_value: 1, max_value: 2 })
  await userEvent.click(screen.getByRole('button', { name: 'Add option' }))
  expect(questionOf('a').options?.at(-1)?.score).toBe(3)
  expect(questionOf('a')._newMetric).toMatchObject({ name: 'Mood', min_value: 1, max_value: 3 })
})

test('a deleted section hands its questions over or takes them along', async () => {
  await openBuilder('a | b c', { answered: ['b'] })
  // A function rather than a stored element, because the sections and their names change between
  // the steps.
  const section = (name: string) => within(screen.getByRole('region', { name }))
  await userEvent.click(section('s2').getByRole('button', { name: 'Delete section' }))
  expect(screen.getByRole('alertdialog').textContent).toContain('This section has 2 questions. Move them to “s1”')
  await userEvent.click(screen.getByRole('button', { name: 'Move to “s1”' }))
  // s2 is gone, and its b and c now follow a in the one section left.
  expect(sketchOf(builder.structure)).toBe('a b c')

  // With a single section there is no receiver, so the dialog offers to keep the questions. The
  // section itself remains with an empty title, which is why the next step finds it under another
  // name.
  await userEvent.click(section('s1').getByRole('button', { name: 'Delete section' }))
  await userEvent.click(screen.getByRole('button', { name: 'Keep questions' }))
  expect(builder.sections).toMatchObject([{ title: '', itemIds: ['a', 'b', 'c'] }])
  await userEvent.click(section('Section without a heading').getByRole('button', { name: 'Delete section' }))
  await userEvent.click(screen.getByRole('button', { name: 'Delete with questions' }))
  // Shows up because b counts as answered, though its question is deleted.
  await screen.findByText('Past answers stay in the history.')
  expect(builder.fields).toEqual([])
})

test('Alt with the arrow keys moves the selected question over the end of its section', async () => {
  await openBuilder('a b | c')
  // The click leaves the focus on the question's button. After the blur the keys go to the body,
  // so the shortcut has to work from the selection alone.
  await select('b')
  ;(document.activeElement as HTMLElement).blur()
  await userEvent.keyboard('{Alt>}{ArrowDown}{/Alt}')
  // b was last in the first section, so one step down makes it the first of the next, ahead of c.
  expect(sketchOf(builder.structure)).toBe('a | b c')
})

test('on a phone a question is added where its sheet says, and edited in a sheet', async () => {
  await openBuilder('a b', { phone: true })
  // The first of these buttons belongs to a, so the sheet has to say that the question goes below
  // it.
  await userEvent.click((await screen.findAllByRole('button', { name: 'Question actions' }))[0]!)
  await userEvent.click(screen.getByRole('button', { name: 'Add a question below' }))
  const palette = within(await screen.findByTestId('mobile-form-palette-sheet'))
  expect(palette.getByText('Goes below “a”')).toBeTruthy()
  await userEvent.type(palette.getByRole('searchbox'), 'Any pain?{Enter}')
  // The new question gets an id the test cannot know beforehand. Being selected after it is added,
  // it can be read from the builder.
  const added = builder.selectedFieldId!
  expect(sketchOf(builder.structure)).toBe(`a ${added} b`)

  await userEvent.click(screen.getByRole('button', { name: /^Any pain/ }))
  const settings = within(await screen.findByTestId('mobile-form-settings-sheet'))
  await userEvent.click(settings.getByRole('switch', { name: 'Required' }))
  await userEvent.click(settings.getByTestId('mobile-form-settings-done'))
  expect(questionOf(added).required).toBe(true)
  // Done closes the sheet by clearing the selection, while the change to Required stays.
  expect(builder.selectedFieldId).toBeNull()
})

/**
 * Unlike `Host`, gets its form and editor from `useFormEditor`, so a saved description reaches the
 * test server. The `builder` here is local and leaves the shared one untouched.
 */
function StoredForm({ id, phone }: { id: string; phone: boolean }) {
  const { form, builder, isReady, updateFormDescription } = useFormEditor(id)
  if (!form || !isReady) return null
  const { name, description, category, org_id } = form
  const shown = { formName: name, formDescription: description, formCategory: category, orgId: org_id }
  return (
    <FormBuilderWorkspace {...shown} phone={phone} builder={builder} onUpdateFormDescription={updateFormDescription} />
  )
}

test.each([
  ['in its place', false],
  ['in the sheet of a phone', true],
])('a description that could not be saved stays %s, and the next try saves it', async (_, phone) => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in' })).data
  await renderWithServer(owner, <StoredForm id={id} phone={phone} />)
  const user = userEvent.setup()
  await user.click(await screen.findByRole('button', { name: /Add a description/ }))
  // Looked up anew on each call, because the box may be another element after a failed save.
  const field = () => screen.findByRole('textbox', { name: /description$/i })
  const save = () =>
    phone ? user.click(screen.getByRole('button', { name: 'Save description' })) : user.keyboard('{Enter}')
  await user.type(await field(), 'On Sunday evening')
  // Makes the next saves fail until the returned function is called, so the same text can be sent
  // once in vain and once with success.
  const repaired = network.fail('PATCH /forms/:id')
  await save()
  await screen.findByText('Failed to update form')
  expect(await field()).toHaveProperty('value', 'On Sunday evening')
  repaired()
  await save()
  await waitFor(() => expect(screen.queryByRole('textbox', { name: /description$/i })).toBeNull())
  // Read from the server, since a closed text box alone would not prove that the description was
  // stored.
  expect((await owner.get(`/forms/${id}`)).data.description).toBe('On Sunday evening')
})
