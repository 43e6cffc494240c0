/*
 * Exercises plan templates, the plans of clients with their snapshots, and the allergens and files
 * that depend on a plan's content. Most tests write as the owner and then repeat a request as
 * somebody with fewer rights: 404 answers those who may not know of a record, 403 those who may
 * see it but not change it. What a write stored is read from its reply or from a later request.
 */
import { expect, test } from 'vitest'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'

const plan = { name: 'Cut', plan_type: 'structured', content_json: { days: [] }, calories: 2000 }
const names = (reply: { data: { name: string }[] }) => reply.data.map((one) => one.name)

test('plan templates belong to their organisation; those of the platform are there for everybody to read', async () => {
  const { server, owner, assistant, stranger, orgId } = practice()
  const mine = (await owner.post('/nutrition-plans', { ...plan, org_id: orgId })).data
  expect(mine).toMatchObject({ org_id: orgId, status: 'draft', calories: 2000 })
  // Only the operator writes for the platform in these tests; the owner reads the result below but
  // may not delete it.
  const shared = (
    await server.operator().post('/nutrition-plans', { ...plan, name: 'Shared', org_id: PLATFORM_ORG_ID })
  ).data

  // The organisation is the same in each request, and the platform's plans come along unless the
  // scope shuts them out.
  const list = (scope: string) => owner.get(`/nutrition-plans?org_id=${orgId}&scope=${scope}`)
  expect(names(await list('org'))).toEqual(['Cut'])
  expect(names(await list('system'))).toEqual(['Shared'])
  expect(names(await list('all')).sort()).toEqual(['Cut', 'Shared'])
  expect((await owner.get(`/nutrition-plans/${shared.id}`)).status).toBe(200)
  expect((await owner.delete(`/nutrition-plans/${shared.id}`)).status).toBe(403)

  // Fields that are not sent keep their values.
  expect((await owner.patch(`/nutrition-plans/${mine.id}`, { name: 'Bulk' })).data).toMatchObject({
    name: 'Bulk',
    calories: 2000,
  })
  // The content is free in form, but `days` has to be a list.
  expect((await owner.patch(`/nutrition-plans/${mine.id}`, { content_json: { days: 'all' } })).status).toBe(422)
  expect((await assistant.patch(`/nutrition-plans/${mine.id}`, { name: 'x' })).status).toBe(403)
  expect((await stranger.get(`/nutrition-plans/${mine.id}`)).status).toBe(404)
  await owner.delete(`/nutrition-plans/${mine.id}`)
  expect(names(await list('org'))).toEqual([])
})

test('four weeks with three options for each meal and swaps for each food are saved', async () => {
  const { owner, orgId, anna } = practice()
  const food = { foodId: 'oats', quantity: 60, unitId: 'g', calories: 227, protein: 8, carbs: 35, fats: 6 }
  const option = { ingredients: Array(6).fill({ ...food, alternatives: [food, food] }) }
  // 28 days × 6 meals × 3 options × 6 foods, each with two swaps, make 9072 foods of seven fields,
  // about 63,500 values. The repeated objects are shared in memory but written out in full when
  // sent.
  const content_json = { days: Array(28).fill({ meals: Array(6).fill({ options: Array(3).fill(option) }) }) }
  const { data } = await owner.post('/nutrition-plans', { ...plan, org_id: orgId, content_json })
  // `was` carries the whole plan a second time, so the body has some 127,000 values and must still
  // fit under the limit of 200,000.
  expect((await owner.patch(`/nutrition-plans/${data.id}`, { content_json, was: data })).status).toBe(200)
  expect((await owner.post(`/clients/${anna.id}/nutrition-plans`, { ...plan, content_json })).status).toBe(200)
})

test('the list of templates comes without the files of PDF plans', async () => {
  const { owner, orgId } = practice()
  const pdfSource = { documentUrl: 'data:application/pdf;base64,JVBERi0=', documentName: 'Plan.pdf' }
  const sent = { name: 'Scan', plan_type: 'pdf', org_id: orgId, content_json: { pdfSource } }
  const made = (await owner.post('/nutrition-plans', sent)).data
  expect(made.content_json).toEqual({ pdfSource })
  const [listed] = (await owner.get(`/nutrition-plans?org_id=${orgId}&scope=org`)).data
  // The list empties the file's text but keeps its name, so a PDF plan can still be recognised
  // there. Reading the single plan brings the file back.
  expect(listed.content_json).toEqual({ pdfSource: { ...pdfSource, documentUrl: '' } })
  expect((await owner.get(`/nutrition-plans/${made.id}`)).data.content_json).toEqual({ pdfSource })
})

test('a client follows one main plan, and its versions go with it', async () => {
  const { owner, assistant, restricted, stranger, anna, boris } = practice()
  const plans = `/clients/${anna.id}/nutrition-plans`
  // The plan asks to be the main one and is not: creating it leaves that to set-main.
  const first = (await owner.post(plans, { ...plan, is_main: true })).data
  const second = (await restricted.post(plans, { ...plan, name: 'Refeed' })).data
  expect(first).toMatchObject({ client_id: anna.id, is_main: false, status: 'active', mode: 'copy' })

  await owner.post(`/client-nutrition-plans/${first.id}/set-main`)
  // Making the second plan the main one takes the mark from the first.
  await owner.post(`/client-nutrition-plans/${second.id}/set-main`)
  // The status is taken over while `is_main` is ignored; otherwise Anna would have two main plans.
  await owner.patch(`/client-nutrition-plans/${first.id}`, { is_main: true, status: 'archived' })
  const found = (await owner.get(plans)).data.map((one: any) => [one.name, one.is_main, one.status])
  expect(found.sort()).toEqual([
    ['Cut', false, 'archived'],
    ['Refeed', true, 'active'],
  ])

  // Boris is named on purpose. The snapshot has to take its client from the plan it belongs to,
  // which is Anna's.
  const version = { plan_id: first.id, content_json: { days: [{ name: 'Day 1' }] }, client_id: boris.id }
  const snapshot = (await owner.post('/nutrition-plan-snapshots', version)).data
  expect(snapshot).toMatchObject({ client_id: anna.id, snapshot_type: 'auto' })
  expect((await owner.get(`/client-nutrition-plans/${first.id}/snapshots`)).data).toHaveLength(1)

  // The same three writes for both people. None may succeed, as the plan and the snapshot are
  // needed again below.
  for (const [person, status] of [
    [stranger, 404],
    [assistant, 403],
  ] as const) {
    expect((await person.post(`/client-nutrition-plans/${first.id}/set-main`)).status).toBe(status)
    expect((await person.delete(`/nutrition-plan-snapshots/${snapshot.id}`)).status).toBe(status)
    expect((await person.delete(`/client-nutrition-plans/${first.id}`)).status).toBe(status)
  }
  expect((await restricted.get(`/clients/${boris.id}/nutrition-plans`)).status).toBe(404)
  expect((await stranger.post('/nutrition-plan-snapshots', version)).status).toBe(404)
  expect((await owner.post(plans, { name: '', plan_type: 'text' })).status).toBe(422)

  // The snapshot is not deleted by itself, so the 404 after this shows that it went with its plan.
  await owner.delete(`/client-nutrition-plans/${first.id}`)
  expect((await owner.delete(`/nutrition-plan-snapshots/${snapshot.id}`)).status).toBe(404)
})

test('allergens that only the food library knows are found in templates and recipes, swaps included', async () => {
  const { owner, stranger, orgId } = practice()
  const food = async ({ post, orgId: org_id }: typeof owner, name: string, allergens_json: string[]) =>
    (await post('/food-library', { org_id, name, nutrients_per_gram_json: {}, allergens_json })).data.id
  const pesto = await food(owner, 'Pesto', ['tree_nuts'])
  const dip = await food(owner, 'Dip', ['sesame'])
  // A food of another organisation. Its fish must not turn up, since only the own library and the
  // platform's are searched.
  const foreign = await food(stranger, 'Sauce', ['fish'])
  const line = { id: '1', foodId: pesto, alternatives: [{ foodId: dip }, { foodId: foreign }] }
  const content_json = { days: [{ meals: [{ options: [{ label: 'B', ingredients: [line] }] }] }] }
  const detected_allergens_json = ['gluten']
  // The lines have no names, so nothing is guessed and the gluten that was sent counts as given by
  // hand. Pesto adds tree nuts, and its swap adds sesame.
  const found = ['gluten', 'tree_nuts', 'sesame']
  expect(
    (await owner.post('/nutrition-plans', { ...plan, org_id: orgId, content_json, detected_allergens_json })).data,
  ).toMatchObject({ detected_allergens_json: found })
  const recipe = { org_id: orgId, name: 'Pasta', ingredients_json: [line], detected_allergens_json }
  const made = (await owner.post('/recipes', recipe)).data
  expect(made).toMatchObject({ detected_allergens_json: found })
  // A new name alone must not lose the allergens that were found.
  expect((await owner.patch(`/recipes/${made.id}`, { name: 'Dish' })).data.detected_allergens_json).toEqual(found)

  // Its name says "butter", the library says what is in it. Of the other line nobody knows more than the name.
  const biscuits = await food(owner, 'Butter biscuits', ['gluten'])
  const guessed = { ...recipe, detected_allergens_json: ['gluten', 'dairy', 'eggs'] }
  const lines = [
    { id: '1', foodId: biscuits, foodName: 'Butter biscuits' },
    { id: '2', foodId: '', foodName: 'Omelette' },
  ]
  const { data: toast } = await owner.post('/recipes', { ...guessed, ingredients_json: lines })
  // Dairy was only guessed from the word butter, so the library's gluten replaces it. Eggs stay
  // because the omelette is in no library and its name is all there is.
  expect(toast.detected_allergens_json).toEqual(['gluten', 'eggs'])

  // Who sends no list, such as an import, gets what the names tell.
  const pasta = {
    ...recipe,
    detected_allergens_json: [],
    ingredients_json: [{ id: '1', foodName: 'Spaghetti', foodId: '' }],
  }
  expect((await owner.post('/recipes', pasta)).data.detected_allergens_json).toEqual(['gluten'])
})

test("a template's file goes with the last record that names it", async () => {
  const { owner, orgId, anna } = practice()
  const upload = async (name: string) => {
    const form = new FormData()
    form.append('file', new File(['%PDF-1.4'], name, { type: 'application/pdf' }))
    form.append('type', 'nutrition')
    const { url, path } = (await owner.post('/media/upload', form)).data
    return { id: name, name, type: 'pdf', url, path }
  }
  // A file counts as there as long as its address can still be asked for.
  const isThere = async ({ path }: { path: string }) => (await owner.get(`/media/url/${path}`)).status === 200
  const [shared, own, kept] = [await upload('shared.pdf'), await upload('own.pdf'), await upload('kept.pdf')]
  const written = (...attachments: object[]) => ({ content_json: { days: [], notes: 'Eat', attachments } })
  const template = (await owner.post('/nutrition-plans', { ...plan, org_id: orgId, ...written(shared, own, kept) }))
    .data
  // A second record now names the shared file, and this is what keeps it through both steps below.
  await owner.post(`/clients/${anna.id}/nutrition-plans`, { ...plan, ...written(shared) })

  // The template drops two files. Nobody else names the own file, so it goes; the shared one is
  // still in Anna's plan.
  await owner.patch(`/nutrition-plans/${template.id}`, written(kept))
  expect([await isThere(shared), await isThere(own), await isThere(kept)]).toEqual([true, false, true])
  await owner.delete(`/nutrition-plans/${template.id}`)
  // With the template gone, no record names the kept file any more.
  expect([await isThere(shared), await isThere(kept)]).toEqual([true, false])
})

test('a template that changed elsewhere is not written over, and one of the platform can only be copied', async () => {
  const { server, owner, orgId } = practice()
  const made = (await owner.post('/nutrition-plans', { ...plan, org_id: orgId })).data
  // `revision` names the state that is being written, `follows` the states it builds on.
  const save = (name: string, follows: unknown[]) =>
    owner.patch(`/nutrition-plans/${made.id}`, { content_json: { days: [{ name }] }, revision: name, follows })
  expect((await save('mine', [made.revision])).status).toBe(200)
  // The first save moved the plan on to the revision `mine`, so a change that follows the original
  // one comes too late. It passes once it says that it follows `mine`.
  expect((await save('theirs', [made.revision])).body.code).toBe('changed_elsewhere')
  expect((await save('theirs', ['mine'])).status).toBe(200)

  const platform = { ...plan, org_id: PLATFORM_ORG_ID }
  const shared = (await server.operator().post('/nutrition-plans', platform)).data
  const refused = await owner.patch(`/nutrition-plans/${shared.id}`, { name: 'Mine' })
  // The message tells the coach what to do instead, so its wording is checked along with the
  // status.
  expect([refused.status, refused.body.message]).toEqual([403, expect.stringContaining('Duplicate it')])
})
