/*
 * Tests groups from outside, with requests by people of different rights: owner, assistant,
 * restricted coach, colleague and a stranger from another practice. Most tests start from
 * `community()`, then change something and read the lists again. What a request can't produce,
 * such as a member's own post or points with a chosen moment, is inserted straight into the store.
 * The later tests are about challenges: they move `server.now` or date the logs to see which days
 * and points count.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import type { GroupPointsEntry } from '@/lib/groups/records'
import { uploads } from '../../files'
import { ANNAS_TIME_ZONE, practice } from '../../testing'
import { forgetDeletions } from '../../undo'
import { scheduledActivities } from '../client-training/records'
import { habitEntries } from '../daily-data/records'
import { formSubmissions } from '../forms/records'
import { targetVersions } from '../goals/targets'
import { changeCoachSettings } from '../home/coachSettings'
import { removeOldStories } from './feed'
import { groupMembers, groupPoints, groupPosts, groupReactions, groups } from './records'

/**
 * A practice with a group of three: the coach who made it and two clients. `members` holds only
 * the clients, Anna at 0 and Boris at 1; tests rely on that order.
 */
async function community() {
  const people = practice()
  const { owner, orgId, anna, boris } = people
  const group = (await owner.post('/groups', { org_id: orgId, name: 'Crew' })).data
  const members = (
    await owner.post('/group-members', {
      members: [anna, boris].map((client) => ({ group_id: group.id, org_id: orgId, client_id: client.id })),
    })
  ).data
  // Names a client's membership as the author on purpose. The server has to replace it with the
  // coach's, which a later test checks.
  const post = async (body: string, more = {}) =>
    (
      await owner.post('/group-posts', {
        group_id: group.id,
        org_id: orgId,
        author_member_id: members[0].id,
        body,
        ...more,
      })
    ).data
  return { ...people, group, members, post }
}

test('a group starts with its coach and counts its members; adding someone twice changes nothing', async () => {
  const { owner, stranger, restricted, group, anna, orgId } = await community()
  const again = await owner.post('/group-members', { group_id: group.id, org_id: orgId, client_id: anna.id })
  // The repeated request answers with the membership that exists instead of an error.
  expect(again.data).toMatchObject([{ client_id: anna.id }])
  // Three: the coach and two clients. A second membership for Anna would make it four.
  expect((await owner.get(`/groups?org_id=${orgId}`)).data).toMatchObject([
    { name: 'Crew', group_members: [{ count: 3 }] },
  ])
  expect((await owner.get(`/group-members?client_id=${anna.id}`)).data).toMatchObject([{ group: { name: 'Crew' } }])

  const seen = (await restricted.get(`/groups/${group.id}/members`)).data
  // Two entries for the restricted coach: the coach's membership, which has no client, and Anna's.
  // Boris's is left out altogether.
  expect(seen.map((member: { client: object }) => member.client)).toEqual([null, { full_name: 'Anna Berg' }])

  // A cover ends up as a style or an address in a page, so a script address is refused, while the
  // gradient below is stored unchanged.
  expect((await owner.patch(`/groups/${group.id}`, { cover_image_url: 'javascript:alert(1)' })).status).toBe(422)
  const cover_image_url = 'linear-gradient(135deg, hsl(221 83% 53%) 0%, hsl(262 83% 58%) 100%)'
  expect((await owner.patch(`/groups/${group.id}`, { cover_image_url })).data).toMatchObject({
    name: 'Crew',
    cover_image_url,
  })
  // `seen[0]` is the coach's membership. To somebody from another practice both records look as if
  // they didn't exist: 404, not 403.
  for (const path of [`/groups/${group.id}`, `/group-members/${seen[0].id}`]) {
    expect((await stranger.patch(path, { name: 'x' })).status).toBe(404)
    expect((await stranger.delete(path)).status).toBe(404)
  }
})

test('who posts is the signed-in coach; pinned posts come first; another reaction replaces the first, the same one takes it back', async () => {
  const { owner, group, post, store, members } = await community()
  const [first, second] = [await post('One'), await post('Two')]
  expect(first).toMatchObject({ author: { role: 'coach', client: null } })
  // The request named `members[0]`, yet the post isn't theirs.
  expect(first.author_member_id).not.toBe(members[0].id)
  // The older post is pinned. By age alone the order would be Two, One.
  await owner.patch(`/group-posts/${first.id}`, { is_pinned: true })
  await owner.post('/group-comments', { post_id: second.id, body: 'Nice' })
  const feed = (await owner.get(`/groups/${group.id}/posts`)).data
  expect(feed.map((one: { body: string }) => one.body)).toEqual(['One', 'Two'])

  const reaction = { target_type: 'post', target_id: second.id, emoji: '🔥' }
  const reactions = async () => (await owner.get(`/groups/${group.id}/reactions`)).data.length
  await owner.post('/group-reactions/toggle', reaction)
  await owner.post('/group-reactions/toggle', { ...reaction, emoji: '👏' })
  // Still one: the second emoji took the place of the first.
  expect(await reactions()).toBe(1)
  await owner.post('/group-reactions/toggle', { ...reaction, emoji: '👏' })
  expect(await reactions()).toBe(0)
  // Given once more so that deleting the post below has a reaction to take along; the count was
  // already 0 before.
  await owner.post('/group-reactions/toggle', reaction)

  // A text of spaces counts as empty when there is no attachment.
  expect((await owner.post('/group-posts', { group_id: group.id, body: ' ' })).status).toBe(422)
  await owner.delete(`/group-posts/${second.id}`)
  expect([await reactions(), (await owner.get(`/groups/${group.id}/comments`)).data]).toEqual([0, []])
  expect(store.count(groupPosts)).toBe(1)
})

test("each coach sees what is new to them, and a restricted one no posts of others' clients; a deleted client leaves none", async () => {
  const { server, owner, restricted, assistant, group, boris, members, store, orgId } = await community()
  const colleague = server.member('Tom', orgId, 'coach')
  // Counts groups with something new, not posts, in the order owner, assistant, colleague,
  // restricted coach.
  const unread = () =>
    Promise.all(
      [owner, assistant, colleague, restricted].map(
        async (one) => (await one.get(`/groups/unread?org_id=${orgId}`)).data.group_ids.length,
      ),
    )
  // All of them write through the same membership.
  const run = (await owner.post('/group-posts', { group_id: group.id, body: 'Run on Sunday' })).data
  // The owner wrote the post and has nothing new. The others do, although they share the
  // membership that wrote it: what is new is told by user.
  expect(await unread()).toEqual([0, 1, 1, 1])
  await owner.delete(`/group-posts/${run.id}`)

  // Inserted into the store because a request would be signed with the coach's membership.
  const byBoris = { group_id: group.id, org_id: orgId, author_member_id: members[1].id, author_client_id: boris.id }
  store.insert(groupPosts, { ...byBoris, body: 'Hi', is_pinned: false })
  expect((await owner.get(`/groups/${group.id}/posts`)).data).toMatchObject([
    { author: { role: 'member', client: { full_name: 'Boris Dahl' } } },
  ])
  // The post about the run is deleted, so the first one in the store is the client's.
  const answer = { post_id: store.first(groupPosts, {})!.id, body: 'Boris, mind your knee' }
  const { id: commentId } = (await owner.post('/group-comments', answer)).data
  // The comment is a coach's, but it stands under a post that this caller may not see. The next
  // line makes sure that it is still there.
  expect((await restricted.delete(`/group-comments/${commentId}`)).status).toBe(404)
  expect((await owner.get(`/groups/${group.id}/comments`)).data).toHaveLength(1)
  for (const part of ['posts', 'comments']) {
    expect((await restricted.get(`/groups/${group.id}/${part}`)).data).toEqual([])
  }

  const coach = store.first(groupMembers, { group_id: group.id, role: 'coach' })!
  // Sends a moment long before the post. The look still clears the group below, so the server
  // doesn't go by the date in the request.
  const look = (one: typeof owner | typeof assistant) =>
    one.patch(`/group-members/${coach.id}`, { last_seen_at: '2020-01-01T00:00:00.000Z' })
  // The last one doesn't see the client who wrote.
  expect(await unread()).toEqual([1, 1, 1, 0])
  // One second ahead, so that the looks which follow are later than the post written a moment ago.
  server.now = () => new Date(Date.now() + 1000)
  // Two coaches act through the membership of the first, and each looks for themselves.
  await look(assistant)
  // Only the assistant's 1 becomes 0, though the request changed a membership that the owner uses
  // too.
  expect(await unread()).toEqual([1, 0, 1, 0])
  await look(owner)
  expect(await unread()).toEqual([0, 0, 1, 0])

  await owner.delete(`/clients/${boris.id}`)
  // The client's post goes with the client, and so nothing is left in the group: the other post
  // was deleted above.
  expect(store.count(groupPosts)).toBe(0)
  await owner.delete(`/groups/${group.id}`)
  // Deleting the group takes its memberships along, the coach's included.
  expect(store.count(groupMembers)).toBe(0)
})

test('a colleague without a membership writes as the group’s first coach; only the author changes a post', async () => {
  const { server, owner, orgId, group, post, members, store, boris } = await community()
  const colleague = server.member('Cora', orgId, 'coach')
  const own = await post('News')
  // She has no membership and acts through the owner's, so the post counts as her own and she may
  // rewrite it.
  expect((await colleague.patch(`/group-posts/${own.id}`, { body: 'Old news' })).data).toMatchObject({
    body: 'Old news',
  })
  // The membership is shared, but `created_by` still tells which user wrote.
  expect((await colleague.post('/group-posts', { group_id: group.id, body: 'Hello' })).data).toMatchObject({
    author_member_id: own.author_member_id,
    created_by: colleague.user!.id,
  })
  // Writing didn't make her a member: it is still the coach and two clients.
  expect((await owner.get(`/groups/${group.id}/members`)).data).toHaveLength(3)

  const byBoris = { group_id: group.id, org_id: orgId, author_member_id: members[1].id, author_client_id: boris.id }
  const { id } = store.insert(groupPosts, { ...byBoris, body: 'Hi', is_pinned: false })
  // Not even the owner may change a member's words; pinning the same post is allowed and leaves
  // its text alone.
  expect((await owner.patch(`/group-posts/${id}`, { body: 'Bye' })).status).toBe(403)
  expect((await owner.patch(`/group-posts/${id}`, { is_pinned: true })).data).toMatchObject({
    body: 'Hi',
    is_pinned: true,
  })
  // The coach's own membership can't be removed: the posts of colleagues without one are signed
  // with it.
  expect((await owner.delete(`/group-members/${own.author_member_id}`)).status).toBe(403)
})

test('files go with what showed them: resources, stories after a day, and groups', async () => {
  const { server, owner, orgId, group, store } = await community()
  // Puts a small file straight into storage; the tests then refer to it by its public address.
  const upload = (name: string) =>
    server.files.save(store, { name, type: 'image/png', bytes: new Uint8Array(5) }, { org_id: orgId, folder: 'group' })
  const [map, dawn, plan] = ['map.png', 'dawn.png', 'plan.png'].map(upload)
  const urlOf = (one = map!) => server.files.publicUrl(one)
  const inGroup = { group_id: group.id }
  const resource = await owner.post('/group-resources', { ...inGroup, name: 'Map', file_url: urlOf(map) })
  await owner.post('/group-resources', { ...inGroup, name: 'Plan', file_url: urlOf(plan) })
  await owner.post('/group-stories', { ...inGroup, media_type: 'photo', media_url: urlOf(dawn) })
  // Names of the files that are still kept, whichever record uses them.
  const left = () => store.list(uploads).map((one) => one.original_name)

  await owner.delete(`/group-resources/${resource.data.id}`)
  // Deleting a resource can be undone. The deletions are forgotten here with a clock one day
  // ahead, and only then is the map expected to be gone.
  await forgetDeletions(server.jobContext(new Date(Date.now() + 86_400_000)))
  expect(left()).toEqual(['dawn.png', 'plan.png'])
  // The job takes its time from the context, so hours can pass without waiting.
  const context = (hours: number) => ({ store, files: server.files, now: new Date(Date.now() + hours * 3_600_000) })
  // Stories last 24 hours: at 23 the picture is still there, at 25 it is gone.
  await removeOldStories(context(23))
  expect(left()).toContain('dawn.png')
  await removeOldStories(context(25))
  expect(left()).toEqual(['plan.png'])
  await owner.delete(`/groups/${group.id}`)
  // The plan was shared as a resource of the group, so deleting the group is enough to remove its
  // file.
  expect(left()).toEqual([])
})

test('a group links to programs and library files of its own practice, for as long as they exist', async () => {
  const { server, owner, stranger, orgId, group, store } = await community()
  // Makes a program and a library file in the person's own practice, unless another is named.
  const inPractice = async (person: typeof owner, org_id = person.orgId) => {
    const upload = server.files.save(
      store,
      { name: 'Map.csv', type: 'text/csv', bytes: new Uint8Array(7) },
      { org_id, folder: 'content', uploaded_by: person.user?.id },
    )
    const program = await person.post('/programs', { org_id, name: 'Base' })
    const file = await person.post('/content-files', { org_id, name: 'Map.csv', storage_path: upload.id })
    return { program: program.data.id, file: file.data.id }
  }
  const [own, foreign] = [await inPractice(owner), await inPractice(stranger)]
  const link = (id: string) => owner.patch(`/groups/${group.id}`, { linked_program_id: id })
  const share = (id: string) => owner.post('/group-resources', { group_id: group.id, name: 'Map', content_file_id: id })
  // The owner uses ids that exist, but in the stranger's practice. Both answer 404, like ids that
  // don't exist.
  expect([(await link(foreign.program)).status, (await share(foreign.file)).status]).toEqual([404, 404])
  expect([(await link(own.program)).status, (await share(own.file)).status]).toEqual([200, 200])

  await owner.delete(`/programs/${own.program}`)
  await owner.delete(`/content-files/${own.file}`)
  // The two links end differently: a deleted program leaves the group with an empty link, a
  // deleted file takes the resource with it.
  expect((await owner.get(`/groups?org_id=${orgId}`)).data).toMatchObject([{ linked_program_id: null }])
  expect((await owner.get(`/groups/${group.id}/resources`)).data).toEqual([])
})

test('points are given to members of the group, in one step', async () => {
  const { owner, stranger, restricted, group, members } = await community()
  const entry = (member_id: string) => ({ group_id: group.id, member_id, points: 5, reason: 'Effort' })
  const both = members.map((member: { id: string }) => entry(member.id))
  expect((await owner.post('/group-points', { points: both })).data).toHaveLength(2)
  // The first entry is valid, the second names nobody. The whole request fails, and the list below
  // still has exactly the two entries from before.
  expect((await owner.post('/group-points', { points: [both[0], entry('nobody')] })).status).toBe(404)
  expect((await owner.get(`/groups/${group.id}/points`)).data).toMatchObject([{ is_auto: false }, { points: 5 }])
  // Both clients have points, but the restricted coach sees only Anna's entry.
  expect((await restricted.get(`/groups/${group.id}/points`)).data).toHaveLength(1)
  expect((await stranger.post('/group-points', both[0])).status).toBe(404)
})

test('who is taken out of a group and comes back has their points, also those of a challenge that has ended meanwhile', async () => {
  const { owner, group, members, anna, orgId } = await community()
  const [member] = members
  const today = new Date().toISOString().slice(0, 10)
  const rule = { key: 'steps_hit', type: 'auto', points: 10 }
  // Began three days ago and has no last day, so the steps of two days ago count.
  const challenge = {
    challenge_active: true,
    challenge_start_date: shiftIsoDate(today, -3),
    challenge_rules_json: [rule],
  }
  await owner.patch(`/groups/${group.id}`, challenge)
  const entries = [{ metric_key: 'sys-steps', recorded_date: shiftIsoDate(today, -2), value: 12_000 }]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  await owner.post('/group-points', { group_id: group.id, member_id: member.id, points: 5, reason: 'Effort' })
  const score = async () => {
    const points: GroupPointsEntry[] = (await owner.get(`/groups/${group.id}/points`)).data
    // Adds up the entries under the membership's first id. After she comes back the sum is right
    // only if her new membership has the same id.
    return points.filter(({ member_id }) => member_id === member.id).reduce((sum, one) => sum + one.points, 0)
  }
  // 10 for the steps and 5 given by hand.
  expect(await score()).toBe(15)
  await owner.delete(`/group-members/${member.id}`)
  expect(await score()).toBe(0)
  // The challenge ends while she is out of the group, so her points can't depend on being a member
  // at that moment.
  await owner.patch(`/groups/${group.id}`, { challenge_active: false })
  await owner.post('/group-members', { group_id: group.id, org_id: orgId, client_id: anna.id })
  expect(await score()).toBe(15)
})

test('a challenge scores what its members log on its days, with a bonus for days in a row', async () => {
  const { server, owner, restricted, store, group, anna, boris, orgId } = await community()
  // The challenge below runs from 2 to 20 March, so it is switched on five days after its end.
  server.now = () => new Date('2026-03-25T12:00:00Z')
  const day = (date: number) => `2026-03-${String(date).padStart(2, '0')}`
  // The keys of `values` are days of the month. `Object.entries` gives them as text, hence the
  // `+date`.
  const record = (client: { id: string }, metric_key: string, values: Record<number, number>) =>
    owner.post(`/clients/${client.id}/metric-entries/upsert`, {
      entries: Object.entries(values).map(([date, value]) => ({ metric_key, recorded_date: day(+date), value })),
    })
  const own = { client_id: anna.id, org_id: orgId }
  // Around a target of 8000: exactly 8000 on the 2nd counts, 7999 on the 5th doesn't. The 1st and
  // the 21st lie outside the challenge.
  await record(anna, 'sys-steps', { 1: 9000, 2: 8000, 3: 9000, 4: 9000, 5: 7999, 6: 9000, 21: 9000 })
  await record(boris, 'sys-steps', { 9: 9000 })
  // Some count them as a habit. What was measured holds.
  for (const [date, value] of [
    [5, 9000],
    [10, 8000],
    [11, 7999],
    [21, 9000],
  ] as const)
    store.insert(habitEntries, {
      ...own,
      habit_key: 'sys-step-goal',
      recorded_date: day(date),
      value,
      completed: true,
    })
  // The goal below is 2000 kcal: 2100 still hits it, 2101 is too much. Only the 3rd has all macros
  // as well, so it earns "logged" without the target, and the 2nd the reverse.
  await record(anna, 'sys-calories', { 2: 2100, 3: 2101 })
  for (const macro of ['sys-protein', 'sys-carbs', 'sys-fats']) await record(anna, macro, { 3: 100 })
  store.insert(targetVersions, {
    ...own,
    kind: 'nutrition',
    effective_date: day(1),
    values: { calories: 2000 },
  } as never)
  // Two workouts on one day, which earn the 10 points once.
  for (const hour of ['08', '10'])
    await owner.post('/workout-logs', { ...own, completed_at: `${day(7)}T${hour}:00:00Z` })
  // Half past eleven in the morning in Greenwich is the next day for her.
  for (const [due, time] of [
    [8, '10:30'],
    [15, '11:30'],
  ] as const) {
    // Sent at 10:30 the check-in is still on its due day, the 8th. The one of the 15th, sent at
    // 11:30, arrives on her 16th and earns nothing.
    const { id } = store.insert(formSubmissions, { ...own, submitted_at: `${day(due)}T${time}:00.000Z` } as never)
    const checkIn = { activity_type: 'checkin', scheduled_date: day(due), status: 'completed' }
    store.insert(scheduledActivities, { ...own, ...checkIn, config_json: { submission_id: id } } as never)
  }

  const rule = (key: string, more = {}) => ({ key, type: 'auto', points: 10, ...more })
  // The longer streak stands first: the third day in a row must get 50 %, not 15 % or both.
  const streak_bonus = [
    { days: 3, bonus_pct: 50 },
    { days: 2, bonus_pct: 15 },
  ]
  const challenge = {
    challenge_start_date: day(2),
    challenge_end_date: day(20),
    challenge_rules_json: [
      rule('steps_hit', { target_value: 8000, streak_bonus }),
      ...['nutrition_logged', 'nutrition_targets_hit', 'workout_done', 'checkin_done'].map((key) => rule(key)),
    ],
  }
  // One line for an entry: day, rule and points. By default it is read as the restricted coach,
  // who sees only Anna's.
  const scored = async (person = restricted) =>
    (await person.get(`/groups/${group.id}/points`)).data.map(
      (entry: GroupPointsEntry) => `${entry.created_at.slice(8, 10)} ${entry.rule_key} ${entry.points}`,
    )
  await owner.patch(`/groups/${group.id}`, challenge)
  // The rules are stored, but the challenge isn't on yet.
  expect(await scored()).toEqual([])

  await owner.patch(`/groups/${group.id}`, { challenge_active: true })
  // Each rule from the day on which it was first met. The steps of 2, 3, 4, 6 and 10 March: 10 + 11.5 + 15 + 10 + 10.
  expect(await scored()).toEqual([
    '02 steps_hit 56.5',
    '02 nutrition_targets_hit 10',
    '03 nutrition_logged 10',
    '07 workout_done 10',
    '08 checkin_done 10',
  ])
  // The owner also sees Boris, whose 9000 steps on the 9th are worth 10 points.
  expect(await scored(owner)).toContain('09 steps_hit 10')

  // Over, but not forgotten; and nothing counts twice when it goes on.
  const before = await scored(owner)
  await owner.patch(`/groups/${group.id}`, { challenge_active: false })
  expect(await scored(owner)).toEqual(before)
  await owner.patch(`/groups/${group.id}`, { challenge_active: true })
  expect(await scored(owner)).toEqual(before)
})

test('switched on again, a challenge follows from the logs and rules of now; the next one begins without its points', async () => {
  const { server, owner, store, orgId, group, members, anna } = await community()
  const day = (date: number) => `2026-03-${String(date).padStart(2, '0')}`
  // Sets the server's clock to eight in the morning, Greenwich time, on a day of March.
  const liveOn = (date: number) => (server.now = () => new Date(`${day(date)}T08:00:00Z`))
  const set = (challenge: object) => owner.patch(`/groups/${group.id}`, challenge)
  const rules = (points: number) => ({ challenge_rules_json: [{ key: 'steps_hit', type: 'auto', points }] })
  const walk = (recorded_date: string, value: number) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: [{ metric_key: 'sys-steps', recorded_date, value }],
    })
  // Gives points by hand, one second after the moment that `liveOn` sets, so they come after a
  // switch made on the same day.
  const award = (date: number, points: number) => {
    const entry = { org_id: orgId, group_id: group.id, member_id: members[0].id, points, reason: 'Effort' }
    const byHand = { rule_key: null, awarded_by: null, is_auto: false, created_at: `${day(date)}T08:00:01.000Z` }
    store.insert(groupPoints, { ...entry, ...byHand })
  }
  const scored = async () =>
    (await owner.get(`/groups/${group.id}/points`)).data.map((entry: GroupPointsEntry) => entry.points)

  // Dates the group back to 1 March, so that it is older than the days the test is about.
  store.update(groups, group.id, { created_at: `${day(1)}T08:00:00.000Z` })
  liveOn(5)
  for (const date of [1, 3, 4]) await walk(day(date), 12_000)
  await set({ challenge_active: true, ...rules(10) })
  // Without a start date the challenge begins on the 5th, when it is switched on. The steps of the
  // 1st, 3rd and 4th came before.
  expect(await scored()).toEqual([])
  await walk(day(5), 12_000)
  award(5, 1)
  expect(await scored()).toEqual([1, 10])

  // The earlier start brings in the 3rd and 4th: with the 5th that makes three days of 10.
  await set({ challenge_start_date: day(3) })
  await set({ challenge_active: false })
  await walk(day(4), 500)
  // The 4th was corrected to 500 steps after the challenge was switched off. Its result stays as
  // it was at that moment, 30.
  expect(await scored()).toEqual([30, 1])
  await set({ challenge_active: true, ...rules(20) })
  // On again, it is worked out anew: the 4th no longer counts and a day is worth 20, so the 3rd
  // and 5th give 40.
  expect(await scored()).toEqual([40, 1])
  await set({ challenge_active: false })
  // Switched off a second time, the new result replaces the 30 instead of being added to it.
  expect(await scored()).toEqual([40, 1])

  liveOn(20)
  await set({ challenge_active: true, challenge_start_date: day(23) })
  // A start on the 23rd, after the last challenge, makes a new one: neither its 40 nor the point
  // given by hand is carried over.
  expect(await scored()).toEqual([])
  award(20, 7)
  await set({ challenge_start_date: day(24) })
  // The 7 points were given while the new challenge was still to come. Moving its start by a day
  // doesn't make yet another one, so they stay.
  expect(await scored()).toEqual([7])

  // Nobody has to switch off a challenge that ended long ago for its points to last.
  await walk('2025-01-10', 12_000)
  await set({ challenge_start_date: '2025-01-01', challenge_end_date: '2025-01-31' })
  // The walk of 10 January earns 20 under the rules of now. The points given by hand, 1 and 7,
  // came after the new start and are back as well.
  expect(await scored()).toEqual([20, 1, 7])
})

test('a challenge begins when it is first on, not when it is switched on again, whether it has rules or not', async () => {
  const { server, owner, group, members, anna } = await community()
  const now = Date.now()
  // Counts from one fixed moment, so the steps between the days are exact.
  const daysLater = (days: number) => (server.now = () => new Date(now + days * 86_400_000))
  const turn = (challenge_active: boolean) => owner.patch(`/groups/${group.id}`, { challenge_active })
  const scored = async () =>
    (await owner.get(`/groups/${group.id}/points`)).data.map((entry: GroupPointsEntry) => entry.points)

  await turn(true)
  await owner.post('/group-points', { group_id: group.id, member_id: members[0].id, points: 5, reason: 'Effort' })
  daysLater(3)
  await turn(false)
  await turn(true)
  // If switching on again moved the start to the third day, the 5 points of the first would be
  // lost.
  expect(await scored()).toEqual([5])

  // Its rules were written while it was off, and she walked before anybody was told of it.
  const challenge_rules_json = [{ key: 'steps_hit', type: 'auto', points: 10 }]
  const next = (await owner.post('/groups', { org_id: group.org_id, name: 'Walkers', challenge_rules_json })).data
  await owner.post('/group-members', { group_id: next.id, client_id: anna.id })
  // The fourth day lies after the group was made on the third, but before the challenge is
  // switched on on the ninth.
  const recorded_date = new Date(now + 4 * 86_400_000).toISOString().slice(0, 10)
  const entries = [{ metric_key: 'sys-steps', recorded_date, value: 12_000 }]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  daysLater(9)
  await owner.patch(`/groups/${next.id}`, { challenge_active: true })
  // It begins on the ninth day, so the earlier steps earn nothing although the rules existed by
  // then.
  expect((await owner.get(`/groups/${next.id}/points`)).data).toEqual([])
})

test('a last day that is set while a challenge is switched off counts for its ranking, the days of the next one don’t', async () => {
  const { owner, orgId, anna } = await community()
  // Days counted from today in the client's time zone, which may differ from the date in
  // Greenwich.
  const day = (from: number) => shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), from)
  const entries = [-5, -4, -3, -2, -1].map((from) => ({
    metric_key: 'sys-steps',
    recorded_date: day(from),
    value: 12_000,
  }))
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const rule = { key: 'steps_hit', type: 'auto', points: 10 }
  // Makes a group whose challenge has been running for five days, then ends it. The changes go in
  // the same request as the switch, so the server has to tell which of the two challenges the new
  // dates are for.
  const endedWith = async (changes: object, challenge_rules_json = [rule]) => {
    const challenge = { challenge_active: true, challenge_start_date: day(-5), challenge_rules_json }
    const group = (await owner.post('/groups', { org_id: orgId, name: 'Walkers', ...challenge })).data
    await owner.post('/group-members', { group_id: group.id, client_id: anna.id })
    await owner.patch(`/groups/${group.id}`, { ...changes, challenge_active: false })
    return (await owner.get(`/groups/${group.id}/points`)).data.map((entry: GroupPointsEntry) => entry.points)
  }
  // Five days of 10 points.
  expect(await endedWith({})).toEqual([50])
  // The new last day cuts the challenge that is ending: the days -5, -4 and -3 remain.
  expect(await endedWith({ challenge_end_date: day(-3) })).toEqual([30])
  // Both dates lie ahead and so describe the next challenge. The one that ends keeps its full
  // result.
  expect(await endedWith({ challenge_start_date: day(10), challenge_end_date: day(40) })).toEqual([50])
  // The same rule listed twice gives two entries; they aren't merged by their key.
  expect(await endedWith({}, [rule, rule])).toEqual([50, 50])
})

test('what a coach gives on the last evening of a challenge is not of the next one, though it is morning in Greenwich', async () => {
  const { server, owner, store, group, members } = await community()
  const liveOn = (moment: string) => (server.now = () => new Date(moment))
  const set = (challenge: object) => owner.patch(`/groups/${group.id}`, challenge)
  // `entry` is declared further down. That works because `award` is first called after it has its
  // value.
  const award = (points: number, created_at: string) =>
    store.insert(groupPoints, { ...entry, points, reason: 'Effort', created_at })
  const byHand = { rule_key: null, awarded_by: null, is_auto: false }
  const entry = { org_id: group.org_id, group_id: group.id, member_id: members[0].id, ...byHand }
  const given = async () =>
    (await owner.get(`/groups/${group.id}/points`)).data.map((one: GroupPointsEntry) => one.points)

  changeCoachSettings(store, owner.user!.id, { time_zone: 'America/New_York' })
  liveOn('2026-03-01T15:00:00Z')
  await set({ challenge_active: true, challenge_start_date: '2026-03-01' })
  // 01:00 on 1 April in Greenwich is 21:00 on 31 March in New York; the 05:00 of the next award is
  // 01:00 on 1 April there.
  award(30, '2026-04-01T01:00:00.000Z')
  award(5, '2026-04-01T05:00:00.000Z')
  liveOn('2026-04-01T15:00:00Z')
  expect(await given()).toEqual([30, 5])
  await set({ challenge_start_date: '2026-04-01' })
  // The new challenge starts on the coach's 1 April. The 30 points belong to the evening before;
  // judged by the date in Greenwich they would have stayed.
  expect(await given()).toEqual([5])
})

test('every member writes in a group; the group and its members are for those who manage clients', async () => {
  const { assistant, orgId, group, members, post, anna } = await community()
  // The assistant can see the group, so the refusals are 403 and not 404.
  const refused = [
    await assistant.post('/groups', { org_id: orgId, name: 'Own' }),
    await assistant.delete(`/groups/${group.id}`),
    await assistant.post('/group-members', { group_id: group.id, client_id: anna.id }),
    await assistant.patch(`/group-members/${members[0].id}`, { role: 'moderator' }),
    await assistant.delete(`/group-members/${members[0].id}`),
  ]
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403, 403, 403])
  const own = await assistant.post('/group-posts', { group_id: group.id, body: 'Hello' })
  // The membership whose role the assistant couldn't change above was a client's; here it is the
  // coach's, and only the moment of the last look is sent, which is allowed.
  const allowed = [
    own,
    await assistant.post('/group-comments', { post_id: (await post('News')).id, body: 'Good' }),
    await assistant.patch(`/group-members/${own.data.author_member_id}`, { last_seen_at: new Date().toISOString() }),
  ]
  expect(allowed.map(({ status }) => status)).toEqual([200, 200, 200])
})

test('who sees only some members gets no id of the others, and can’t delete their group', async () => {
  const { owner, restricted, store, orgId, group, members, post, boris } = await community()
  // Boris's membership, whose client the restricted coach isn't assigned to.
  const hidden = members[1]
  const reaction = { target_type: 'post' as const, target_id: (await post('News')).id, emoji: '🔥' }
  // Goes straight into the store, since the toggle would react as the coach. The post itself is a
  // coach's, so it isn't the post that hides the reaction.
  store.insert(groupReactions, { ...reaction, org_id: orgId, group_id: group.id, member_id: hidden.id })
  await owner.post('/group-points', { group_id: group.id, member_id: hidden.id, points: 5, reason: 'Effort' })
  for (const part of ['members', 'reactions', 'points']) {
    // Searches the whole answer as text, so an id would be found however deep it is nested.
    const seenBy = async (person: typeof restricted) =>
      JSON.stringify((await person.get(`/groups/${group.id}/${part}`)).data)
    // The owner's answer must contain the id, or the check on the next line would pass on an empty
    // list.
    expect(await seenBy(owner)).toContain(hidden.id)
    expect(await seenBy(restricted)).not.toMatch(new RegExp(`${hidden.id}|${boris.id}`))
  }
  // Deleting the group would also delete a member whom the caller can't see. Once that member is
  // removed, the same request succeeds.
  expect((await restricted.delete(`/groups/${group.id}`)).status).toBe(403)
  await owner.delete(`/group-members/${hidden.id}`)
  expect((await restricted.delete(`/groups/${group.id}`)).status).toBe(200)
})
