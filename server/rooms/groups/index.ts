import { z } from 'zod'
import { GRADIENT } from '@/lib/groups/covers'
import { type Call, route } from '../../app'
import { forbidden, notFound } from '../../errors'
import { freeForm, isoDay, link, typedNumber } from '../../fields'
import { organisationAsked, resource } from '../../resource'
import { programs } from '../program/records'
import { addCoach, lastLook, membersSeen, withAuthors } from './members'
import { storeEarnedPoints } from './points'
import { firstDayOf, type GroupRow, groupMembers, groupPosts, groups } from './records'
import './feed'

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
  present: (found, call) =>
    found.map((group) => ({
      ...group,
      // The program may have been deleted since.
      linked_program_id: linkedProgram(call, group.org_id, group.linked_program_id)?.id ?? null,
      group_members: [{ count: membersSeen(call, group).length }],
    })),
  beforeWrite: (changes, call, before) => {
    const orgId = before?.org_id ?? changes.org_id!
    const programId = changes.linked_program_id
    const isNew = programId && programId !== before?.linked_program_id
    if (isNew && !linkedProgram(call, orgId, programId)) throw notFound('Program')
    if (before?.challenge_active && changes.challenge_active === false) storeEarnedPoints(call, before)
    return startsAnother(changes, call.now, before) ? { ...changes, challenge_set_at: call.now.toISOString() } : changes
  },
  // Without a membership of their own nobody could post the first word.
  afterWrite: (group, call, before) => {
    if (!before) addCoach(call.store, group, call.user!.id)
  },
  beforeRemove: (group, call) => {
    if (membersSeen(call, group).length < call.store.count(groupMembers, { group_id: group.id })) {
      throw forbidden('This group has members who are not assigned to you.')
    }
    call.files.removeUnused(call.store, group.org_id, call.store.removeAllOf(group))
  },
})

/** Whether a change makes the group's first challenge, or gives a later first day to one that had begun. */
function startsAnother(changes: Partial<GroupRow>, now: Date, before?: GroupRow) {
  const after = { ...before, ...changes }
  if (!after.challenge_active) return false
  // The rules stay when a challenge is switched off.
  if (!before?.challenge_active && !before?.challenge_rules_json?.length) return true
  const first = firstDayOf(before)
  return first <= now.toISOString().slice(0, 10) && (after.challenge_start_date ?? '') > first
}

function linkedProgram({ store }: Call, orgId: string, id: string | null | undefined) {
  const program = id ? store.get(programs, id) : undefined
  return program?.org_id === orgId ? program : undefined
}

route('GET', '/groups/unread', (call) => {
  const orgId = organisationAsked(call)
  const unread = call.store.list(groups, { org_id: orgId }).filter((group) => {
    const lastSeen = lastLook(call, group)
    const newer = call.store.list(groupPosts, { group_id: group.id, created_at: { from: lastSeen } })
    // Several coaches may write through one membership, so that doesn't say whose post it is.
    return withAuthors(call, group, newer).some(
      (post) => post.created_at! > lastSeen && post.created_by !== call.user!.id,
    )
  })
  return { group_ids: unread.map((group) => group.id) }
})
