import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { coachingPhases } from '../rooms/goals/phases'
import type { SeededPerson } from './clients'
import type { Aim } from './people'
import type { Practice } from './practice'

const PLANNED_WEEKS = 16
/** A phase that already runs longer was planned for longer, in whole months. */
const plannedFor = (weeks: number) => Math.max(PLANNED_WEEKS, Math.ceil((weeks + 2) / 4) * 4)

/** What comes before and after the phase that a client came for. */
const BEFORE: Partial<Record<Aim, string>> = { fat_loss: 'maintenance', gaining: 'health', contest_prep: 'gaining' }
const AFTER: Partial<Record<Aim, string>> = {
  fat_loss: 'maintenance',
  contest_prep: 'reverse_diet',
  gaining: 'fat_loss',
}

/** The coaching phases of each client: one that runs, for some one that is over and one that is planned. */
export function seedPhases(practice: Practice) {
  for (const person of practice.people.filter((one) => one.story !== 'lead')) seedPhasesOf(practice, person)
}

function seedPhasesOf({ store, orgId, today }: Practice, person: SeededPerson) {
  const { clientId, aim, startDay, weeks, story } = person
  const add = (phase_type: string, start_date: string, more: object) =>
    store.insert(coachingPhases, {
      client_id: clientId,
      org_id: orgId,
      phase_type,
      custom_label: null,
      notes: null,
      goal: null,
      planned_weeks: PLANNED_WEEKS,
      status: 'active',
      start_date,
      end_date: null,
      target_json: null,
      created_at: `${start_date}T08:00:00.000Z`,
      ...more,
    })

  const before = weeks > PLANNED_WEEKS ? BEFORE[aim] : undefined
  const start = before ? shiftIsoDate(startDay, 7 * (weeks - PLANNED_WEEKS + 2)) : startDay
  if (before) {
    const end_date = shiftIsoDate(start, -1)
    add(before, startDay, { status: 'completed', end_date, planned_weeks: weeks - PLANNED_WEEKS + 2 })
  }
  const isOver = story === 'archived'
  const planned_weeks = before ? PLANNED_WEEKS : plannedFor(weeks)
  add(aim, start, isOver ? { status: 'completed', end_date: person.lastDay } : { planned_weeks })
  const after = isOver ? undefined : AFTER[aim]
  const next = shiftIsoDate(start, 7 * planned_weeks)
  if (after && next > toIsoDate(today)) add(after, next, { status: 'projected', planned_weeks: 8 })
}
