/** What a client wants to reach beside the coaching phases: a line to tick off, or a metric's value. */
export interface ClientOverviewGoal {
  id: string
  org_id: string
  client_id: string
  goal_type: 'text' | 'metric'
  /** A text goal as typed, or the metric's name. */
  title: string
  created_by: string
  /** "yyyy-MM-dd" */
  deadline?: string | null
  metric_key?: string | null
  metric_name?: string | null
  unit?: string | null
  start_value?: number | null
  target_value?: number | null
  is_completed?: boolean
  updated_at: string
}

export type NewClientOverviewGoal = Pick<ClientOverviewGoal, 'org_id' | 'goal_type' | 'title'> &
  Partial<Omit<ClientOverviewGoal, 'id' | 'client_id' | 'updated_at'>>
