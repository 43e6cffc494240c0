/** A phase of the client's main plan as the client's calendar shows it. */
export interface CalendarPhase {
  id: string
  name: string
  durationWeeks: number
  notes: string
  workouts: CalendarPhaseWorkout[]
}

export interface CalendarPhaseWorkout {
  id: string
  name: string
  workout_type: string | null
  estimated_minutes: number | null
  tags_json: unknown[] | null
  is_optional: boolean
}
