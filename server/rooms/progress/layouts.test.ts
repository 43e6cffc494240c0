import { expect, it } from 'vitest'
import { createWidget, DEFAULT_PROGRESS_LAYOUT } from '@/lib/progress/layout'
import { type Person, practice } from '../../testing'

it('keeps a board for each client, which becomes the default of the coach who says so', async () => {
  const { owner, stranger, restricted, anna, boris } = practice()
  const [annas, boriss] = [anna, boris].map(({ id }) => `/clients/${id}/progress-layout`) as [string, string]
  const widgetsOf = async (url: string, person: Person = owner) => (await person.get(url)).data?.widgets
  const chart = createWidget('metric', [])

  expect([await widgetsOf(annas), await widgetsOf('/progress-layout')]).toEqual([null, null])
  expect((await owner.post(`${annas}/promote`)).status).toBe(409)
  await owner.put(annas, { widgets: [] })
  expect(await widgetsOf(annas)).toEqual([])
  await restricted.put(annas, { widgets: [...DEFAULT_PROGRESS_LAYOUT, chart] })
  // All who coach the client see the same board.
  expect((await widgetsOf(annas)).at(-1)).toEqual(chart)

  await owner.post(`${annas}/promote`)
  expect([await widgetsOf(annas), await widgetsOf(boriss)]).toEqual([null, null])
  expect((await widgetsOf('/progress-layout')).at(-1)).toEqual(chart)
  expect(await widgetsOf('/progress-layout', restricted)).toBeNull()

  await owner.put(boriss, { widgets: [chart] })
  for (const person of [stranger, restricted]) {
    const refused = [
      await person.get(boriss),
      await person.put(boriss, { widgets: [] }),
      await person.delete(boriss),
      await person.post(`${boriss}/promote`),
    ]
    expect(refused.map(({ status }) => status)).toEqual([404, 404, 404, 404])
  }
  expect(await widgetsOf(boriss)).toEqual([chart])
  await owner.delete(boriss)
  expect(await widgetsOf(boriss)).toBeNull()
  const wrong = [{ widgets: null }, { widgets: [{ ...chart, id: '' }] }, { widgets: [{ ...chart, settings: 'x' }] }]
  for (const body of wrong) expect((await owner.put(boriss, body)).status).toBe(422)
})
