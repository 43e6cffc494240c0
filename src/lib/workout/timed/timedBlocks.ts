/*
 * Turns the stored groups of a timed section into ordered blocks, and blocks into steps with a
 * length in seconds. Groups pass through timedBlocks, which sorts them and drops empty supersets;
 * the step builders then read only blocks, not groups. Settings pass through
 * effectiveTimedSettings first, so that an object exists for each protocol before a field of it is
 * read. emomSteps and emomSlotLabels number slots by block index with the same interval, so both
 * give a block the same label.
 */
import { formatClock } from '@/lib/base/formats'
import { DEFAULT_TIMED_ROUNDS, defaultTimedSettings } from '../factories'
import { toIntOrUndefined } from '../numbers'
import type { ExerciseRow, TimedProtocol, TimedSettings, WorkoutSection } from '../records'

/** One unit of work or rest of a timed section: a superset, a row that stands alone, or a rest. */
export interface TimedBlock {
  /**
   * The group's id for a rest or a superset, the row's id for a row that stands alone.
   * emomSlotLabels uses it as the key of its map.
   */
  key: string
  kind: 'work' | 'rest'
  groupId: string
  exercises: ExerciseRow[]
  /**
   * Undefined for rests and where no usable number is stored; blockRounds then falls back to the
   * protocol's default.
   */
  rounds?: number
  restSeconds?: number
}

export interface TimedStepItem {
  exerciseItemId: string
  exerciseId: string
  name: string
  reps?: string
  notes?: string
}

export interface TimedStep {
  kind: 'work' | 'rest'
  /** Null when the row stores no work time. */
  durationSec: number | null
  items: TimedStepItem[]
  groupId: string
  /** From 1. */
  roundIndex: number
  /** Minute or time at which an EMOM slot begins. */
  slotLabel?: string
}

/** The section's settings for all protocols, with defaults where nothing is stored. */
export function effectiveTimedSettings(section: Pick<WorkoutSection, 'timedSettings'>): TimedSettings {
  const defaults = defaultTimedSettings()
  // The merge goes field by field within a protocol, so a stored { rounds: 5 } leaves the other
  // defaults in place. A key that is stored with undefined or null still replaces its default, so
  // readers need a fallback of their own.
  const stored: Partial<TimedSettings> = section.timedSettings ?? {}
  return {
    general: { ...defaults.general, ...stored.general },
    amrap: { ...defaults.amrap, ...stored.amrap },
    fortime: { ...defaults.fortime, ...stored.fortime },
    emom: { ...defaults.emom, ...stored.emom },
    tabata: { ...defaults.tabata, ...stored.tabata },
  }
}

export const timedProtocolOf = (section: Pick<WorkoutSection, 'timedProtocol'>): TimedProtocol =>
  section.timedProtocol ?? 'general'

export function timedBlocks(section: Pick<WorkoutSection, 'groups'>): TimedBlock[] {
  // Sorting a copy leaves the section's own array in its order. Missing groups give no blocks.
  const inOrder = [...(section.groups ?? [])].sort((a, b) => a.orderIndex - b.orderIndex)
  return inOrder.flatMap((group): TimedBlock[] => {
    const { id, exercises } = group
    if (group.type === 'rest') {
      const restSeconds = toIntOrUndefined(group.restSeconds) ?? 0
      // A rest without a usable length stays a block of 0 seconds, so it still takes up an EMOM
      // slot.
      return [{ key: id, kind: 'rest', groupId: id, exercises: [], restSeconds }]
    }
    if (group.type === 'superset') {
      const rounds = toIntOrUndefined(group.timedRounds)
      // An empty superset gives no block. tabataTimedSteps relies on this when it divides the
      // round by the number of rows.
      return exercises.length > 0 ? [{ key: id, kind: 'work', groupId: id, exercises, rounds }] : []
    }
    // Rows of other groups become a block each: three rows give three blocks, and three EMOM
    // slots, with one groupId but their own keys and rounds.
    return exercises.map((row) => ({
      key: row.id,
      kind: 'work',
      groupId: id,
      exercises: [row],
      rounds: toIntOrUndefined(row.timed?.rounds),
    }))
  })
}

/**
 * Only a missing count falls back; a block with 0 rounds keeps 0.
 */
export const blockRounds = (block: TimedBlock, protocol: TimedProtocol) =>
  block.rounds ?? DEFAULT_TIMED_ROUNDS[protocol] ?? 1

export function timedStepItem(row: ExerciseRow): TimedStepItem {
  return {
    exerciseItemId: row.id,
    exerciseId: row.exerciseId,
    name: row.exercise?.name ?? '',
    ...(row.timed?.reps ? { reps: row.timed.reps } : {}),
    ...(row.coachNotesClientVisible ? { notes: row.coachNotesClientVisible } : {}),
  }
}

export function restStep(block: TimedBlock, roundIndex = 1, slotLabel?: string): TimedStep {
  return {
    kind: 'rest',
    durationSec: block.restSeconds ?? 0,
    items: [],
    groupId: block.groupId,
    roundIndex,
    ...(slotLabel ? { slotLabel } : {}),
  }
}

/**
 * Steps without a work time add 0, so the sum is a lower bound when there are some.
 */
export const totalStepSeconds = (steps: TimedStep[]) => steps.reduce((sum, step) => sum + (step.durationSec ?? 0), 0)

/** "EMOM", "E2MOM", "Every 90s" */
export function emomIntervalLabel(seconds: number): string {
  if (seconds === 60) return 'EMOM'
  // 120 gives "E2MOM", while 90 is no whole number of minutes and gives "Every 90s".
  return seconds % 60 === 0 ? `E${seconds / 60}MOM` : `Every ${seconds}s`
}

/**
 * The index starts at 0. The third block has index 2: "MIN 3" at 60 seconds, or the clock time of
 * 180 seconds when the interval is 90.
 */
export const emomSlotLabel = (index: number, intervalSeconds: number) =>
  intervalSeconds === 60 ? `MIN ${index + 1}` : `@ ${formatClock(index * intervalSeconds)}`

const emomInterval = (settings: TimedSettings) => toIntOrUndefined(settings.emom.interval) ?? 60

/** Each block gets one slot of the interval's length, a rest as well. */
export function emomSteps(blocks: TimedBlock[], settings: TimedSettings): TimedStep[] {
  const interval = emomInterval(settings)
  return blocks.map((block, index) => ({
    kind: block.kind,
    durationSec: interval,
    items: block.exercises.map(timedStepItem),
    groupId: block.groupId,
    roundIndex: 1,
    slotLabel: emomSlotLabel(index, interval),
  }))
}

export function emomSlotLabels(section: WorkoutSection): Map<string, string> {
  const interval = emomInterval(effectiveTimedSettings(section))
  return new Map(timedBlocks(section).map((block, index) => [block.key, emomSlotLabel(index, interval)]))
}
