/*
 * Works out how a timed section runs: its steps, its time window, an estimate of its length and
 * the texts for all of these. timedSectionSummary reads the protocol, the blocks and the settings
 * with their defaults, and hands them to the protocol's entry in RUNS. That entry picks a step
 * builder and returns only what differs from the common defaults, which timedSectionSummary fills
 * in. Steps cover one pass of the list; repeats of the whole section are told by sectionRounds or
 * by the window and are not written out as steps.
 */
import { formatApproxDuration, formatClock, formatMinuteMark } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { isCounted } from '../counts'
import { setsColumnLabel } from '../factories'
import { toIntOrUndefined } from '../numbers'
import type { TimedProtocol, TimedSettings, WorkoutSection } from '../records'
import {
  blockRounds,
  effectiveTimedSettings,
  emomIntervalLabel,
  emomSteps,
  restStep,
  type TimedBlock,
  type TimedStep,
  timedBlocks,
  timedProtocolOf,
  timedStepItem,
  totalStepSeconds,
} from './timedBlocks'

export type TimedField = 'rounds' | 'workSec' | 'restSec' | 'reps'

/** The fields of a timed row that its protocol uses. */
export function timedFieldVisibility(protocol: TimedProtocol | null | undefined): Record<TimedField, boolean> {
  // The time limits of these three sit in the settings of the section, which leaves the reps to
  // the row.
  if (protocol === 'amrap' || protocol === 'fortime' || protocol === 'emom') {
    return { rounds: false, workSec: false, restSec: false, reps: true }
  }
  // A missing protocol ends up here too and gets the same fields as general.
  return { rounds: true, workSec: true, restSec: true, reps: protocol !== 'tabata' }
}

export const timedRoundsLabel = (protocol: TimedProtocol | null | undefined, cardio: boolean) =>
  protocol === 'general' ? setsColumnLabel(cardio) : 'Rounds'

function workSteps(
  block: TimedBlock,
  row: TimedBlock['exercises'][number],
  roundIndex: number,
  defaults: { work: number | null; rest: number } = { work: null, rest: 0 },
): TimedStep[] {
  const { groupId } = block
  // A stored 0 is kept, since only a missing value falls back. Without defaults the result is
  // null, which marks work that has no time.
  const durationSec = toIntOrUndefined(row.timed?.workSec) ?? defaults.work
  const rest = toIntOrUndefined(row.timed?.restSec) ?? defaults.rest
  const work: TimedStep = { kind: 'work', durationSec, items: [timedStepItem(row)], groupId, roundIndex }
  // A rest of 0 adds no step. The rest follows the work of its own round, so the last round ends
  // with one as well.
  return rest > 0 ? [work, { kind: 'rest', durationSec: rest, items: [], groupId, roundIndex }] : [work]
}

/**
 * A rest block gives one step, whatever the rounds of the blocks around it.
 */
const stepsOf = (blocks: TimedBlock[], work: (block: TimedBlock) => TimedStep[]) =>
  blocks.flatMap((block) => (block.kind === 'rest' ? restStep(block) : work(block)))

/**
 * 3 gives [1, 2, 3]; 0 or less gives no rounds, and so no steps.
 */
const rounds = (count: number) => Array.from({ length: Math.max(0, count) }, (_, index) => index + 1)

/** One pass of a free sequence of stations: a superset runs all its rows in turn, round after round. */
export const generalTimedSteps = (blocks: TimedBlock[]) =>
  stepsOf(blocks, (block) =>
    rounds(blockRounds(block, 'general')).flatMap((round) =>
      block.exercises.flatMap((row) => workSteps(block, row, round)),
    ),
  )

/** Alternating work and rest; the rows of a superset take turns. */
export function tabataTimedSteps(blocks: TimedBlock[], settings: TimedSettings): TimedStep[] {
  // Rows without times of their own take these. With neither stored, work lasts 0 seconds and no
  // rest is added.
  const defaults = {
    work: toIntOrUndefined(settings.tabata.work) ?? 0,
    rest: toIntOrUndefined(settings.tabata.rest) ?? 0,
  }
  // The rounds are shared among the rows, where generalTimedSteps gives each row all of them. With
  // 8 rounds and two rows, odd rounds take the first and even rounds the second, 4 each; three
  // rows get 3, 3 and 2. The remainder needs at least one row, which timedBlocks ensures.
  return stepsOf(blocks, (block) =>
    rounds(blockRounds(block, 'tabata')).flatMap((round) =>
      workSteps(block, block.exercises[(round - 1) % block.exercises.length]!, round, defaults),
    ),
  )
}

/**
 * Each row comes once, as round 1, and the rounds of the blocks are not read. The list is repeated
 * through sectionRounds or the time window instead.
 */
export const singlePassTimedSteps = (blocks: TimedBlock[]) =>
  stepsOf(blocks, (block) => block.exercises.flatMap((row) => workSteps(block, row, 1)))

export interface TimedSectionSummary {
  protocol: TimedProtocol
  mode: 'linear' | 'amrap' | 'emom' | 'fortime'
  steps: TimedStep[]
  /**
   * Repeats of the whole section. For AMRAP these are the cycles, each a full window, and not the
   * rounds an athlete gets through.
   */
  sectionRounds: number
  /**
   * Length of one window; null when no cap or total is set, and for protocols that run by their
   * steps.
   */
  windowSec: number | null
  restAfterSec: number | null
  estimatedSec: number | null
  estimateLabel: string
  protocolLabel: string
  summary: string
  exerciseCount: number
}

/**
 * An entry must give these four fields; timedSectionSummary has a default or a value of its own
 * for the others.
 */
type RunOfProtocol = Pick<TimedSectionSummary, 'mode' | 'steps' | 'estimateLabel' | 'protocolLabel'> &
  Partial<TimedSectionSummary>

/** How a timed section runs, how long it takes, and the texts that say so. */
export function timedSectionSummary(section: WorkoutSection): TimedSectionSummary {
  const protocol = timedProtocolOf(section)
  const blocks = timedBlocks(section)
  const exerciseCount = blocks.flatMap((block) => block.exercises).filter(isCounted).length
  // A stored protocol that has no entry runs as general, though the result still carries the
  // stored value.
  const run = (RUNS[protocol] ?? RUNS.general)(blocks, effectiveTimedSettings(section))
  // The order of the spread matters: the defaults come first so that the run can replace them, and
  // the fields after it can't be replaced by a run.
  return {
    sectionRounds: 1,
    windowSec: null,
    restAfterSec: null,
    estimatedSec: null,
    ...run,
    protocol,
    exerciseCount,
    summary: `${run.protocolLabel} · ${pluralize(exerciseCount, 'exercise')} · ${run.estimateLabel}`,
  }
}

/**
 * Keeps "no limit" apart from a limit of 0: undefined gives null, 3 gives 180.
 */
const seconds = (minutes: number | undefined) => (minutes === undefined ? null : minutes * 60)
const roundsText = (count: number) => (count > 1 ? ` · ${count} rounds` : '')
const thenRest = (rest: number | null) => (rest ? ` · +${formatClock(rest)} rest` : '')

const RUNS: Record<TimedProtocol, (blocks: TimedBlock[], settings: TimedSettings) => RunOfProtocol> = {
  general(blocks, settings) {
    const sectionRounds = toIntOrUndefined(settings.general.rounds) ?? 1
    const steps = generalTimedSteps(blocks)
    // The steps hold one round, so steps of 300 seconds in 3 section rounds give 900. Work without
    // a time counts as 0.
    const estimatedSec = totalStepSeconds(steps) * sectionRounds
    return {
      mode: 'linear',
      steps,
      sectionRounds,
      estimatedSec,
      estimateLabel: formatApproxDuration(estimatedSec),
      protocolLabel: `General${roundsText(sectionRounds)}`,
    }
  },

  tabata(blocks, settings) {
    const steps = tabataTimedSteps(blocks, settings)
    const estimatedSec = totalStepSeconds(steps)
    return {
      mode: 'linear',
      steps,
      estimatedSec,
      estimateLabel: formatApproxDuration(estimatedSec),
      protocolLabel: 'Tabata',
    }
  },

  amrap(blocks, settings) {
    const cap = toIntOrUndefined(settings.amrap.cap)
    // Here 0 counts as missing, unlike with ??, and negative numbers are raised to 1, so the
    // estimate covers at least one cycle.
    const cycles = Math.max(1, toIntOrUndefined(settings.amrap.cycles) || 1)
    const restAfterSec = toIntOrUndefined(settings.amrap.restAfter) || null
    const windowSec = seconds(cap)
    // Each cycle counts its window and its rest, the last one too: a cap of 3 minutes, 60 seconds
    // of rest and 5 cycles give (180 + 60) * 5 = 1200.
    const estimatedSec = ((windowSec ?? 0) + (restAfterSec ?? 0)) * cycles
    // Appears in the protocol label only when there are several cycles. With a single cycle the
    // rest is told by the estimate label instead, so the summary names it once.
    const rest = restAfterSec ? ` · rest ${formatMinuteMark(restAfterSec)}` : ''
    return {
      mode: 'amrap',
      steps: singlePassTimedSteps(blocks),
      sectionRounds: cycles,
      windowSec,
      restAfterSec,
      estimatedSec,
      estimateLabel:
        cycles > 1
          ? formatApproxDuration(estimatedSec)
          : `${cap === undefined ? 'set cap' : `${cap} min cap`}${thenRest(restAfterSec)}`,
      protocolLabel: `AMRAP ${cap ?? '?'}′${cycles > 1 ? ` × ${cycles}${rest}` : ''}`,
    }
  },

  emom(blocks, settings) {
    const total = toIntOrUndefined(settings.emom.total)
    const interval = toIntOrUndefined(settings.emom.interval) ?? 60
    const restAfterSec = toIntOrUndefined(settings.emom.restAfter) || null
    // The length comes from the total minutes, not from the steps, which hold one slot per block.
    // Three blocks at 60 seconds make 180 seconds of steps, while a total of 12 gives a window of
    // 720.
    const windowSec = seconds(total)
    return {
      mode: 'emom',
      steps: emomSteps(blocks, settings),
      windowSec,
      restAfterSec,
      estimatedSec: (windowSec ?? 0) + (restAfterSec ?? 0),
      estimateLabel: `${total ?? 0} min${thenRest(restAfterSec)}`,
      protocolLabel: `${emomIntervalLabel(interval)} · ${total ?? '?'}′`,
    }
  },

  fortime(blocks, settings) {
    const sectionRounds = toIntOrUndefined(settings.fortime.rounds) ?? 1
    // Without a cap both the window and the estimate are null and the label reads "open time".
    const cap = toIntOrUndefined(settings.fortime.cap)
    return {
      mode: 'fortime',
      steps: singlePassTimedSteps(blocks),
      sectionRounds,
      windowSec: seconds(cap),
      estimatedSec: seconds(cap),
      estimateLabel: cap === undefined ? 'open time' : `cap ${cap} min`,
      protocolLabel: `For Time${roundsText(sectionRounds)}`,
    }
  },
}
