/*
 * Puts each kind of record in a table through the same scenario over the server's routes:
 * refusals, creation, reading, change and deletion. The table holds only paths and bodies with `$`
 * placeholders; the test first makes the records they refer to, gathers the ids in `ids` and fills
 * them in before the requests. The steps depend on their order, because the count taken at the
 * start is compared again after the refusals, after the creation and after the deletion. An empty
 * or absent entry in the table switches off the steps that would need it.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { type Person, practice } from './testing'

/** A kind of record as the screens use it. In texts `$org`, `$client` and names from `needs` stand for ids. */
interface Kind {
  /** Where the records are listed, and where new ones go unless `create` says otherwise. */
  list: string
  /**
   * Needed where the POST goes elsewhere than the list, as with `/tags?org_id=$org` for reading
   * and `/tags` for creating.
   */
  create?: string
  /** Where one is changed and deleted: "" when the server offers neither. */
  one: string
  /** Records that must be there first, each made by a request: name, path, body. */
  needs?: [string, string, object][]
  /**
   * Must be acceptable as it stands: `wrong` is laid over it, and a 422 proves something only when
   * nothing but `wrong` can cause it.
   */
  body: object
  /** Nothing for records that are only made and deleted. */
  change?: object
  /**
   * Laid over `body` for the creation and over `change` for the update, so it names just the bad
   * field, and that field has to be refused in both.
   */
  wrong: object
  /** Belongs to a client whom the restricted member may not see. */
  ofClient?: boolean
}

const named = { name: 'First' }
/**
 * A name of one space has length 1, so it is refused only where the server trims before it
 * measures.
 */
const renamed = { change: { name: 'Second' }, wrong: { name: ' ' } }
/**
 * `ofOrg('/tags')` lists at `/tags?org_id=$org`, creates at `/tags` and changes at `/tags/$id`.
 * `more` is spread last and replaces whole entries: `change: undefined` there takes away the
 * default change, and with it the PATCH steps.
 */
const ofOrg = (path: string, body: object = named, more: Partial<Kind> = {}): Kind => ({
  list: `${path}?org_id=$org`,
  create: path,
  one: `${path}/$id`,
  body: { org_id: '$org', ...body },
  ...renamed,
  ...more,
})
/**
 * Has no `create`, so new records are posted to `list`. The client stands in the path and need not
 * be repeated in the body.
 */
const ofClient = (path: string, body: object, more: Partial<Kind>): Kind => ({
  list: `/clients/$client/${path}`,
  one: `/clients/$client/${path}/$id`,
  body,
  ofClient: true,
  ...renamed,
  ...more,
})

const program: [string, string, object] = ['program', '/programs', { org_id: '$org', name: 'Base' }]
/**
 * Its path uses `$program`, so `program` has to come before it in `needs`. A name without an id
 * yet is left as text, and the request would go to a path with a literal `$program`.
 */
const programPhase: [string, string, object] = ['phase', '/programs/$program/phases', { name: 'Block' }]
const group: [string, string, object] = ['group', '/groups', { org_id: '$org', name: 'Runners' }]
const form: [string, string, object] = ['form', '/forms', { org_id: '$org', name: 'Goals', category: 'intake' }]
const workout: [string, string, object] = ['workout', '/workout-sessions', { org_id: '$org', name: 'Legs' }]
const plan: [string, string, object] = ['plan', '/client-plans', { client_id: '$client', start_date: '2026-03-02' }]
const diet: [string, string, object] = [
  'diet',
  '/clients/$client/nutrition-plans',
  { name: 'Cut', plan_type: 'structured' },
]
const chat: [string, string, object] = ['chat', '/conversations', { type: 'direct', client_id: '$client' }]

/**
 * The keys become the names of the tests. With `one: ''` a test ends once the new record was
 * listed; with `list: ''` the checks on lists are skipped and the rest still runs.
 */
const kinds: Record<string, Kind> = {
  client: ofOrg('/clients', { full_name: 'Nina' }, { change: { full_name: 'Nina Ek' }, wrong: { full_name: '' } }),
  'client note': ofClient('notes', { content: 'Sleeps badly' }, { change: { pinned: true }, wrong: { content: ' ' } }),
  'overview goal': ofClient(
    'overview-goals',
    { goal_type: 'text', title: 'Run 10 km' },
    { change: { is_completed: true }, wrong: { goal_type: 'wish' } },
  ),
  tag: ofOrg('/tags', { name: 'VIP', category: 'client' }),
  group: ofOrg('/groups'),
  'group member': {
    needs: [group],
    list: '/groups/$group/members',
    create: '/group-members',
    one: '/group-members/$id',
    body: { group_id: '$group', client_id: '$client', org_id: '$org' },
    change: { role: 'moderator' },
    wrong: { group_id: null },
    ofClient: true,
  },
  'group post': {
    needs: [group],
    list: '/groups/$group/posts',
    create: '/group-posts',
    one: '/group-posts/$id',
    body: { group_id: '$group', org_id: '$org', body: 'Hello' },
    change: { is_pinned: true },
    wrong: { body: ' ' },
  },
  'group comment': {
    needs: [group, ['post', '/group-posts', { group_id: '$group', body: 'Hello' }]],
    list: '/groups/$group/comments',
    create: '/group-comments',
    one: '/group-comments/$id',
    body: { post_id: '$post', body: 'Well done' },
    wrong: { body: '' },
  },
  'group resource': {
    needs: [group],
    list: '/groups/$group/resources',
    create: '/group-resources',
    one: '/group-resources/$id',
    body: { group_id: '$group', name: 'Map', file_url: 'https://maps.example/run' },
    wrong: { file_url: 'javascript:alert(1)' },
  },
  'group story': {
    needs: [group],
    list: '/groups/$group/stories',
    create: '/group-stories',
    one: '',
    body: { group_id: '$group', media_type: 'photo', caption: 'Today' },
    wrong: { media_type: 'hologram' },
  },
  'chat message': {
    needs: [chat],
    list: '/conversations/$chat/messages',
    create: '/chat-messages',
    one: '/chat-messages/$id',
    body: { conversation_id: '$chat', body: 'Hello' },
    wrong: { body: ' ' },
    ofClient: true,
  },
  form: ofOrg('/forms', { name: 'Goals', category: 'intake' }),
  'form assignment': {
    needs: [form],
    list: '/form-assignments?client_id=$client',
    create: '/form-assignments',
    one: '/form-assignments/$id',
    body: { form_id: '$form', client_id: '$client', one_off: true, scheduled_date: '2026-03-04' },
    change: { due_date: '2026-03-05' },
    wrong: { due_date: 'soon' },
    ofClient: true,
  },
  pose: ofOrg('/pose-library'),
  'metric definition': ofOrg('/org-metrics', { key: 'custom-grip', name: 'Grip' }),
  'library item': ofOrg('/coach-library', { kind: 'metric', name: 'Grip' }, { one: '/coach-library/$id?org_id=$org' }),
  'daily log template': ofOrg('/daily-log-templates'),
  activity: {
    list: '/clients/$client/scheduled-activities',
    create: '/scheduled-activities',
    one: '/scheduled-activities/$id',
    body: { client_id: '$client', activity_type: 'photos', scheduled_date: '2026-03-04' },
    change: { status: 'completed' },
    wrong: { scheduled_date: 'soon' },
    ofClient: true,
  },
  'nutrition plan': ofOrg('/nutrition-plans', { name: 'Cut', plan_type: 'structured' }),
  "client's nutrition plan": ofClient(
    'nutrition-plans',
    { name: 'Cut', plan_type: 'structured' },
    { one: '/client-nutrition-plans/$id' },
  ),
  'nutrition plan version': {
    needs: [diet],
    list: '/client-nutrition-plans/$diet/snapshots',
    create: '/nutrition-plan-snapshots',
    one: '/nutrition-plan-snapshots/$id',
    body: { plan_id: '$diet', content_json: { days: [] } },
    wrong: { content_json: 'none' },
    ofClient: true,
  },
  recipe: ofOrg('/recipes'),
  'content folder': ofOrg('/content-folders'),
  program: ofOrg('/programs'),
  'program phase': {
    needs: [program],
    list: '/programs/$program/phases',
    one: '/programs/$program/phases/$id',
    body: named,
    ...renamed,
  },
  'program activity': {
    needs: [program, programPhase],
    list: '/programs/$program/activities',
    one: '/programs/$program/activities/$id',
    body: { phase_id: '$phase', activity_type: 'photos', week_index: 1, day_index: 2 },
    change: { day_index: 3 },
    wrong: { day_index: 9 },
  },
  "client's program": {
    list: '/client-plans?client_id=$client&org_id=$org',
    create: '/client-plans',
    one: '/client-plans/$id',
    body: { client_id: '$client', start_date: '2026-03-02' },
    change: { template_name: 'Base' },
    wrong: { start_date: 'soon' },
    ofClient: true,
  },
  "phase of a client's program": {
    needs: [plan, ['kept', '/client-plans/$plan/phases', { name: 'Stays' }]],
    list: '',
    create: '/client-plans/$plan/phases',
    one: '/client-plans/$plan/phases/$id',
    body: named,
    ...renamed,
    ofClient: true,
  },
  'workout on a day': {
    needs: [workout],
    list: '/clients/$client/client-sessions',
    create: '/client-sessions',
    one: '/client-sessions/$id',
    body: { client_id: '$client', source_workout_session_id: '$workout', scheduled_date: '2026-03-04' },
    change: { scheduled_date: '2026-03-05' },
    wrong: { scheduled_date: 'soon' },
    ofClient: true,
  },
  'rest day': {
    needs: [plan],
    list: '/client-rest-days?client_id=$client',
    create: '/client-rest-days',
    one: '',
    body: { client_id: '$client', client_plan_id: '$plan', date: '2026-03-04' },
    wrong: { date: 'soon' },
    ofClient: true,
  },
  workout: ofOrg('/workout-sessions'),
  'section template': ofOrg('/section-templates'),
  'exercise alias': ofOrg(
    '/exercise-aliases',
    { exercise_id: '$exercise', alias_text: 'Lift' },
    {
      needs: [['exercise', '/exercises', { org_id: '$org', name: 'Press' }]],
      change: undefined,
      wrong: { alias_text: ' ' },
    },
  ),
  'workout log': {
    list: '/clients/$client/workout-logs',
    create: '/workout-logs',
    one: '',
    body: { client_id: '$client', status: 'completed' },
    wrong: { duration_minutes: 'long' },
    ofClient: true,
  },
}

describe('a record is made, read, changed and deleted by those who may, and by nobody else', () => {
  let people: ReturnType<typeof practice>
  beforeEach(() => {
    people = practice()
  })

  test.each(Object.entries(kinds))('%s', async (_name, kind) => {
    const { owner, stranger, restricted, orgId, boris } = people
    // Boris is the client whom the restricted member may not see, so what is made for `$client`
    // must stay hidden from that member.
    const ids: Record<string, string> = { org: orgId, client: boris.id }
    // Goes through JSON to reach placeholders at any depth: with `ids.phase` being `p1`, `{
    // phase_id: '$phase' }` becomes `{ phase_id: 'p1' }`. It can't take undefined, which has no
    // JSON text to replace in.
    const fill = <T>(value: T): T =>
      JSON.parse(JSON.stringify(value).replace(/\$(\w+)/g, (text, name: string) => ids[name] ?? text))
    // One after the other, since a later path or body may use the id of an earlier record. They
    // exist before the count is taken and so don't disturb it.
    for (const [name, path, body] of kind.needs ?? []) ids[name] = (await owner.post(fill(path), fill(body))).data.id

    const create = fill(kind.create ?? kind.list)
    const body = fill(kind.body)
    // A reply holds either an array or an object of arrays; `{ a: [x, y], b: [z] }` counts as
    // three records. A refusal without data counts as none.
    const listed = async (person: Person = owner) => {
      const { status, data } = await person.get(fill(kind.list))
      const records = Array.isArray(data) ? data : Object.values(data ?? {}).flat()
      return { status, records: records as Record<string, unknown>[] }
    }
    // Later counts are relative to this one, as a list may hold records before the test adds its
    // own.
    const before = kind.list ? (await listed()).records.length : 0

    expect((await owner.post(create, { ...body, ...fill(kind.wrong) })).status).toBe(422)
    // Both answers are right for a stranger: 403 where the request names an organisation, 404
    // where it names a client or parent that is hidden from them.
    expect([403, 404]).toContain((await stranger.post(create, body)).status)
    if (kind.ofClient) expect((await restricted.post(create, body)).status).toBe(404)
    // The status alone wouldn't show a record that was stored before the refusal.
    if (kind.list) expect((await listed()).records).toHaveLength(before)

    const reply = await owner.post(create, body)
    expect(reply.body).toMatchObject({ success: true })
    // Some creations may answer with an array; the first record then stands for the reply.
    const made = [reply.data].flat()[0]
    // From here on `$id` can be filled in, which is why `one` is filled only further down. A
    // record without an `id` is addressed by its `key`.
    ids.id = made.id ?? made.key
    if (kind.list) {
      expect((await listed()).records).toHaveLength(before + 1)
      const seen = await listed(stranger)
      // A refusal and an empty list are equally good; only a 200 that brings records fails.
      expect(seen.status === 200 ? seen.records : []).toEqual([])
      // Looks for this one record, because the restricted member may rightly see others in the
      // same list.
      if (kind.ofClient) expect((await listed(restricted)).records.filter((one) => one.id === ids.id)).toEqual([])
    }
    if (!kind.one) return

    const one = fill(kind.one)
    const intruders = kind.ofClient ? [stranger, restricted] : [stranger]
    // Comes before the owner's own change and deletion, so the record exists and a 404 here means
    // hidden, not gone.
    for (const person of intruders) {
      // `change` is sent without `fill`, so an entry in the table can't use placeholders in it.
      if (kind.change) expect([403, 404]).toContain((await person.patch(one, { ...kind.change, org_id: orgId })).status)
      expect([403, 404]).toContain((await person.delete(one)).status)
    }
    if (kind.change) {
      const change = { ...kind.change, org_id: orgId }
      expect((await owner.patch(one, { ...change, ...fill(kind.wrong) })).status).toBe(422)
      expect((await owner.patch(one, change)).data).toMatchObject(kind.change)
      // Reads the change back from the list, as the reply to the PATCH could show values that were
      // not stored.
      if (kind.list) expect((await listed()).records).toContainEqual(expect.objectContaining(kind.change))
    }

    expect((await owner.delete(one)).body).toMatchObject({ success: true, data: null })
    // Back at the first count: the deletion took the new record and no other from the list.
    if (kind.list) expect((await listed()).records).toHaveLength(before)
    // A second deletion finds nothing, so the first one really removed the record.
    expect((await owner.delete(one)).status).toBe(404)
  })
})
