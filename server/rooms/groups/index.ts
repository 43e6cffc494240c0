/*
 * Manages a practice's groups, including their points challenges and linked programs, and tells a
 * coach which groups hold unread posts. The resource declaration hangs its checks on the steps of
 * a write: a change is vetted against the stored group first, and that same comparison decides
 * whether points are settled and a new challenge is stamped. Reading adds what isn't stored,
 * namely a member count that depends on the caller. The unread route writes nothing; it compares
 * posts with the caller's last looks.
 */
import { z } from 'zod'
import { GRADIENT } from '@/lib/groups/covers'
import { type Call, route } from '../../app'
import { forbidden, notFound } from '../../errors'
import { freeForm, isoDay, link, typedNumber } from '../../fields'
import { organisationAsked, resource } from '../../resource'
import type { Store } from '../../store'
import { programs } from '../program/records'
import { addCoach, countMembersSeen, isOfSeen, lastLooks, membersSeen } from './members'
import { storeEarnedPoints } from './points'
import { dayFinderOf, firstDayOf, type GroupRow, groupMembers, groupPoints, groupPosts, groups } from './records'
import './feed'

/**
 * Loose, so that keys not named here survive parsing; the inner streak_bonus objects are strict
 * about this and drop theirs.
 */
const pointsRule = z.looseObject({
  key: z.string(),
  label: z.string().optional(),
  points: z.number().min(-100_000).max(100_000),
  target_value: typedNumber.optional(),
  streak_bonus: z.array(z.object({ days: typedNumber, bonus_pct: z.number().min(0).max(10_000) })).optional(),
})

resource<GroupRow>({
  path: '/groups',
  of: groups,
  write: 'can_manage_clients',
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the group a name.').max(200),
    description: z.string().max(5000).nullish(),
    type: z.enum(['Community', 'Program', 'Challenge']).default('Community'),
    cover_image_url: z.union([z.string().max(2000).regex(GRADIENT), link]).nullish(),
    challenge_active: z.boolean().default(false),
    challenge_rules_json: freeForm(100, z.array(pointsRule).max(100)).default([]),
    linked_program_id: z.string().max(200).nullish(),
    challenge_start_date: isoDay.nullish(),
    challenge_end_date: isoDay.nullish(),
  }),
  notStored: ['group_members'],
  present: (found, call) => {
    // Visibility is worked out from the first group's organisation, so all groups in one call must
    // belong to the same practice.
    const counts = countMembersSeen(call, found)
    const isThere = linkedPrograms(call, found)
    return found.map((group) => ({
      ...group,
      // The program may have been deleted since.
      linked_program_id: isThere(group) ? group.linked_program_id : null,
      group_members: [{ count: counts.get(group.id) ?? 0 }],
    }))
  },
  beforeWrite: (changes, call, before) => {
    const orgId = before?.org_id ?? changes.org_id!
    const linked_program_id = changes.linked_program_id
    // An unchanged link isn't checked again, so a group whose program was deleted can still be
    // edited.
    const isNew = linked_program_id && linked_program_id !== before?.linked_program_id
    const linking = { org_id: orgId, linked_program_id }
    if (isNew && !linkedPrograms(call, [linking])(linking)) throw notFound('Program')
    if (before?.challenge_active && changes.challenge_active === false) {
      // A last day that is corrected at the same time counts, the days of the next challenge don't.
      const stillOn = { ...changes, challenge_active: true }
      // startsAnother returns false for an inactive challenge, hence stillOn. Say it began on 1
      // March and is switched off on 10 March: with a new end date the points are settled by the
      // merged dates, with a new start of 1 April by the old ones.
      storeEarnedPoints(call, startsAnother(stillOn, call, before) ? before : { ...before, ...stillOn })
    }
    return startsAnother(changes, call, before) ? { ...changes, challenge_set_at: call.now.toISOString() } : changes
  },
  // Without a membership of their own nobody could post the first word.
  afterWrite: (group, call, before) => {
    if (!before) addCoach(call.store, group, call.user!.id)
  },
  beforeRemove: (group, call) => {
    // Whoever sees 3 of 5 members is refused here, before anything is deleted.
    if (membersSeen(call, group).length < call.store.count(groupMembers, { group_id: group.id })) {
      throw forbidden('This group has members who are not assigned to you.')
    }
    // The inner call runs first: the records are gone by the time their files are tested for use.
    call.files.removeUnused(call.store, group.org_id, call.store.removeAllOf(group))
  },
})

/** Whether a change makes the group's first challenge, or gives a later first day to one that had begun. */
function startsAnother(changes: Partial<GroupRow>, { store, now }: Call, before?: GroupRow) {
  const after = { ...before, ...changes }
  if (!after.challenge_active) return false
  if (!before || !hadChallenge(store, before)) return true
  const first = firstDayOf(store, before)
  // Begun on 1 March, today the 10th: a start of 1 April makes another challenge, while 25
  // February or an emptied date only corrects this one.
  return first <= dayFinderOf(store, before)(now.toISOString()) && (after.challenge_start_date ?? '') > first
}

/** Those of groups from before `challenge_set_at` was noted are known by their points. */
const hadChallenge = (store: Store, { id, challenge_active, challenge_set_at }: GroupRow) =>
  challenge_active || challenge_set_at || store.count(groupPoints, { group_id: id }) > 0

type Linking = Pick<GroupRow, 'org_id' | 'linked_program_id'>

/** Whether the program that a group is linked to is there, and its own practice's. */
function linkedPrograms({ store }: Call, found: Linking[]) {
  const owners = store.fieldOf(programs, [...new Set(found.flatMap((one) => one.linked_program_id ?? []))], 'org_id')
  // A deleted program has no owner in the map, so it fails just like one of another practice.
  return ({ org_id, linked_program_id: id }: Linking) => Boolean(id) && owners.get(id!) === org_id
}

route('GET', '/groups/unread', (call) => {
  const orgId = organisationAsked(call)
  const found = call.store.list(groups, { org_id: orgId }, { without: ['description', 'challenge_rules_json'] })
  const lastLook = lastLooks(call, orgId)
  const isSeen = isOfSeen(call, orgId)
  const ids = found.map((group) => group.id)
  // One query serves all groups, from the earliest look on. With looks on 1 and 3 May it also
  // fetches a post of 2 May in the second group, which the filter below drops.
  const since = { group_id: ids, created_at: { from: ids.map(lastLook).sort()[0] } }
  const posted = call.store.pick(groupPosts, since, ['group_id', 'created_at', 'created_by', 'author_client_id'])
  // Several coaches may write through one membership, so that doesn't say whose post it is.
  const news = posted.filter(
    (post) =>
      post.created_at! > lastLook(post.group_id) && post.created_by !== call.user!.id && isSeen(post.author_client_id),
  )
  const unread = new Set(news.map((post) => post.group_id))
  return { group_ids: ids.filter((id) => unread.has(id)) }
})
