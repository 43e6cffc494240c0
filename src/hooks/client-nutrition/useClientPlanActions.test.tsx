// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useClientPlanActions } from './useClientPlanActions'

test("the list of a client's plans comes without the files of PDF plans; a copy has its file", async () => {
  const { owner, anna } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  const pdfSource = { documentUrl: 'data:application/pdf;base64,JVBERi0=', documentName: 'Plan.pdf' }
  await owner.post(path, { name: 'Scan', plan_type: 'pdf', content_json: { pdfSource } })
  const [listed] = (await owner.get(path)).data
  expect(listed.content_json).toEqual({ pdfSource: { ...pdfSource, documentUrl: '' } })

  const { result } = await renderHookWithServer(owner, () => useClientPlanActions(anna.id))
  const copy = await result.current.duplicate(listed)
  expect((await owner.get(`${path}?id=${copy!.id}`)).data).toMatchObject([{ content_json: { pdfSource } }])
})
