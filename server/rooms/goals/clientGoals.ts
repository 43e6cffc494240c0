/*
 * Keeps the goals set for a client: one route lists them, and the generic resource creates and
 * removes them. There is no update, so a changed goal is removed and created anew. Before a goal
 * is stored, a hook checks the rules that span several fields, which the schema can't express
 * field by field.
 */
import { z } from 'zod'
import { CARDIO_NOTE_NAME, type ClientGoal } from '@/lib/goals/clientGoals'
import { clientOf } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { typedNumber } from '../../fields'
import { resource } from '../../resource'
import { collection, type Stored } from '../../store'

type ClientGoalRow = Stored<ClientGoal>

export const clientGoals = collection<ClientGoalRow>('client_goals', {
  org: 'org_id',
  client: 'client_id',
  label: 'Goal',
})

route('GET', '/clients/:id/goals', (call) => {
  const client = clientOf(call, call.params.id!)
  return call.store.list(clientGoals, { client_id: client.id })
})

resource<ClientGoalRow>({
  path: '/client-goals',
  of: clientGoals,
  only: ['create', 'remove'],
  fields: z.object({
    client_id: z.string().max(200),
    source_type: z.string().min(1).max(40),
    source_key: z.string().min(1).max(300),
    name: z.string().trim().min(1, 'Please give the goal a name.').max(200),
    // The note on the cardio target is kept here, with its line breaks and blanks.
    unit: z.string().max(20_000).nullable().default(null),
    goal_value: typedNumber,
    goal_operator: z.enum(['gte', 'lte', 'range']).default('gte'),
    goal_max_value: typedNumber.nullable().default(null),
    emoji: z.string().max(20).nullish(),
  }),
  write: 'can_manage_clients',
  undoable: true,
  beforeWrite: (goal) => {
    // The upper end counts only for a range and must lie strictly above the lower one: 5 to 8
    // passes, while 5 to 5 or a missing maximum is refused. With the other operators a maximum is
    // stored unchecked.
    const { goal_operator, goal_value = 0, goal_max_value } = goal
    if (goal_operator === 'range' && (goal_max_value == null || goal_max_value <= goal_value)) {
      throw invalid('goal_max_value', 'Max value must be greater than min.')
    }
    // It would be taken for the cardio note, and go with it.
    if (goal.name === CARDIO_NOTE_NAME && goal.source_key !== 'cardio') {
      throw invalid('name', 'Set cardio in the Cardio row of the daily targets.')
    }
    return goal
  },
})
