/*
 * Tests the way of a plan template from its stored form to a draft and back, then the name and
 * status it is saved with. Stored rows and drafts are built in memory from the sample plans and
 * the editor's factories. The last two tests cover the written plan's own helpers: which key its
 * text is read from, and which files may be attached.
 */
import { expect, test } from 'vitest'
import { newIngredientLine, newMealBlock, newPlan, newStructuredPlan } from './editorPlan'
import { MAX_ATTACHMENT_BYTES, type PlanAttachment } from './planContent'
import type { NutritionPlan } from './plans'
import { demoMacrosPlan, demoPdfPlan } from './samplePlans'
import { draftOf, draftOfTemplate, statusOfDraft, templateContent, templateName } from './templateDraft'
import { checkAttachments, checkClientAttachments, writtenContentOf } from './writtenPlan'

/**
 * The cast lets a row carry just the three fields that `draftOfTemplate` reads.
 */
const stored = (plan_type: string, content_json: object | null, name = 'Stored') =>
  ({ name, plan_type, content_json }) as NutritionPlan

// Macros appear with and without attachments because `templateContent` writes that key only when
// the list isn't empty; both shapes have to come back unchanged.
test.each([
  ['structured', { days: [{ id: 'a-1', name: 'Day 1', meals: [] }] }],
  ['text', { days: [], notes: '<p>Eat</p>', attachments: [{ id: 'f' }] }],
  ['macros', { days: demoMacrosPlan().days }],
  ['macros', { days: demoMacrosPlan().days, attachments: [{ id: 'f' }] }],
  ['pdf', { pdfSource: demoPdfPlan().pdfSource }],
])('a %s template is stored again as it was loaded', (type, content) => {
  const draft = draftOfTemplate(stored(type, content))
  expect(draft.plan.title).toBe('Stored')
  // The trip through JSON drops keys that are undefined, as storing the content would.
  expect(JSON.parse(JSON.stringify(templateContent(draft)))).toEqual(content)
})

// Null content is read as an empty object, so each type falls back to a new plan under the stored
// name.
test('a template without content keeps its name', () => {
  for (const type of ['structured', 'text', 'macros', 'pdf']) {
    expect(draftOfTemplate(stored(type, null)).plan.title).toBe('Stored')
  }
})

// The name given at saving wins over the title, and both are trimmed. A title of blanks is
// refused, while an empty one gets a default name; a written plan gets its default in either case.
test.each([
  ['STRUCTURED', 'New Structured Plan', '', { refusal: 'Please give the plan a name before saving' }],
  ['STRUCTURED', 'New Structured Plan', ' Cut ', { name: 'Cut' }],
  ['STRUCTURED', '  ', '', { refusal: 'Please enter a plan name' }],
  ['STRUCTURED', '', '', { name: 'Untitled Plan' }],
  ['TEXT', ' ', '', { name: 'Untitled Written Plan' }],
] as const)('a %s plan called "%s" and then "%s" is saved as %o', (type, title, given, expected) => {
  expect(templateName(draftOf({ ...newPlan(type), title }), given)).toEqual(expected)
})

test('a plan is ready once there is something to eat or to read', () => {
  const plan = newStructuredPlan('Cut')
  const meal = newMealBlock('day', 0)
  // An ingredient line exists in both uses; an empty `foodId` means no food has been chosen, so
  // the line doesn't count.
  const withLine = (foodId: string) => {
    const ingredients = [{ ...newIngredientLine('option', 0), foodId }]
    const mealBlocks = [{ ...meal, options: [{ ...meal.options[0]!, ingredients }] }]
    return draftOf({ ...plan, days: [{ ...plan.days[0]!, mealBlocks }] })
  }
  const written = (textContent: string, attachments: PlanAttachment[] = []) =>
    draftOf(newPlan('TEXT'), { textContent, attachments })
  const drafts = [draftOf(plan), withLine(''), written('<p>&nbsp;</p>')]
  // One attachment is enough without any text, and since only the length of the list counts, an
  // empty object will do. The PDF plan is ready by its type.
  const ready = [withLine('rice'), written('<p>Eat</p>'), written('', [{} as PlanAttachment]), draftOf(demoPdfPlan())]
  expect([...drafts, ...ready].map(statusOfDraft)).toEqual([...drafts.map(() => 'draft'), ...ready.map(() => 'ready')])
})

test('a written text is found under either key, its own first', () => {
  const copy = { notes: 'template', textContent: 'client' }
  expect(writtenContentOf(copy, 'template').textContent).toBe('template')
  expect(writtenContentOf(copy, 'client').textContent).toBe('client')
  expect(writtenContentOf({ notes: 'template' }, 'client').textContent).toBe('template')
})

test('files that may not join a plan hold up no others', () => {
  // The checks read just name, type and size, so a plain object can stand for a file of over 10
  // MB.
  const file = (name: string, type: string, size = 1) => ({ name, type, size }) as File
  const [big, odd] = [file('a.pdf', 'application/pdf', MAX_ATTACHMENT_BYTES + 1), file('b.txt', 'text/plain')]
  const pictures = ['c', 'd', 'e'].map((name) => file(name, 'image/png'))
  // Two files are refused, but `checkAttachments` reports the first refusal alone, so b.txt goes
  // unmentioned.
  expect(checkAttachments([big, odd, ...pictures], 0)).toEqual({
    accepted: pictures,
    refusals: ['File too large: a.pdf. Maximum size is 10MB.'],
  })
  // With 9 attached, the first picture makes 10 and the other two are refused.
  expect(checkAttachments(pictures, 9)).toEqual({ accepted: [pictures[0]], refusals: ['Maximum 10 files allowed.'] })
  // Clients' plans take what was chosen together whole, while there is room for one.
  expect(checkClientAttachments([big, odd, ...pictures], 9)).toEqual({
    accepted: pictures,
    refusals: ['Too large: a.pdf', 'Unsupported: b.txt'],
  })
  expect(checkClientAttachments(pictures, 10).accepted).toEqual([])
})
