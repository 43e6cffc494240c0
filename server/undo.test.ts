/*
 * Deletes records through the endpoints and checks what POST /deletions/undo brings back, for
 * whom, and when it refuses. A deletion leaves rows in `kept`, under the deleted id and the
 * person. Undoing reads those rows, restores the records and drops the rows, so the tests look at
 * the answers first and then at the store itself. The runs over the demo account share one seeded
 * server and have to leave it as they found it, while the other tests each begin with a
 * `practice()` of their own.
 */
import { beforeAll, expect, test } from 'vitest'
import { clients, memberships, organizations, users } from './accounts'
import { route } from './app'
import { uploads } from './files'
import { accountNotes } from './rooms/admin/records'
import { taxFilings } from './rooms/admin/tax/records'
import { chatMessages, conversationMembers } from './rooms/chat/records'
import { clientFiles, clientFolders, clientLimitations } from './rooms/client/records'
import { clientNutritionPlans } from './rooms/client-nutrition/records'
import { clientSessions, restDays, scheduledActivities } from './rooms/client-training/records'
import { foodOverrides } from './rooms/foods/records'
import { clientGoals } from './rooms/goals/clientGoals'
import { coachingPhases } from './rooms/goals/phases'
import { groupMembers, groupResources } from './rooms/groups/records'
import { supplementLibrary, supplementPlans } from './rooms/meals/supplements'
import { programActivities } from './rooms/program/records'
import { tags } from './rooms/tags/links'
import { workouts } from './rooms/workout/records'
import { DEMO_EMAIL, seedIfEmpty } from './seed'
import type { Collection } from './store'
import { type Person, practice, TestServer } from './testing'
import { differences, everything } from './testing/everything'
import { forgetDeletions, kept } from './undo'
import { within } from './within'

// `within` sets `isWithin` on the inner call, and `deleteUndoably` then removes the record without
// writing to `kept`. This route gives the tests a deletion of that sort.
route('POST', '/test-cleanup/:id', 'self', (call) => within(call, 'DELETE', `/tags/${call.params.id}`))

/**
 * The same span as `KEPT_MS` in undo.ts. If that one grows, the job run a day ahead below finds
 * nothing due.
 */
const DAY_MS = 86_400_000

const demo = new TestServer()
let coach: Person
let orgId: string

// Seeding gets a minute, and so does each run over the demo data. The organisation found here
// limits which records those runs try to delete.
beforeAll(async () => {
  const { store, files } = demo
  store.removeWhere(organizations, {})
  await seedIfEmpty({ store, files, password: 'not needed' })
  const user = store.first(users, { email: DEMO_EMAIL })!
  orgId = store.first(memberships, { user_id: user.id })!.org_id
  coach = demo.person(user)
}, 60_000)

/**
 * A string is a base path to which the record's id is added. A function builds the whole path
 * where the address needs more than that, as for a rest day, which is named by plan and date. The
 * rows are worked off in this order, so later deletions meet what earlier ones have changed.
 */
const DELETED_AT_ONE_CLICK: [Collection<any>, string | ((record: any) => string)][] = [
  [workouts, '/workout-sessions'],
  [clientNutritionPlans, '/client-nutrition-plans'],
  [supplementPlans, '/supplement-plans'],
  [tags, '/tags'],
  [coachingPhases, '/coaching-phases'],
  [scheduledActivities, '/scheduled-activities'],
  [programActivities, ({ program_id, id }) => `/programs/${program_id}/activities/${id}`],
  [clientSessions, '/client-sessions'],
  [clientGoals, '/client-goals'],
  [clientLimitations, ({ client_id, id }) => `/clients/${client_id}/limitations/${id}`],
  [clientFiles, '/client-files'],
  [groupMembers, '/group-members'],
  [groupResources, '/group-resources'],
  [conversationMembers, '/conversation-members'],
  [supplementLibrary, '/supplement-library'],
  [foodOverrides, '/food-overrides'],
  [restDays, ({ client_plan_id, date }) => `/client-rest-days/by-date?client_plan_id=${client_plan_id}&date=${date}`],
]

// What is deleted later often changes the same: a client's days go to the workouts that are left.
test.each(['last', 'first'])(
  'once deletions are undone, the %s one first, every record is as it was',
  async (from) => {
    const { store } = demo
    // Both runs use the same store, so the second starts from what the first has restored.
    const before = everything(store)
    const deleted: string[] = []
    for (const [of, path] of DELETED_AT_ONE_CLICK) {
      const all = store.list(of, { org_id: orgId })
      // At most twelve records of a kind are tried: with 30 the step is Math.ceil(30 / 12) = 3,
      // which picks 10, and with twelve or fewer it is 1, which picks all. Only ids whose deletion
      // answered 200 are collected, since undoing any other would be refused with 410.
      const ids: string[] = []
      // Some of each shape: active and past, of a client and of the library.
      for (const record of all.filter((_, at) => at % Math.ceil(all.length / 12) === 0)) {
        // A tag of the system, for one, can't be deleted.
        const pathOfOne = typeof path === 'string' ? `${path}/${record.id}` : path(record)
        if ((await coach.delete(pathOfOne)).status === 200) ids.push(record.id)
      }
      // Without this, a kind with no demo data, or one whose deletions are all refused, would pass
      // untested. The collection's name shows in the failure.
      expect(ids.length, of.name).toBeGreaterThan(1)
      // A record may also stay in the store with its shelf set to 'removed', which counts as
      // deleted here.
      expect(store.list(of, { id: ids }).filter(({ shelf }) => shelf !== 'removed')).toEqual([])
      deleted.push(...ids)
    }
    // The route works through the ids from the end. In the order of deletion, the last deletion is
    // therefore undone first. Reversed, the earliest comes first, and later deletions that touched
    // the same records must be taken back and then made again around it.
    const ids = from === 'last' ? deleted : deleted.toReversed()
    expect((await coach.post('/deletions/undo', { ids })).status).toBe(200)
    expect(differences(before, store)).toEqual([])
    // Undoing must use up its rows, also those written anew when a later deletion was repeated
    // along the way.
    expect(store.count(kept)).toBe(0)
  },
  60_000,
)

const plan = { plan_type: 'structured' }

test('several deletions come back together, and what was done since stays', async () => {
  const { owner, anna, store } = practice()
  const path = `/clients/${anna.id}/nutrition-plans`
  const [cut, bulk, other] = await Promise.all(
    ['Cut', 'Bulk', 'Other'].map(async (name) => (await owner.post(path, { ...plan, name })).data),
  )
  // Cut is the main plan when it is deleted, which is what makes its return below a conflict with
  // Other.
  await owner.post(`/client-nutrition-plans/${cut.id}/set-main`)
  const strategy = {
    client_id: anna.id,
    calories: 2500,
    name: 'Refeeds',
    strategy_type: 'refeed',
    client_nutrition_plan_id: cut.id,
  }
  const made = await owner.post('/diet-strategies', strategy)
  expect(made.status).toBe(200)
  for (const { id } of [cut, bulk]) await owner.delete(`/client-nutrition-plans/${id}`)

  await owner.post(`/client-nutrition-plans/${other.id}/set-main`)
  // The strategy outlives its plan and is renamed in between. Undoing restores only fields that
  // the deletion changed and that still hold what it left there, so the link to Cut returns and
  // the new name stays.
  await owner.patch(`/diet-strategies/${made.data.id}`, { name: 'High days', was: { name: 'Refeeds' } })
  expect((await owner.post('/deletions/undo', { ids: [cut.id, bulk.id] })).status).toBe(200)

  const plans = store.list(clientNutritionPlans, { client_id: anna.id })
  // Other became the main plan in the meantime, so Cut comes back without that mark: there must
  // not be two.
  expect(plans.map(({ name, is_main }) => [name, is_main]).sort()).toEqual([
    ['Bulk', false],
    ['Cut', false],
    ['Other', true],
  ])
  expect((await owner.get(`/diet-strategies?client_id=${anna.id}`)).data).toMatchObject([
    { name: 'High days', client_nutrition_plan_id: cut.id },
  ])
})

test('only who has deleted it brings it back, as long as they may change it and its client is theirs', async () => {
  const { owner, stranger, restricted, assistant, nobody, anna, store, orgId } = practice()
  // Has the owner make a new plan and the given person delete it, and returns the body that undoes
  // this. A successful undo uses up its rows, so each case needs a deletion to itself.
  const remove = async (person: Person, client = anna) => {
    const { id } = (await owner.post(`/clients/${client.id}/nutrition-plans`, { ...plan, name: 'Cut' })).data
    expect((await person.delete(`/client-nutrition-plans/${id}`)).status).toBe(200)
    return { ids: [id] }
  }
  const undo = async (person: Person, body: object) => (await person.post('/deletions/undo', body)).status

  const own = await remove(owner)
  // Rows are looked up by deleted id and user together. To others who are signed in, somebody
  // else's deletion looks like none at all, hence 410 and not 403.
  expect([await undo(nobody, own), await undo(stranger, own), await undo(assistant, own)]).toEqual([401, 410, 410])
  expect(await undo(restricted, own)).toBe(410)
  // The second try finds nothing, because the first has dropped the rows.
  expect([await undo(owner, own), await undo(owner, own)]).toEqual([200, 410])

  const ritas = await remove(restricted)
  const rita = store.first(memberships, { user_id: restricted.user!.id, org_id: orgId })!
  // The membership still allows editing nutrition, so `memberOf` passes and it is `clientOf` that
  // refuses. A refusal keeps the rows, which is why the same deletion can be tried again below.
  store.update(memberships, rita.id, { assigned_client_ids: [] })
  expect(await undo(restricted, ritas)).toBe(404)
  // Now the client is assigned again but the permission is gone, and `memberOf`, which is asked
  // first, answers 403.
  store.update(memberships, rita.id, { assigned_client_ids: [anna.id], permissions: { can_edit_nutrition: false } })
  expect(await undo(restricted, ritas)).toBe(403)

  // Once she has lost a client, a tag that she had put on them still comes back.
  const { data: tag } = await restricted.post('/tags', { name: 'Knee', category: 'client' })
  await restricted.post(`/clients/${anna.id}/tags`, { tag_ids: [tag.id] })
  store.update(memberships, rita.id, { assigned_client_ids: [] })
  await restricted.delete(`/tags/${tag.id}`)
  // Only the client of the deleted record itself is checked. A tag has none, so the client of its
  // link is not asked about.
  expect(await undo(restricted, { ids: [tag.id] })).toBe(200)

  // Nothing of a client outlasts them, nor what was said to them.
  const log = (await owner.post('/workout-logs', { client_id: anna.id, org_id: orgId })).data
  await owner.post(`/workout-logs/${log.id}/comment`, { body: 'Mind the knee' })
  await owner.delete(`/workout-logs/${log.id}/comment`)
  // Shows that the deleted words are still held somewhere, so that finding none after the client's
  // deletion proves something.
  expect(store.textsLike('*Mind the knee*')).not.toEqual([])
  await owner.delete(`/clients/${anna.id}`)
  expect(store.textsLike('*Mind the knee*')).toEqual([])
  expect(store.textsLike(`*${anna.id}*`).filter((text) => !text.includes('"words"'))).toEqual([])
  expect(store.count(clients, { id: anna.id })).toBe(0)
})

test('what cannot come back alone is refused, and a comment made anew hides what was deleted before', async () => {
  const { owner, anna, store, orgId } = practice()
  const folder = (await owner.post(`/clients/${anna.id}/folders`, { name: 'Scans' })).data
  const inner = (await owner.post(`/clients/${anna.id}/folders`, { name: 'Knee', parent_folder_id: folder.id })).data
  // The inner folder goes first, in a deletion of its own. Deleted along with the outer one, it
  // would have no rows under its own id.
  for (const { id } of [inner, folder]) await owner.delete(`/client-folders/${id}`)
  // `putBack` skips a record whose parent is neither in the store nor among those coming back, and
  // `undo` then finds the id not taken and throws the conflict.
  expect((await owner.post('/deletions/undo', { ids: [inner.id] })).status).toBe(409)
  // The outer folder stands last in the list and is thus restored first, which gives the inner one
  // its parent. That the rows are still there after the 409 shows that a refused undo changes
  // nothing.
  expect((await owner.post('/deletions/undo', { ids: [inner.id, folder.id] })).status).toBe(200)
  expect(store.count(clientFolders)).toBe(2)

  const log = (await owner.post('/workout-logs', { client_id: anna.id, org_id: orgId })).data
  const path = `/workout-logs/${log.id}/comment`
  for (const body of ['Good', 'Better']) {
    expect((await owner.post(path, { body })).status).toBe(200)
    await owner.delete(path)
  }
  // The comment is kept under the id of its log, so both deletions share one `deleted_id`. The
  // second dropped the rows of the first, and only 'Better' can return; the message that held
  // 'Good' stays empty.
  await owner.post('/deletions/undo', { ids: [log.id] })
  expect((await owner.get(`/workout-logs/${log.id}/feedback`)).data.comment.body).toBe('Better')
  expect(store.list(chatMessages).map(({ body }) => body)).toEqual([null, 'Better'])
})

test('what an operator has deleted comes back for them alone, as long as they are one', async () => {
  const { owner, orgId, server, store } = practice()
  const operator = server.operator()
  const notes = `/admin/accounts/${orgId}/notes`
  const filing = { org_id: orgId, tax_year: 2025, form_type: '1099-NEC' }
  const make = async (path: string, body: object) => (await operator.post(path, body)).data.id
  const ids = [await make(notes, { body: 'Pays late', pinned: true }), await make('/admin/tax/filings', filing)]
  // Asks both collections for both ids; each finds just its own record.
  const both = () => [accountNotes, taxFilings].flatMap((of: Collection<any>) => store.list(of, { id: ids }))
  const before = both()
  const undo = async (person: Person, ids: string[]) => (await person.post('/deletions/undo', { ids })).status
  const remove = async () => {
    await operator.delete(`${notes}/${ids[0]}`)
    await operator.delete(`/admin/tax/filings/${ids[1]}`)
    expect(both()).toEqual([])
  }

  await remove()
  // They have no part in the account, also when it is suspended.
  await operator.post(`/admin/accounts/${orgId}/suspend`, { reason: 'Pays late' })
  // The owner did not delete these, so there is nothing for them to undo. For the operator, the
  // kept need 'operator' leads to `guardFor` in place of `memberOf`, which would ask for a
  // membership.
  expect([await undo(owner, ids), await undo(operator, ids)]).toEqual([410, 200])
  // The length makes sure that two empty lists are not taken for a match.
  expect([before.length, both()]).toEqual([2, before])

  await remove()
  const second = await make('/admin/tax/filings', filing)
  // A filing for the same account, year and form has taken its place, so the old one may not
  // return beside it.
  expect(await undo(operator, [ids[1]!])).toBe(409)
  await operator.delete(`/admin/tax/filings/${second}`)
  store.update(users, operator.user!.id, { is_super_admin: false })
  // The right is checked at the time of undoing, not taken over from the time of deletion.
  expect(await undo(operator, ids)).toBe(403)
})

test.each([
  ['/tags', { name: 'Legs', category: 'workout' }],
  ['/org-metrics', { name: 'Caffeine', key: 'caffeine' }],
])('what has been made anew since is not there twice: %s', async (path, body) => {
  const { owner } = practice()
  const make = async () => (await owner.post(path, body)).data.id
  const first = await make()
  await owner.delete(`${path}/${first}`)
  const second = await make()
  // Any status from 409 up will do, as the kinds may refuse in different ways.
  expect((await owner.post('/deletions/undo', { ids: [first] })).status).toBeGreaterThanOrEqual(409)
  await owner.delete(`${path}/${second}`)
  // With the second one gone the place is free, and the earlier refusal has not cost the first its
  // rows.
  expect((await owner.post('/deletions/undo', { ids: [first] })).status).toBe(200)
  expect((await owner.get(path)).data.filter(({ name }: { name: string }) => name === body.name)).toHaveLength(1)
})

test('what another endpoint deletes for itself leaves nothing behind', async () => {
  const { owner, orgId, store } = practice()
  const { id } = (await owner.post('/tags', { org_id: orgId, name: 'Legs', category: 'workout' })).data
  expect((await owner.post(`/test-cleanup/${id}`)).status).toBe(200)
  // The tag is really gone, and no row was written that could bring it back.
  expect([store.count(tags, { id }), store.count(kept)]).toEqual([0, 0])
})

test('files of what was deleted come back too, and go after a day', async () => {
  const { owner, anna, server, store, orgId } = practice()
  const { files } = server
  // Makes a plan with a PDF of its own, adds a snapshot that names the same file, deletes the plan
  // and returns its id.
  const remove = async () => {
    const file = files.save(
      store,
      { name: 'plan.pdf', type: 'application/pdf', bytes: new Uint8Array(3) },
      { org_id: orgId },
    )
    const content_json = { file_url: files.publicUrl(file) }
    const body = { name: 'Cut', plan_type: 'pdf', content_json }
    const { id } = (await owner.post(`/clients/${anna.id}/nutrition-plans`, body)).data
    await owner.post('/nutrition-plan-snapshots', { plan_id: id, content_json })
    await owner.delete(`/client-nutrition-plans/${id}`)
    return id
  }
  const back = await remove()
  await remove()
  await owner.post('/deletions/undo', { ids: [back] })
  // Nothing is a day old yet, so both files must survive: one is used by the restored plan, the
  // other is named only in rows that can still be undone.
  await forgetDeletions(server.jobContext(new Date()))
  expect(store.count(uploads)).toBe(2)
  // With the clock a day ahead, the rows of the second plan fall due. Once the last row naming its
  // file is dropped, nothing uses that file and it goes too, while the restored plan keeps its
  // own.
  await forgetDeletions(server.jobContext(new Date(Date.now() + DAY_MS)))
  expect(store.count(uploads)).toBe(1)
  expect((await owner.get(`/clients/${anna.id}/nutrition-plans`)).data).toHaveLength(1)
})
