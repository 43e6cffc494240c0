/*
 * Plays coaches with different reach against the board routes and checks which board each client
 * ends up with. A client's own board, the coach's default and no board at all are told apart by
 * what GET returns: widgets, or null. Steps within a test build on each other, since promoting,
 * saving and deleting rewrite the rows that the next request reads. The last test bypasses the
 * routes, puts rows straight into the store and runs the migration on them.
 */
import { expect, test } from 'vitest'
import { DEFAULT_GLANCE_SETTINGS } from '@/lib/progress/glance/settings'
import {
  chosenQuestions,
  createWidget,
  DEFAULT_PROGRESS_LAYOUT,
  hiddenParts,
  type ProgressLayout,
} from '@/lib/progress/layout'
import { keepPartsHidden } from '../../migrations/hiddenParts'
import { type Person, practice } from '../../testing'
import { defaultLayouts, progressLayouts } from './layouts'

test('keeps a board for each client, which becomes the default of the coach who says so', async () => {
  const { owner, stranger, restricted, anna, boris } = practice()
  const [annas, boriss] = [anna, boris].map(({ id }) => `/clients/${id}/progress-layout`) as [string, string]
  const widgetsOf = async (url: string, person: Person = owner) => (await person.get(url)).data?.widgets
  const chart = createWidget('metric', [])

  expect([await widgetsOf(annas), await widgetsOf('/progress-layout')]).toEqual([null, null])
  // Promoting needs a stored board, so this is a conflict while Anna has none.
  expect((await owner.post(`${annas}/promote`)).status).toBe(409)
  await owner.put(annas, { widgets: [] })
  // An emptied board is still a board: the answer is [] and not null, which would mean that none
  // is stored.
  expect(await widgetsOf(annas)).toEqual([])
  await restricted.put(annas, { widgets: [...DEFAULT_PROGRESS_LAYOUT, chart] })
  // All who coach the client see the same board.
  expect((await widgetsOf(annas)).at(-1)).toEqual(chart)

  // Nothing is hidden from Anna and no questions are chosen, so promoting moves her board: her own
  // row goes, and the owner's default takes the widgets.
  await owner.post(`${annas}/promote`)
  expect([await widgetsOf(annas), await widgetsOf(boriss)]).toEqual([null, null])
  expect((await widgetsOf('/progress-layout')).at(-1)).toEqual(chart)
  // Defaults are stored under the id of the signed-in coach, so the owner's doesn't show for a
  // colleague.
  expect(await widgetsOf('/progress-layout', restricted)).toBeNull()

  await owner.put(boriss, { widgets: [chart] })
  // The restricted coach reaches Anna but not Boris, and is answered just like someone from
  // outside the practice.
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
  // One body for each rule: widgets must be a list, an id has at least one character, and settings
  // are an object.
  const wrong = [{ widgets: null }, { widgets: [{ ...chart, id: '' }] }, { widgets: [{ ...chart, settings: 'x' }] }]
  for (const body of wrong) expect((await owner.put(boriss, body)).status).toBe(422)
})

/**
 * The merge is shallow: a `show` given here replaces the card's whole `show`, which is why
 * WITHOUT_FOOD spreads the default one first.
 */
const showing = (parts: object) =>
  DEFAULT_PROGRESS_LAYOUT.map((one) =>
    one.type === 'glance' ? { ...one, settings: { ...one.settings, ...parts } } : one,
  )
const WITHOUT_FOOD = { show: { ...DEFAULT_GLANCE_SETTINGS.show, nutrition: false } }

test('what one client isn’t shown of their week stays theirs, whatever happens to boards and defaults', async () => {
  const { owner, anna, boris } = practice()
  const url = ({ id }: { id: string }) => `/clients/${id}/progress-layout`
  const hiddenFrom = async (of: string) => {
    const widgets: ProgressLayout | null = (await owner.get(of)).data.widgets
    return widgets && { cards: widgets.length, hidden: hiddenParts(widgets) }
  }
  const cards = DEFAULT_PROGRESS_LAYOUT.length
  // Three cards instead of all make it visible by count which board was copied where.
  await owner.put(url(anna), { widgets: showing(WITHOUT_FOOD).slice(0, 3) })
  await owner.post(`${url(anna)}/promote`)
  expect(await hiddenFrom('/progress-layout')).toEqual({ cards: 3, hidden: [] })
  // Promoting clears the hidden part from the default only; Anna keeps her row because removing it
  // would show her nutrition again.
  expect(await hiddenFrom(url(anna))).toEqual({ cards: 3, hidden: ['nutrition'] })
  expect(await hiddenFrom(url(boris))).toBeNull()

  await owner.put(url(boris), { widgets: DEFAULT_PROGRESS_LAYOUT })
  await owner.post(`${url(boris)}/promote`)
  await owner.delete(url(anna))
  // Deleting can't drop the row while something is hidden. It is rewritten from the coach's
  // default, which Boris's board has just made full length, so the count rises from 3 to all
  // cards.
  expect(await hiddenFrom(url(anna))).toEqual({ cards, hidden: ['nutrition'] })

  // The card is taken off, and added later.
  await owner.put(url(anna), { widgets: DEFAULT_PROGRESS_LAYOUT.slice(1) })
  // The stored board has no glance card now, so the one sent counts as new and gets the remembered
  // parts hidden again, though it asks to show them.
  const { data } = await owner.put(url(anna), { widgets: DEFAULT_PROGRESS_LAYOUT })
  expect(hiddenParts(data.widgets)).toEqual(['nutrition'])
  // This time the stored board does have the card, so what is sent is taken at its word and
  // nothing stays hidden. Only then does deleting remove the row.
  await owner.put(url(anna), { widgets: DEFAULT_PROGRESS_LAYOUT })
  await owner.delete(url(anna))
  expect(await hiddenFrom(url(anna))).toBeNull()
})

test('the questions that tell how one client feels don’t become those of all clients', async () => {
  const { owner, anna } = practice()
  const url = `/clients/${anna.id}/progress-layout`
  const questions = [{ key: 'her-own-question', higher_is_worse: true }]
  await owner.put(url, { widgets: showing({ questions, chart_metric: 'sys-steps' }) })
  await owner.post(`${url}/promote`)
  const glanceOf = async (of: string) =>
    (await owner.get(of)).data.widgets.find((one: { type: string }) => one.type === 'glance').settings
  expect(await glanceOf('/progress-layout')).toMatchObject({ questions: null, chart_metric: 'sys-steps' })
  // Chosen questions alone are enough for Anna to keep a board of her own after promoting.
  expect(await glanceOf(url)).toMatchObject({ questions })
})

test('whoever followed a default that hid something is shown no more after the update', async () => {
  const { server, owner, restricted, store, orgId, anna, boris } = practice()
  const dora = (await owner.post('/clients', { org_id: orgId, full_name: 'Dora Beck' })).data
  // Dora has a board already, so the defaults of her coaches must not change what she is shown.
  store.put(progressLayouts, { id: dora.id, client_id: dora.id, org_id: orgId, widgets: DEFAULT_PROGRESS_LAYOUT })
  const colleague = server.member('Tom', orgId, 'coach')
  const questions = [{ key: 'one-client’s-own', higher_is_worse: false }]
  const hiding = (part: string) => showing({ show: { [part]: false }, questions }).slice(0, 2)
  store.put(defaultLayouts, { id: restricted.user!.id, widgets: hiding('chart') })
  store.put(defaultLayouts, { id: colleague.user!.id, widgets: hiding('nutrition') })

  keepPartsHidden(store)
  const hidden = ({ id }: { id: string }) => hiddenParts(store.must(progressLayouts, id).widgets)
  // Anna is reached by both coaches and collects the hidden part of each; Boris is reached only by
  // the colleague. Their new rows carry what the defaults used to hide.
  expect([hidden(anna), hidden(boris), hidden(dora)]).toEqual([['nutrition', 'chart'], ['nutrition'], []])
  // The defaults themselves keep their two cards but lose the hidden parts and the questions.
  for (const { widgets } of store.list(defaultLayouts)) {
    expect([widgets.length, hiddenParts(widgets), chosenQuestions(widgets)]).toEqual([2, [], null])
  }
})
