import type { IsoDay } from '@/lib/base/dates'
import type { PeriodTiming } from '@/lib/progress/cycle'
import type { DailyLogOption } from './dailyLogRecords'
import type { DailyDataTarget } from './targets'

export interface StrengthSession {
  id: string
  name: string
  /** "HH:mm" where the client lives. */
  time: string | null
  completedAt: string | null
  exercises: { name: string; summary: string }[]
  feedback: Record<string, unknown> | null
}

export interface CardioSession {
  id: string
  name: string
  minutes: number | null
  /** A logged session, or minutes that were only entered as a number. */
  source: 'workout' | 'metric'
}

/** The training of one day. */
export interface DaySessions {
  strength: StrengthSession[]
  cardio: CardioSession[]
  cardioMinutes: number | null
  /** A day without training in a week that had some planned. */
  rest: boolean
  /** The answers given after the day's last workout that has any. */
  feedback: Record<string, unknown> | null
}

/** What stands in one cell: one column on one day. */
export type DailyDataCellValue =
  | { kind: 'future' }
  | { kind: 'empty' }
  /** It could not be read, so nobody knows whether there is a value. */
  | { kind: 'failed' }
  | {
      kind: 'number'
      value: number
      text: string
      /** It misses the day's target. */
      outside: boolean
      source?: string | null
      /** Says where the value comes from. */
      sourceTitle?: string | null
      /** The client has corrected what the logs say. */
      corrected?: boolean
    }
  | { kind: 'bool'; value: 0 | 1; note?: string | null }
  | { kind: 'choice'; value: number | null; label: string; color?: string | null }
  | { kind: 'text' | 'time'; text: string }
  | { kind: 'rating'; value: number; text: string }
  | { kind: 'compliance'; value: number; text: string }
  | { kind: 'strength'; sessions: StrengthSession[]; rest: boolean }
  | { kind: 'cardio'; minutes: number; sessions: CardioSession[] }
  | { kind: 'cycle_day'; text: string }
  | { kind: 'cycle_phase'; label: string; color: string; textColor: string }
  | { kind: 'period'; display: 'Day 1' | '●'; earlyLate?: PeriodTiming | null }

export const FUTURE: DailyDataCellValue = { kind: 'future' }
export const EMPTY: DailyDataCellValue = { kind: 'empty' }
export const FAILED: DailyDataCellValue = { kind: 'failed' }

const WITHOUT_VALUE: DailyDataCellValue['kind'][] = ['empty', 'future', 'failed']
export const hasValue = (cell: DailyDataCellValue) => !WITHOUT_VALUE.includes(cell.kind)

export interface ColumnWeekFigure {
  value: number | null
  text: string
  /** Null when there is nothing to judge. */
  met: boolean | null
  target: DailyDataTarget | null
  /** The answer that stands for the week. */
  option?: DailyLogOption
  /** How often it was given. */
  count?: number
}

export interface DayNote {
  text: string
  /** "HH:mm" where the client lives. */
  time: string | null
}

export type CellLookup = (date: IsoDay, columnKey: string) => DailyDataCellValue
