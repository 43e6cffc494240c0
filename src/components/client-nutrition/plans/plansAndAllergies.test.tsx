// @vitest-environment jsdom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { AssignNutritionPlanDialog } from './AssignNutritionPlanDialog'
import { ClientSmartBuilder } from './ClientSmartBuilder'

test.each([
  ['a template', AssignNutritionPlanDialog, 'Allergy: peanuts'],
  ['the plan builder', ClientSmartBuilder, 'Anna Berg · Allergy: peanuts'],
])('whoever gives a client %s reads what the client must not eat', async (_what, Dialog, expected) => {
  const { owner, orgId, anna } = practice()
  for (const [title, pinned] of [['Allergy: peanuts', true] as const, ['Sprained ankle', false] as const]) {
    await owner.post(`/clients/${anna.id}/limitations`, { org_id: orgId, title, pinned })
  }
  const done = () => {}
  const props = { clientId: anna.id, orgId, open: true, onOpenChange: done, onAssigned: done, onPlanCreated: done }
  await renderWithServer(owner, <Dialog {...props} />)
  expect(await screen.findByText(expected)).toBeTruthy()
})
