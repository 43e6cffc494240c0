import { numberOrNull } from './records'
import type { CardioTarget, WeekStats } from './statistics'
import { allWorkoutsOfTimeline, type ClientTrainingData, weekOf } from './trainingData'
import { logWeekKey, weekStartKey } from './weeks'

/** Cardio of the current week, and what it is measured against. */
export interface CardioWeekSummary {
  minutes: number
  /** "45"; a dash where cardio was done and nobody knows for how long. */
  minutesText: string
  sessions: number
  targetMin: number | null
  targetMax: number | null
  targetSessions: number | null
}

type Source = Pick<ClientTrainingData, 'currentWeek' | 'cardioLogs' | 'targets' | 'today' | 'weekStartsOn'>

export function cardioWeekOf({ currentWeek, cardioLogs, targets, today, weekStartsOn }: Source): CardioWeekSummary {
  const week = currentWeek?.week_start ?? weekStartKey(today, weekStartsOn)
  const logs = cardioLogs.filter((log) => logWeekKey(log, weekStartsOn) === week)
  const target = weekOf(targets?.weeks ?? [], today)?.cardio
  const minutes =
    numberOrNull(currentWeek?.cardio_minutes) ?? logs.reduce((sum, log) => sum + (log.durationMinutes ?? 0), 0)
  return {
    minutes,
    minutesText: minutes === 0 && currentWeek?.has_cardio ? '—' : String(Math.round(minutes)),
    sessions: logs.length,
    targetMin: target?.minutes_per_week ?? null,
    targetMax: target?.minutes_max_per_week ?? null,
    targetSessions: target?.sessions_per_week ?? null,
  }
}

/** The minutes of a week; null where cardio was done and nobody knows for how long. */
export const cardioMinutesOf = ({ cardio_minutes, has_cardio }: Pick<WeekStats, 'cardio_minutes' | 'has_cardio'>) =>
  numberOrNull(cardio_minutes) || (has_cardio ? null : 0)

/** A target with one bound alone is a single number. */
export const cardioBand = (min: number | null, max: number | null) => ({ low: min ?? max ?? 0, high: max ?? min ?? 0 })

/** "150", "150–200" */
export function cardioBandText(min: number | null, max: number | null): string {
  const { low, high } = cardioBand(min, max)
  return low === high ? String(low) : `${low}–${high}`
}

/** "3 sessions", "1 / 3 sessions" */
export function cardioSessionsText({
  sessions,
  targetSessions,
}: Pick<CardioWeekSummary, 'sessions' | 'targetSessions'>) {
  if (targetSessions !== null) return `${sessions} / ${targetSessions} sessions`
  return `${sessions} ${sessions === 1 ? 'session' : 'sessions'}`
}

export const hasMinutesTarget = ({ targetMin, targetMax }: Pick<CardioWeekSummary, 'targetMin' | 'targetMax'>) =>
  targetMin !== null || targetMax !== null

/** Which of the client's targets a week had. */
export const cardioTargetOf = (data: Pick<ClientTrainingData, 'targets'>, weekStart: string): CardioTarget | null =>
  data.targets?.weeks.find((week) => week.week_start === weekStart)?.cardio ?? null

/** The first week in which the client trained or recorded cardio. The weeks before it say nothing about them. */
export function firstActiveWeek(data: ClientTrainingData): string | null {
  const logs = [...allWorkoutsOfTimeline(data).flatMap((group) => group.instances), ...data.cardioLogs]
  const recorded = data.weeks.find((week) => numberOrNull(week.cardio_minutes) !== null)
  const weeks = logs.map((log) => logWeekKey(log, data.weekStartsOn)).concat(recorded?.week_start ?? [])
  return weeks.sort()[0] ?? null
}
