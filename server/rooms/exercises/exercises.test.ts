/*
 * Sends requests to the exercise routes as different people and checks what each may read, change
 * or not even find. gym() supplies the people and one platform exercise, which lets a test tell
 * what is shared from what belongs to one practice. Within a test the requests build on each other
 * in one store, so their order matters: an archived exercise is read again, and a second write has
 * to meet the first. The last test needs no people and compares muscle pictures as plain strings.
 */
import { expect, test } from 'vitest'
import { taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'
import { PLATFORM_ORG_ID } from '../../accounts'
import { practice } from '../../testing'
import { muscleMap } from './muscleMap'
import { exercises } from './records'
import { exerciseReferences } from './references'

/** The usual people, and one exercise that the platform shares with all of them. */
function gym() {
  const people = practice()
  // Goes straight into the store because the create route sets is_platform to false whatever the
  // body says.
  const squat = people.store.insert(exercises, {
    org_id: PLATFORM_ORG_ID,
    name: 'Squat',
    is_platform: true,
    is_archived: false,
  } as never)
  return { ...people, squat }
}

test('exercises are made, read, changed and archived by those who edit training', async () => {
  const { owner, restricted, assistant, stranger, orgId, squat } = gym()
  // The body claims is_platform, yet the reply has false because beforeWrite sets the flag itself.
  // The spaces around the name go in the schema's trim.
  const made = (await owner.post('/exercises', { org_id: orgId, name: ' Lunge ', is_platform: true })).data
  expect(made).toMatchObject({ name: 'Lunge', org_id: orgId, is_platform: false, is_archived: false })
  const listed = (await owner.get(`/exercises?org_id=${orgId}`)).data.exercises
  // Squat was stored first, so this order shows that the list is sorted by name.
  expect(listed.map((exercise: { name: string }) => exercise.name)).toEqual(['Lunge', 'Squat'])

  expect(
    (await restricted.patch(`/exercises/${made.id}`, { is_platform: true, difficulty: 'easy' })).data,
  ).toMatchObject({ is_platform: false, difficulty: 'easy' })
  // A single space is trimmed to nothing and then misses the minimum length of 1.
  expect((await owner.post('/exercises', { org_id: orgId, name: ' ' })).body.errors).toHaveProperty('name')
  expect((await assistant.patch(`/exercises/${made.id}`, { name: 'x' })).status).toBe(403)
  // A record of another practice answers 404, as if it did not exist. Naming a foreign
  // organisation in a body answers 403 instead.
  expect((await stranger.get(`/exercises/${made.id}`)).status).toBe(404)
  expect((await stranger.post('/exercises', { org_id: orgId, name: 'x' })).status).toBe(403)
  // Being able to read the shared exercise gives no right to change or archive it, not even to an
  // owner.
  expect((await owner.patch(`/exercises/${squat.id}`, { name: 'Mine' })).status).toBe(403)
  expect((await owner.delete(`/exercises/${squat.id}`)).status).toBe(403)

  await owner.delete(`/exercises/${made.id}`)
  // Archiving only sets a flag, so the exercise can still be opened and its name still be looked
  // up.
  expect((await owner.get(`/exercises/${made.id}`)).data.is_archived).toBe(true)
  expect((await owner.get(`/exercise-names?ids=${made.id},${squat.id}`)).data).toEqual({
    [made.id]: 'Lunge',
    [squat.id]: 'Squat',
  })
  // An id outside the caller's reach is left out of the map and does not fail the whole request.
  expect((await stranger.get(`/exercise-names?ids=${made.id},${squat.id}`)).data).toEqual({ [squat.id]: 'Squat' })
})

test('only the operator archives many at once, and only what was not archived counts', async () => {
  const { owner, server, squat } = gym()
  const operator = server.operator()
  expect((await owner.post('/exercises/bulk-delete', { ids: [squat.id] })).status).toBe(403)
  // The unknown id matches no record, so two ids count as 1. On the next call the squat is already
  // archived and the count is 0.
  expect((await operator.post('/exercises/bulk-delete', { ids: [squat.id, 'gone'] })).body.archived).toBe(1)
  expect((await operator.post('/exercises/bulk-delete', { ids: [squat.id] })).body.archived).toBe(0)
})

test('an organisation’s customization is its own and replaced as a whole', async () => {
  const { owner, assistant, stranger, orgId, squat } = gym()
  const path = `/exercises/${squat.id}/override`
  await owner.put(path, { org_id: orgId, mechanics: 'Compound', instructions: 'Deep' })
  // The second body leaves instructions out, so they must be gone afterwards, while the null and
  // the empty list stay as values of their own.
  await owner.put(path, { org_id: orgId, mechanics: null, equipment_json: [] })
  const { overrides } = (await owner.get(`/exercises?org_id=${orgId}`)).data
  expect(overrides).toMatchObject([{ platform_exercise_id: squat.id, mechanics: null, equipment_json: [] }])
  expect(overrides[0]).not.toHaveProperty('instructions')
  expect((await stranger.get(`/exercises?org_id=${stranger.orgId}`)).data.overrides).toEqual([])

  const own = (await owner.post('/exercises', { org_id: orgId, name: 'Lunge' })).data
  // The lunge belongs to the practice and can be edited directly, so a customization of it is
  // refused.
  expect((await owner.put(`/exercises/${own.id}/override`, { org_id: orgId })).status).toBe(422)
  expect((await assistant.put(path, { org_id: orgId })).status).toBe(403)
  expect((await stranger.delete(`${path}?org_id=${orgId}`)).status).toBe(403)
  expect((await owner.delete(`${path}?org_id=${orgId}`)).status).toBe(200)
  expect((await owner.get(`/exercises?org_id=${orgId}`)).data.overrides).toEqual([])
})

test('tags and favourites of a shared exercise stay within each practice', async () => {
  const { owner, assistant, stranger, orgId, squat } = gym()
  const tag = async (person: typeof owner | typeof stranger) =>
    (await person.post('/tags', { org_id: person.orgId, name: 'Home', category: 'exercise' })).data.id
  // Both tags have the same name, but each belongs to its own practice.
  const [own, foreign] = [await tag(owner), await tag(stranger)]
  const path = `/exercises/${squat.id}/tags`
  // The stranger's link is there before the owner's, so each later change by the owner could
  // damage it. It still stands at the end.
  await stranger.put(path, { tag_ids: [foreign] })
  await owner.put(path, { tag_ids: [own] })
  // The refusal has to come before any link is touched: the next line finds the owner's earlier
  // tag still in place.
  expect((await owner.put(path, { tag_ids: [foreign] })).status).toBe(404)
  expect((await owner.get(path)).data).toEqual([{ exercise_id: squat.id, tag_id: own }])
  await owner.put(path, { tag_ids: [] })
  expect((await stranger.get(path)).data).toEqual([{ exercise_id: squat.id, tag_id: foreign }])

  await owner.post(`/exercises/${squat.id}/favourite`, { org_id: orgId })
  // Marking it twice must leave one favourite. The assistant sees it too, because it belongs to
  // the practice and not to the owner.
  await owner.post(`/exercises/${squat.id}/favourite`, { org_id: orgId })
  expect((await assistant.get(`/exercises/favourites?org_id=${orgId}`)).data).toEqual([squat.id])
  expect((await stranger.get(`/exercises/favourites?org_id=${stranger.orgId}`)).data).toEqual([])
  await owner.delete(`/exercises/${squat.id}/favourite?org_id=${orgId}`)
  expect((await owner.get(`/exercises/favourites?org_id=${orgId}`)).data).toEqual([])
})

test('an alias sent twice is one', async () => {
  const { owner, stranger, orgId, squat } = gym()
  const alias = { org_id: orgId, exercise_id: squat.id, alias_text: 'Knee bend' }
  const first = (await owner.post('/exercise-aliases', alias)).data
  // The trailing space is trimmed before the comparison, so this is the same text and the first
  // record comes back.
  expect((await owner.post('/exercise-aliases', { ...alias, alias_text: 'Knee bend ' })).data.id).toBe(first.id)
  expect((await owner.post('/exercise-aliases', { ...alias, alias_text: ' ' })).status).toBe(422)
  expect((await stranger.delete(`/exercise-aliases/${first.id}`)).status).toBe(404)

  // Corrected capitals arrive while the old spelling is being deleted, in any order.
  const corrected = (await owner.post('/exercise-aliases', { ...alias, alias_text: 'Knee Bend' })).data
  // The correction has a record of its own, so deleting the old spelling cannot take it away.
  await owner.delete(`/exercise-aliases/${first.id}`)
  expect((await owner.get(`/exercise-aliases?org_id=${orgId}`)).data).toEqual([corrected])
})

test('an uploaded clip becomes the video unless another one is linked', async () => {
  const { owner, orgId } = gym()
  const clip = 'http://x/api/files/abc/clip.mp4'
  const linked = { org_id: orgId, name: 'A', youtube_url: 'https://youtu.be/abc', video_asset_id: clip }
  expect((await owner.post('/exercises', linked)).data.youtube_url).toBe(linked.youtube_url)
  // An empty link counts as none, so the clip takes its place. The upload's URL is kept in
  // youtube_url only, never under the name it was sent with.
  const made = (await owner.post('/exercises', { ...linked, youtube_url: '' })).data
  expect(made).toMatchObject({ youtube_url: clip })
  expect(made).not.toHaveProperty('video_asset_id')
})

test('the approved clips are answered by exercise, without an envelope', async () => {
  const { owner, store, squat } = gym()
  const reference = { source_id: 7, source_name: 'Barbell Squat', steps: ['Brace'], videos: [] }
  // exercise_id becomes the key of the map, and the entry below it has just the fields of the
  // reference, without the record's id.
  store.insert(exerciseReferences, { exercise_id: squat.id, ...reference })
  expect((await owner.get('/exercises/platform-videos')).body).toEqual({ [squat.id]: [reference] })
})

test('every muscle has its place on the picture, and a URL leaves nothing of itself in it', () => {
  const plain = muscleMap([], [])
  // A muscle without a shape would colour nothing and give the plain picture, so a new taxonomy
  // value fails here until it is drawn.
  for (const muscle of taxonomyValuesByDimension.muscle) expect(muscleMap([muscle], [])).not.toBe(plain)
  // The unknown name colours nothing and its text does not reach the SVG, while "quadriceps" is
  // understood as "Quads".
  expect(muscleMap(['<script>'], ['quadriceps'])).toBe(muscleMap([], ['Quads']))
})
