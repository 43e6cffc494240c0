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
