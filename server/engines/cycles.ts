import type { PhaseSpan } from './calendar'

/** How many workouts a week a program asks for that doesn't say. */
export const DEFAULT_PER_WEEK = 3

export interface TrainingPhase extends PhaseSpan {
  /** The workouts in turn; optional ones take no part. */
  rotation: string[]
  /** How many of them are done in a week. */
  perWeek: number
  /** A cycle is one round through the rotation. For each, the program weeks that it touches. */
  cycles: number[][]
}

/** Without fixed days, so many workouts a week, round after round. */
export function cyclesInOrder({ firstWeek, lastWeek }: PhaseSpan, rotationLength: number, perWeek: number): number[][] {
  const length = Math.max(1, rotationLength)
  const count = Math.max(1, Math.ceil(((lastWeek - firstWeek + 1) * perWeek) / length))
  const weekOfTurn = (turn: number) => Math.min(lastWeek, firstWeek + Math.floor(turn / perWeek))
  return Array.from({ length: count }, (_, cycle) => {
    const [first, last] = [weekOfTurn(cycle * length), weekOfTurn((cycle + 1) * length - 1)]
    return Array.from({ length: last - first + 1 }, (_, index) => first + index)
  })
}

/** On a calendar each workout has its own weeks: the first cycle is the first time of each, and so on. */
export function cyclesOnCalendar(weeksOfWorkouts: number[][]): number[][] {
  const count = Math.max(0, ...weeksOfWorkouts.map((weeks) => weeks.length))
  return Array.from({ length: count }, (_, cycle) => {
    const weeks = new Set(weeksOfWorkouts.flatMap((own) => own[cycle] ?? []))
    return [...weeks].sort((a, b) => a - b)
  })
}
