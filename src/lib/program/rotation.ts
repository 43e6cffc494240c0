/** A phase with its program weeks, as the rotation dialog offers it. */
export interface RotationBlock {
  id: string
  name: string
  startWeek: number
  endWeek: number
  workouts: { id: string; name: string; is_optional?: boolean | null }[]
}

export interface RotationPlan {
  phaseId: string
  /** In turn. */
  workoutIds: string[]
  /** Monday 0 to Sunday 6. */
  dayIndexes: number[]
  fromWeek: number
  toWeek: number
}

export interface RotationPlacement {
  week: number
  day: number
  workoutId: string
}

/** Gives the chosen weekdays to the workouts in turn. The turns go on from week to week. */
export function planRotation({ workoutIds, dayIndexes, fromWeek, toWeek }: RotationPlan): RotationPlacement[] {
  const days = dayIndexes.toSorted((a, b) => a - b)
  const placements: RotationPlacement[] = []
  if (workoutIds.length === 0) return placements
  for (let week = fromWeek; week <= toWeek; week++) {
    for (const day of days) {
      placements.push({ week, day, workoutId: workoutIds[placements.length % workoutIds.length]! })
    }
  }
  return placements
}

/** A to Z, then A again. */
export const rotationLetter = (position: number) => String.fromCharCode(65 + (position % 26))
