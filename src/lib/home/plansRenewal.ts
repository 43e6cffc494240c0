import { pluralize } from '@/lib/base/text'

export type PlanKind = 'training' | 'nutrition'

/** A plan that ends soon, or that ended with nothing after it. */
export interface PlanRow {
  id: string
  client_id: string
  client_name: string
  avatar_url: string | null
  /** The program's or plan's name. */
  name: string
  plan_type: PlanKind
  /** Whole days until the end, for plans that are still running. */
  days_until?: number
  /** Whole days since the end, for plans that have ended. */
  days_ago?: number
  /** What ends is the program's calendar: the weeks after it have no workouts on it. */
  is_calendar?: boolean
}

export interface PlanWithoutEnd {
  plan_id: string
  client_id: string
  client_name: string
  avatar_url: string | null
  name: string
}

export interface PlansRenewal {
  expiring: PlanRow[]
  expired: PlanRow[]
  nutrition_without_end?: { count: number; total: number; clients: PlanWithoutEnd[] } | null
}

export const rowsOfKind = (rows: PlanRow[], kind: PlanKind) => rows.filter((row) => row.plan_type === kind)

/** Everybody with such a plan once, those with a training program first. */
export function peopleWithPlans(rows: PlanRow[]): PlanRow[] {
  const inOrder = [...rowsOfKind(rows, 'training'), ...rowsOfKind(rows, 'nutrition')]
  return inOrder.filter((row, index) => inOrder.findIndex((one) => one.client_id === row.client_id) === index)
}

/** The list that a click on a group of plans leads to. */
export const kindToShow = (rows: PlanRow[]): PlanKind =>
  rowsOfKind(rows, 'training').length > 0 || rowsOfKind(rows, 'nutrition').length === 0 ? 'training' : 'nutrition'

/** "today", "in 1 day", "in 5 days" */
export const endsInText = (days: number) => (days === 0 ? 'today' : `in ${pluralize(days, 'day')}`)

export const endedText = (days: number) => `${pluralize(days, 'day')} ago`
