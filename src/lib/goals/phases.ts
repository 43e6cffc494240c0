import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import type { ChangeSince } from '@/lib/base/objects'
import type { PhaseChanges } from './phaseChanges'

export type PhaseStatus = 'projected' | 'active' | 'completed'

/** A typed block of a client's coaching. One at most is active. */
export interface CoachingPhase {
  id: string
  org_id: string
  phase_type: string
  /** Shown in place of the type's label. */
  custom_label: string | null
  notes: string | null
  goal: string | null
  planned_weeks: number | null
  status: PhaseStatus
  start_date: IsoDay
  end_date: IsoDay | null
  /** What is to change when a planned phase starts. */
  target_json: { planned_changes?: PhaseChanges | null; [key: string]: unknown } | null
  /** Of what it has changed: what is in force now, and stays so when the phase is deleted. */
  stays?: (keyof PhaseChanges)[]
  /** The same on the day on which it was started: then it goes with the phase. */
  goes?: (keyof PhaseChanges)[]
}

/** A phase to come, in the words in which a list of them names it. */
export interface PlannedPhase extends Pick<CoachingPhase, 'id' | 'start_date'> {
  label: string
  /** Null for a client whom the reader doesn't see. */
  client_name: string | null
}

/** A phase as the coach typed it. */
export interface PhaseInput {
  phaseType: string
  customLabel: string
  notes?: string
  goal: string
  plannedWeeks: number | null
  /** "yyyy-MM-dd" or empty. */
  startDate: IsoDay
  changes: PhaseChanges
  /** The nutrition goal that its own was made from, and the phase that it ends. Others are not replaced unseen. */
  replaces?: (string | null)[]
}

/** The fields that an existing phase can be given. */
export type PhaseEdit = ChangeSince<
  Pick<CoachingPhase, 'custom_label' | 'start_date' | 'end_date' | 'planned_weeks' | 'goal' | 'notes'>
>

export const PHASE_TYPES = [
  { value: 'fat_loss', label: 'Fat Loss' },
  { value: 'gaining', label: 'Gaining' },
  { value: 'maintenance', label: 'Maintenance' },
  { value: 'health', label: 'Health' },
  { value: 'contest_prep', label: 'Contest Prep' },
  { value: 'reverse_diet', label: 'Reverse Diet' },
  { value: 'custom', label: 'Custom' },
] as const

/** The label of a phase type; unknown ones are shown as they are. */
export const phaseTypeLabel = (type: string): string => PHASE_TYPES.find(({ value }) => value === type)?.label ?? type

export const phaseLabel = (phase: Pick<CoachingPhase, 'custom_label' | 'phase_type'>) =>
  phase.custom_label || phaseTypeLabel(phase.phase_type)

/** The last day of a phase, as set or as planned; none while a running phase is open. */
export function phaseEndDate(
  phase: Pick<CoachingPhase, 'start_date' | 'end_date' | 'planned_weeks' | 'status'>,
): IsoDay | null {
  if (phase.end_date) return phase.end_date
  if (phase.planned_weeks) return shiftIsoDate(phase.start_date, phase.planned_weeks * 7 - 1)
  return phase.status === 'projected' ? phase.start_date : null
}

/** The last day of a phase on a timeline. An active one that runs longer than planned is not over yet. */
export function phaseShownUntil(phase: Parameters<typeof phaseEndDate>[0], today: IsoDay): IsoDay | null {
  const end = phaseEndDate(phase)
  return end && phase.status === 'active' && end < today ? today : end
}

export interface WeekPosition {
  n: number
  /** The planned number of weeks, or that of a phase with an end. */
  of: number | null
  total: number
}

/** The phase that runs on a day; where two meet, the one that began last. */
export const phaseOn = <Phase extends Parameters<typeof phaseEndDate>[0]>(
  phases: Phase[],
  day: IsoDay,
  today: IsoDay,
): Phase | undefined =>
  phases
    .filter(({ status, start_date }) => status !== 'projected' && start_date <= day)
    .filter((phase) => day <= (phaseShownUntil(phase, today) ?? day))
    .sort(byStart)
    .at(-1)

/**
 * What becomes of a client's other phases when one starts: "Fat Loss ends the day before the start. Health becomes
 * a plan again."
 */
export function phasesReplacedText(phases: CoachingPhase[], start: IsoDay, today: IsoDay): string {
  const started = phases.filter(({ status }) => status !== 'projected').toSorted(byStart)
  const calledOff = started.filter(({ start_date }) => start_date > today && start_date >= start)
  const running = started.findLast((phase) => !calledOff.includes(phase))
  // One that was to end for another goes on until this one begins.
  const ends = running?.status === 'active' || (calledOff.length > 0 && (running?.end_date ?? '') >= today)
  return [
    phasesOverText(phases, start, today),
    ends &&
      `${phaseLabel(running!)} ends ${start > running!.start_date ? 'the day before the start' : 'on its own first day'}.`,
    ...calledOff.map((phase) => `${phaseLabel(phase)} becomes a plan again.`),
  ]
    .filter(Boolean)
    .join(' ')
}

/** What becomes of those that are over when one is dated back: "Fat Loss ends the day before the start. Health keeps its days." */
export const phasesOverText = (phases: CoachingPhase[], start: IsoDay, today: IsoDay): string =>
  phases
    .filter(({ status, end_date }) => status === 'completed' && end_date && end_date < today && end_date >= start)
    .toSorted(byStart)
    .map(
      (phase) =>
        `${phaseLabel(phase)} ${phase.start_date < start ? 'ends the day before the start' : 'keeps its days'}.`,
    )
    .join(' ')

/** The week of a phase that a day lies in, counted from 1. */
export function phaseWeekPosition(
  phase: Pick<CoachingPhase, 'start_date' | 'end_date' | 'planned_weeks' | 'status'>,
  date: IsoDay,
): WeekPosition {
  const end = phaseEndDate(phase) ?? date
  const total = Math.max(1, Math.ceil((daysBetween(phase.start_date, end) + 1) / 7))
  const n = Math.max(1, Math.floor(daysBetween(phase.start_date, date) / 7) + 1)
  return { n, of: phase.planned_weeks || (phase.end_date ? total : null), total }
}

/** A phase that is set as active from a later day isn't running yet. */
export const hasBegun = (phase: Pick<CoachingPhase, 'start_date'>, today: IsoDay) => phase.start_date <= today

/** "since Mar 5", "starts Mar 5" */
export const phaseStartText = (phase: Pick<CoachingPhase, 'start_date'>, today: IsoDay) =>
  `${hasBegun(phase, today) ? 'since' : 'starts'} ${formatMonthDay(phase.start_date)}`

/** Of a phase that is planned for later. Only one that was started for a later day begins by itself. */
export const BEGINS_BY_HAND = 'Begins when you set it as active.'

/** Whole days since the start of a phase; none before it. */
export const daysInPhase = (phase: Pick<CoachingPhase, 'start_date'>, today: IsoDay) =>
  Math.max(0, daysBetween(phase.start_date, today))

/** Whether a planned phase has neither an end nor a length, so that it can't be drawn as a span. */
export const isUnsizedProjectedPhase = (phase: Pick<CoachingPhase, 'status' | 'end_date' | 'planned_weeks'>) =>
  phase.status === 'projected' && !phase.end_date && !phase.planned_weeks

export const plannedChangesOf = (phase: Pick<CoachingPhase, 'target_json'>): PhaseChanges =>
  phase.target_json?.planned_changes ?? {}

export const byStart = (a: Pick<CoachingPhase, 'start_date'>, b: Pick<CoachingPhase, 'start_date'>) =>
  a.start_date.localeCompare(b.start_date)
