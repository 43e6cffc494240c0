import type { PhaseSpan } from './calendar'

/** How many workouts a week a program asks for that doesn't say. */
export const DEFAULT_PER_WEEK = 3

/** A cycle is one round through the workouts of a phase, however many weeks that takes. */
export interface TrainingPhase extends PhaseSpan {
  /** The workouts in turn; optional ones take no part. */
  rotation: string[]
  /** How many of them are done in a week. */
  perWeek: number
}

export function cyclesIn({ firstWeek, lastWeek, rotation, perWeek }: TrainingPhase): number {
  const weeks = lastWeek - firstWeek + 1
  return Math.max(1, Math.ceil((weeks * perWeek) / Math.max(1, rotation.length)))
}

/** The program weeks that a cycle touches. */
export function weeksOfCycle({ firstWeek, lastWeek, rotation, perWeek }: TrainingPhase, cycle: number): number[] {
  const length = Math.max(1, rotation.length)
  const first = firstWeek + Math.floor(((cycle - 1) * length) / perWeek)
  const last = Math.min(lastWeek, firstWeek + Math.floor((cycle * length - 1) / perWeek))
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)
}
