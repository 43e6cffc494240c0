import type { IsoDay } from '@/lib/base/dates'
import type { TargetDay, TargetValues, WeekStats } from '@/lib/training-log/statistics'

type RowKind = 'nutrition' | 'steps' | 'cardio'

/** A target before and after. */
export interface TargetPair<Value> {
  from: Value | null
  to: Value | null
}

/** A row of targets between the weeks. */
export type TargetRow = {
  kind: 'start' | 'change'
  date: IsoDay
  /** The week that it stands above, and those that it holds for, by their index. */
  aboveWeek: number
  weeksFrom: number
  weeksTo: number
} & { [Kind in RowKind]: TargetPair<TargetValues[Kind]> | null }

export type StartTargets = Pick<TargetDay, RowKind>

interface PhaseSpan {
  start_date: IsoDay
  end: IsoDay
}

/** The targets that the phase began with, and a row above each week in which one changed. None while they load. */
export function buildTargetRows(weeks: WeekStats[], phase: PhaseSpan, start: StartTargets | null): TargetRow[] {
  if (!start) return []
  const first: Omit<TargetRow, 'weeksTo'> = {
    kind: 'start',
    date: phase.start_date,
    aboveWeek: 0,
    weeksFrom: 0,
    nutrition: start.nutrition ? { from: null, to: start.nutrition } : null,
    steps: start.steps ? { from: null, to: start.steps } : null,
    cardio: { from: null, to: start.cardio ?? null },
  }
  const changes = weeks.flatMap((week, index) => changeRow(week, index, phase) ?? [])
  const rows = [first, ...changes]
  return rows.map((row, index) => ({ ...row, weeksTo: (rows[index + 1]?.aboveWeek ?? weeks.length) - 1 }))
}

/** A change on the phase's first day is part of the start. */
function changeRow(week: WeekStats, index: number, phase: PhaseSpan): Omit<TargetRow, 'weeksTo'> | null {
  const changes = (week.target_changes ?? []).filter(
    ({ date }) => date > phase.start_date && date <= phase.end && week.week_start <= date && date <= week.week_end,
  )
  const [earliest] = changes
  if (!earliest) return null
  const pairOf = <Kind extends RowKind>(kind: Kind) => {
    const own = changes.filter((change) => change.kind === kind)
    if (own.length === 0) return null
    return { from: own[0]?.from ?? null, to: own.at(-1)?.to ?? null } as TargetPair<TargetValues[Kind]>
  }
  return {
    kind: 'change',
    date: earliest.date,
    aboveWeek: index,
    weeksFrom: index,
    nutrition: pairOf('nutrition'),
    steps: pairOf('steps'),
    cardio: pairOf('cardio'),
  }
}

/** For each week, whether it runs under the first targets or under changed ones. */
export const targetRowSideKinds = (rows: TargetRow[], weekCount: number): TargetRow['kind'][] =>
  Array.from({ length: weekCount }, (_, week) => rows.findLast((row) => row.aboveWeek <= week)?.kind ?? 'start')
