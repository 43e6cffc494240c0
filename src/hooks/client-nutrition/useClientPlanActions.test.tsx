// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useClientPlanActions } from './useClientPlanActions'

test('a copy has all that the stored plan has, and the file that lists of plans leave out', async () => {
  const { owner, anna } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  const pdfSource = { documentUrl: 'data:application/pdf;base64,JVBERi0=', documentName: 'Plan.pdf' }
  const macros = { calories: 1800, protein: 140, carbs: 180, fats: 60, fiber: 30 }
  const about = { name: 'Scan', plan_type: 'pdf', description: 'Print it', source_nutrition_plan_id: 'template' }
  const plan = (await owner.post(path, { ...about, ...macros, content_json: { pdfSource } })).data
  const [listed] = (await owner.get(path)).data
  // This proves that the plan handed to `duplicate` below lacks its file. A copy made straight
  // from it would fail the last expectation.
  expect(listed.content_json).toEqual({ pdfSource: { ...pdfSource, documentUrl: '' } })

  const { result } = await renderHookWithServer(owner, () => useClientPlanActions(anna.id))
  const { id } = (await result.current.duplicate(listed))!
  const [copy] = (await owner.get(`${path}?id=${id}`)).data
  const { created_at, updated_at, revision, start_date } = copy
  // The fields taken from `copy` itself are the ones that may differ, so they aren't really
  // compared. Everything else, such as the macros, the source template and the whole file, must
  // equal the plan as it was first posted.
  expect(copy).toEqual({ ...plan, id, name: 'Scan (Copy)', created_at, updated_at, revision, start_date })
})
