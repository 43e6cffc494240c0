import { formatGoalNumber } from './targetTexts'

/** A daily number of a client's own, such as 2 fruit. */
export interface ClientGoal {
  id: string
  org_id: string
  client_id: string
  source_type: string
  source_key: string
  name: string
  unit: string | null
  /** The target, or the least of a range. */
  goal_value: number
  goal_operator: GoalOperator
  goal_max_value: number | null
  emoji?: string | null
}

export type GoalOperator = 'gte' | 'lte' | 'range'

export type NewClientGoal = Omit<ClientGoal, 'id'>

/** "2", or "5-10" for a range. */
export const clientGoalRange = ({ goal_value, goal_max_value }: Pick<ClientGoal, 'goal_value' | 'goal_max_value'>) =>
  [goal_value, goal_max_value]
    .filter((value) => value !== null)
    .map((value) => formatGoalNumber(Number(value)))
    .join('-')

/** The note of the cardio target is kept as the unit of a goal with this name, which no list shows. */
export const CARDIO_NOTE_NAME = 'Cardio'

export const isCardioNote = ({ source_type, name }: Pick<ClientGoal, 'source_type' | 'name'>) =>
  source_type === 'custom' && name === CARDIO_NOTE_NAME

export const cardioNoteGoal = (clientId: string, orgId: string, note: string): NewClientGoal => ({
  client_id: clientId,
  org_id: orgId,
  name: CARDIO_NOTE_NAME,
  source_type: 'custom',
  source_key: 'cardio',
  goal_value: 1,
  goal_operator: 'gte',
  goal_max_value: null,
  unit: note,
})

/** Case and the number of blanks don't tell two goals apart. */
export const customGoalKey = (name: string) => `custom-${name.trim().toLowerCase().replace(/\s+/g, '-')}`
