interface LabelledWorkout {
  workout_type: string
  estimated_minutes?: number | null
  is_optional?: boolean | null
}

/** What there is to say about a workout in a list: "pdf · 45 min", "30 min · optional". */
export function workoutMetaLabel({ workout_type, estimated_minutes, is_optional }: LabelledWorkout): string {
  const isCardio = workout_type === 'cardio'
  const parts = [
    !isCardio && workout_type !== 'structured' && workout_type.replace('_', ' '),
    estimated_minutes && `${estimated_minutes} min`,
    is_optional && 'optional',
  ].filter(Boolean)
  return parts.join(' · ') || (isCardio ? 'cardio' : 'structured')
}
