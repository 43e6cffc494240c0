/*
 * Keeps an organisation's habits and reads what a client has recorded for them. Habits come in by
 * two ways: coaches create them, marked as not built-in, and members seed those whose key starts
 * with sys-, marked as built-in. Both look for the key within the organisation first, but creating
 * refuses a key that is held, while seeding passes over it.
 */
import { z } from 'zod'
import { clientOf, memberOf } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { typedNumber } from '../../fields'
import { resource } from '../../resource'
import { habitEntries, type OrgHabitRow, orgHabits } from './records'

const habitFields = z.object({
  key: z.string().min(1).max(200),
  name: z.string().trim().min(1, 'Please give the habit a name.').max(200),
  description: z.string().max(2000).nullish(),
  emoji: z.string().max(20).nullish(),
  category: z.string().max(100).nullish(),
  input_mode: z.enum(['boolean', 'numeric']).default('boolean'),
  goal_value: typedNumber.nullish(),
  goal_unit: z.string().max(40).nullish(),
  order_index: typedNumber.optional(),
})

resource<OrgHabitRow>({
  path: '/org-habits',
  of: orgHabits,
  only: ['list', 'create'],
  fields: habitFields,
  notStored: ['is_system'],
  order: ['order_index', 'created_at'],
  write: 'coach',
  // Only a second try changes one that is there: more was typed after a lost answer.
  beforeWrite: (habit, call, before) => {
    const { org_id, key, name } = { ...before, ...habit } as OrgHabitRow
    // The habit's own row is left out by its id, so a second try isn't refused because of itself.
    // For a new habit, before is undefined and a single row with the key is enough to refuse.
    if (call.store.list(orgHabits, { org_id, key }).some(({ id }) => id !== before?.id))
      throw invalid('name', `There is already a habit called "${name}".`)
    return { ...habit, is_system: false }
  },
})

const seedBody = z.object({
  habits: z
    .array(
      habitFields.extend({
        org_id: z.string(),
        key: z.string().startsWith('sys-'),
        order_index: typedNumber.default(0),
      }),
    )
    .max(100),
})

/** Brings in built-in habits that the organisation lacks. */
route('POST', '/org-habits/seed', 'member', (call) => {
  for (const habit of seedBody.parse(call.body).habits) {
    // Each habit names its own organisation, so membership is checked for each one before its
    // insert.
    memberOf(call, habit.org_id)
    // Counted afresh on each turn: when a request holds the same key twice for one organisation,
    // the second finds the first and is skipped.
    const isHeld = call.store.count(orgHabits, { org_id: habit.org_id, key: habit.key }) > 0
    if (!isHeld) call.store.insert(orgHabits, { ...habit, is_system: true })
  }
  return null
})

route('GET', '/clients/:id/habit-entries', (call) => {
  const client = clientOf(call, call.params.id!)
  // An empty from or to becomes undefined, as if it had been left out, and not an empty string as
  // a bound.
  const recorded_date = { from: call.query.from || undefined, to: call.query.to || undefined }
  return call.store.list(habitEntries, { client_id: client.id, recorded_date }, { order: 'recorded_date' })
})
