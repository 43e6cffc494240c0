import { afterEach, expect, test, vi } from 'vitest'
import { monthCost } from '../../../ai/log'
import { aiModels, type ModelRow } from '../../../ai/models'
import { practice } from '../../../testing'
import { withAi } from '../../../testing/ai'
import { workOffPhotoRuns } from './photos'
import { recipes } from './records'

// Restores the clock even when the test that fakes it fails halfway, so later tests don't run on a
// frozen date.
afterEach(() => void vi.useRealTimers())

/**
 * Has to be latin1: UTF-8 would write \x89 as two bytes, and the PNG signature would no longer
 * match.
 */
const PNG = Buffer.from('\x89PNG\r\n\x1a\n a picture', 'latin1')

async function withRecipes(...names: string[]) {
  const people = practice()
  const { owner, orgId } = people
  const made = []
  // Made one after another, so that made[0] belongs to the first name.
  for (const name of names) made.push((await owner.post('/recipes', { org_id: orgId, name })).data)
  // Maps each recipe's name to whether it has a picture, as the list route reports it.
  const photos = async () =>
    Object.fromEntries(
      (await owner.get(`/recipes?org_id=${orgId}`)).data.map((one: any) => [one.name, Boolean(one.image_url)]),
    )
  return { ...people, made, photos }
}

test('a recipe gets a picture of the coach’s own, and nothing that is no picture', async () => {
  const { owner, assistant, stranger, made, photos } = await withRecipes('Salad')
  const upload = (bytes: Buffer) => {
    const form = new FormData()
    form.append('image', new File([new Uint8Array(bytes)], 'salad.png', { type: 'image/png' }))
    return form
  }
  const path = `/recipes/${made[0].id}/image`
  // Name and type claim a PNG, but the content decides, hence the 422.
  expect((await owner.post(path, upload(Buffer.from('<html>')))).status).toBe(422)
  // A colleague without the right to edit gets 403, while somebody from outside gets 404, which
  // doesn't reveal that the recipe exists.
  expect((await assistant.post(path, upload(PNG))).status).toBe(403)
  expect((await stranger.post(path, upload(PNG))).status).toBe(404)
  expect((await owner.post(path, upload(PNG))).data.image_url).toMatch(/^\/api\/files\/.*salad\.png$/)
  expect(await photos()).toEqual({ Salad: true })
})

test('a run photographs what has no picture yet, counts what failed, and stops when told to', async () => {
  const { server, owner, stranger, orgId, made, photos } = await withRecipes('Curry', 'Salad', 'Soup', 'Toast')
  const run = () => owner.get(`/recipes/image-job?org_id=${orgId}`).then(({ data }) => data)
  expect(await run()).toBeNull()

  const refused = await owner.post('/recipes/generate-images', { org_id: orgId })
  // The refused run is stored as failed and so isn't active; that is why a new one can start
  // further down.
  expect(refused.data).toMatchObject({ status: 'failed', done: 0, error: 'The AI is not set up on this server.' })
  expect((await owner.post(`/recipes/${made[0].id}/generate-image`)).body.code).toBe('not_configured')

  const provider = await withAi()
  const { asked } = provider
  // Works because the prompt contains the recipe's name.
  provider.refuses = ({ body }) => (body.prompt.includes('Soup') ? { status: 400, code: 'moderation_blocked' } : null)
  // Curry gets its picture outside the run, which leaves three of the four recipes for the total
  // below.
  await owner.post(`/recipes/${made[0].id}/generate-image`)
  expect(await photos()).toMatchObject({ Curry: true, Salad: false })

  const started = (await owner.post('/recipes/generate-images', { org_id: orgId })).data
  expect(started).toMatchObject({ status: 'queued', queue_position: 1, total: 3 })
  // The same id shows that no second run was queued.
  expect((await owner.post('/recipes/generate-images', { org_id: orgId })).data.id).toBe(started.id)
  expect((await stranger.get(`/recipe-image-jobs/${started.id}`)).status).toBe(404)
  expect((await stranger.post(`/recipes/image-job/${started.id}/cancel`)).status).toBe(404)
  await workOffPhotoRuns(server.jobContext())
  // Salad and Toast are made and Soup is refused. One blocked picture doesn't end the run, since
  // Toast comes after it.
  expect(await run()).toMatchObject({ status: 'done', done: 2, failed: 1, error: expect.stringContaining('refuses') })
  expect(await photos()).toEqual({ Curry: true, Salad: true, Soup: false, Toast: true })
  // One request for Curry alone and three from the run; the refused one counts too.
  expect(asked).toHaveLength(4)

  // Only Soup still lacks a picture. Cancelled while queued, the run asks the provider for
  // nothing, so the count stays at four.
  const second = (await owner.post('/recipes/generate-images', { org_id: orgId })).data
  expect((await owner.post(`/recipes/image-job/${second.id}/cancel`)).data.status).toBe('cancelled')
  await workOffPhotoRuns(server.jobContext())
  expect(asked).toHaveLength(4)
})

test('a photo that somebody uploads meanwhile is replaced by no made one, unless they have seen it', async () => {
  const { server, store, owner, orgId, made } = await withRecipes('Curry', 'Salad', 'Soup')
  const provider = await withAi()
  // Writes to the store directly, and returns undefined so that it can stand in for a refusal that
  // refuses nothing.
  const upload = ({ id }: { id: string }) => void store.update(recipes, id, { image_url: '/own.png' })
  const [curry, salad, soup] = made
  await owner.post('/recipes/generate-images', { org_id: orgId })
  // One before its turn, one while its picture is being made.
  upload(salad)
  // Soup's upload lands after its request was sent: the picture is made, but finds another
  // image_url and is dropped.
  provider.refuses = ({ body }) => (body.prompt.includes('Soup') ? upload(soup) : null)
  await workOffPhotoRuns(server.jobContext())
  const urls = [curry, salad, soup].map(({ id }) => store.must(recipes, id).image_url)
  expect(urls).toEqual([expect.stringMatching(/recipe\.png$/), '/own.png', '/own.png'])
  // All three count as done, also the two that kept their own photo.
  expect((await owner.get(`/recipes/image-job?org_id=${orgId}`)).data).toMatchObject({ status: 'done', done: 3 })

  const generate = (body: object) => owner.post(`/recipes/${salad.id}/generate-image`, body)
  // The caller claims to have seen no photo although there is one, which is a conflict. Without
  // replaces, as in the next call, nothing is compared and the photo is replaced.
  expect((await generate({ replaces: null })).body.code).toBe('changed_elsewhere')
  expect((await generate({})).data.image_url).toMatch(/recipe\.png$/)
})

test('a run waits for a provider that takes some pictures a minute, and ends when all would fail alike', async () => {
  // Only Date is faked. Real timers keep running, so the awaited requests can finish.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { server, store, owner, orgId } = await withRecipes('Curry', 'Salad', 'Toast')
  const provider = await withAi()
  // Gives a picture a price, from which the cost at the end is worked out.
  store.put(aiModels, { id: 'painter', per_image: 0.04 } as ModelRow)
  const work = async () => {
    await workOffPhotoRuns(server.jobContext())
    return (await owner.get(`/recipes/image-job?org_id=${orgId}`)).data
  }
  // The request being judged is already in asked, so the first passes and the second gets the 429.
  provider.refuses = () => (provider.asked.length > 1 ? { status: 429, headers: { 'retry-after': '60' } } : null)
  await owner.post('/recipes/generate-images', { org_id: orgId })
  expect(await work()).toMatchObject({ status: 'running', done: 1, failed: 0 })
  // The clock hasn't moved, so this round must not ask the provider again.
  await work()
  expect(provider.asked).toHaveLength(2)

  // One second more than the 60 that the provider asked for.
  vi.advanceTimersByTime(61_000)
  // The third request passes, which is Salad tried again, and the fourth is refused for its key.
  // That would hit every other recipe as well, so the run ends as failed.
  provider.refuses = () => (provider.asked.length > 3 ? { status: 401, code: 'invalid_api_key' } : null)
  expect(await work()).toMatchObject({ status: 'failed', done: 2, failed: 1, error: expect.stringContaining('key') })
  // Two pictures made at 0.04 each; the refused requests cost nothing.
  expect(monthCost(store, orgId)).toBeCloseTo(0.08)
})

test('platform recipes are there to read, and each practice marks its own favourites', async () => {
  const { server, owner, stranger, orgId } = await withRecipes('Salad')
  const platform = { org_id: null, is_system: true, name: 'Porridge' }
  // The owner of a practice can't create a recipe for the platform; the operator in the next line
  // can.
  expect((await owner.post('/recipes', platform)).status).toBe(403)
  const shared = (await server.operator().post('/recipes', platform)).data
  const seen = async (person: typeof owner) =>
    (await person.get(`/recipes?org_id=${person.orgId}`)).data.map((one: any) => [
      one.name,
      one.is_system,
      one.is_favourite,
    ])
  // Reading a platform recipe is open to a practice, changing it isn't.
  expect((await owner.patch(`/recipes/${shared.id}`, { name: 'Mine' })).status).toBe(403)
  await owner.post(`/recipes/${shared.id}/favourite`, { org_id: orgId })
  expect(await seen(owner)).toEqual([
    ['Porridge', true, true],
    ['Salad', false, false],
  ])
  // The other practice sees the shared recipe without the mark, and nothing of Salad.
  expect(await seen(stranger)).toEqual([['Porridge', true, false]])
  // The organisation stands in the query here and in the body when marking.
  await owner.delete(`/recipes/${shared.id}/favourite?org_id=${orgId}`)
  expect(await seen(owner)).toMatchObject([['Porridge', true, false], {}])
})
