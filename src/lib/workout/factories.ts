/*
 * Builds the records that editing starts from: an empty workout, sections, groups and rows, plus
 * copies of rows and the starting values of timed sections. The larger builders rest on the
 * smaller ones: a section brings its first group, and a rest is a plain group with seconds added.
 * Each call makes new objects and takes new ids, so results can be edited without touching each
 * other.
 */
import { newId } from '@/lib/base/ids'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, TimedProtocol, TimedSettings, WorkoutSection } from './records'

export const DEFAULT_TIMED_ROUNDS: Record<TimedProtocol, number> = {
  general: 1,
  amrap: 1,
  emom: 1,
  fortime: 1,
  tabata: 8,
}

export const TIMED_PROTOCOL_LABELS: Record<TimedProtocol, string> = {
  general: 'General',
  amrap: 'AMRAP',
  emom: 'EMOM',
  fortime: 'For Time',
  tabata: 'Tabata',
}

export const setsColumnLabel = (cardio: boolean) => (cardio ? 'Intervals' : 'Sets')

export const newWorkout = (): EditorWorkout => ({ id: newId(), name: '', notes: '', sections: [] })

/**
 * Counts from 0 while the name counts from 1: index 2 gives "Section 3". The one empty group is
 * there because normalizeSectionGroups never leaves a section without a group either.
 */
export const newSection = (index = 0): WorkoutSection => ({
  id: newId(),
  name: `Section ${index + 1}`,
  instructionsText: '',
  orderIndex: index,
  isCollapsedUI: false,
  groups: [newExerciseGroup(0)],
  isTimed: false,
})

export const newExerciseGroup = (orderIndex = 0, type: ExerciseGroup['type'] = 'single'): ExerciseGroup => ({
  id: newId(),
  type,
  orderIndex,
  exercises: [],
})

/**
 * The 60 matches what estimateWorkoutMinutes counts for a rest whose seconds can't be read.
 */
export const newRestGroup = (orderIndex: number, seconds = 60): ExerciseGroup => ({
  ...newExerciseGroup(orderIndex, 'rest'),
  restSeconds: seconds,
})

export interface ExerciseRowDefaults {
  defaultSets?: number
  metric1Type?: string
  defaultMetric1Value?: string
  metric2Type?: string
  defaultMetric2Value?: string
  metric3Type?: string
  defaultMetric3Value?: string
  defaultRestTime?: string
}

/**
 * Without a default, setsCount stays undefined and readers fall back to DEFAULT_SETS. A default
 * value for the third metric is dropped unless its type is given too.
 */
export function newExerciseRow(orderIndex = 0, defaults: ExerciseRowDefaults = {}): ExerciseRow {
  return {
    id: newId(),
    orderIndex,
    exerciseId: '',
    setsCount: defaults.defaultSets,
    sets: [],
    metric1Type: defaults.metric1Type ?? 'reps',
    metric1Value: defaults.defaultMetric1Value ?? '',
    metric2Type: defaults.metric2Type ?? 'rir',
    metric2Value: defaults.defaultMetric2Value ?? '',
    metric3Type: defaults.metric3Type,
    metric3Value: defaults.metric3Type ? (defaults.defaultMetric3Value ?? '') : undefined,
    restTime: defaults.defaultRestTime ?? '',
    tempo: '',
    coachNotesClientVisible: '',
    alternatives: [],
    swaps: { libraryDefaults: [], overrides: [], effectiveList: [] },
  }
}

/** A copy of a row that can stand beside it: the row and the records inside it get ids of their own. */
export function copyExerciseRow(row: ExerciseRow): ExerciseRow {
  // Deep, because the spread below would leave nested records such as swaps shared with the source
  // row.
  const copy = structuredClone(row)
  // A missing list becomes an empty one.
  const renewed = <T extends { id: string }>(items?: T[]) => (items ?? []).map((item) => ({ ...item, id: newId() }))
  return {
    ...copy,
    id: newId(),
    copiedFrom: row.id,
    sets: renewed(copy.sets),
    alternatives: renewed(copy.alternatives),
  }
}

export const defaultTimedSettings = (): TimedSettings => ({
  general: { rounds: 1 },
  amrap: { cap: 10, cycles: 1 },
  fortime: { rounds: 1 },
  emom: { interval: 60, total: 12 },
  tabata: { work: 20, rest: 10 },
})
