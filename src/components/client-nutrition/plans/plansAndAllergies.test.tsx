// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import MealPlanTemplates from '@/pages/meals/MealPlanTemplates'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignSupplementTemplateDialog } from '../supplements/AssignSupplementTemplateDialog'
import { AssignNutritionPlanDialog } from './AssignNutritionPlanDialog'
import { ClientSmartBuilder } from './ClientSmartBuilder'

/**
 * Saves a limitation through the API as the coach, so the components under test read it from the
 * server like real data.
 */
const limit = (coach: ReturnType<typeof practice>['owner'], clientId: string, limitation: object) =>
  coach.post(`/clients/${clientId}/limitations`, limitation)

// The three rows share client and limitations and differ in the component and the wording: the two
// assign dialogs begin with "Limitations:", the builder with the client's name.
test.each([
  ['a template', AssignNutritionPlanDialog, 'Limitations: Sprained ankle · Allergy: peanuts'],
  ['supplements', AssignSupplementTemplateDialog, 'Limitations: Sprained ankle · Allergy: peanuts'],
  ['the plan builder', ClientSmartBuilder, 'Anna Berg · Sprained ankle · Allergy: peanuts'],
])('whoever gives a client %s reads what the client must not eat', async (_what, Dialog, expected) => {
  const { owner, orgId, anna } = practice()
  await limit(owner, anna.id, { org_id: orgId, title: 'Allergy: peanuts' })
  // Saved second but expected first in all three texts, which checks that a pinned limitation
  // leads.
  await limit(owner, anna.id, { org_id: orgId, title: 'Sprained ankle', pinned: true })
  const done = () => {}
  // One bundle of props covers all three components, so a single render call serves every row.
  const props = { clientId: anna.id, orgId, open: true, onOpenChange: done, onAssigned: done, onPlanCreated: done }
  const ofSupplements = { onAssign: done, isAssigning: false }
  await renderWithServer(owner, <Dialog {...props} {...ofSupplements} />)
  expect(await screen.findByText(expected)).toBeTruthy()
})

test('whoever gives a plan to several clients reads it of those that are ticked', async () => {
  const { owner, orgId, anna } = practice()
  // The plan has to exist before the page is rendered, since the test then ticks it by name.
  await owner.post('/nutrition-plans', { org_id: orgId, name: 'Satay week', plan_type: 'text', status: 'published' })
  await limit(owner, anna.id, { org_id: orgId, title: 'Allergy: peanuts' })
  await renderWithServer(owner, <MealPlanTemplates />)
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Select Satay week' }))
  await userEvent.click(screen.getByRole('button', { name: 'Assign' }))
  // Matched by pattern, so the checkbox may carry more text than the client's name.
  await userEvent.click(await screen.findByRole('checkbox', { name: /Anna Berg/ }))
  const note = await screen.findByText('Anna Berg: Allergy: peanuts')
  // jsdom does no layout, so the test can't measure what is in view; it checks instead that the
  // note sits inside an element marked data-pinned.
  expect(note.closest('[data-pinned]'), 'in view on a phone, too, below a long list of clients').toBeTruthy()
})
