import { newId } from '@/lib/base/ids'
import type { SetKind } from './sets'

/** One set line of the log-workout dialog: texts as typed. */
export interface SetEntryRow {
  id: string
  type: SetKind
  reps: string
  load: string
  rpe: string
  rir: string
  repsL: string
  repsR: string
  /** Loads per side are never edited here, only written back. */
  loadL: number | null
  loadR: number | null
  origNote: string | null
}

/** Set number, four fields, action. */
export const SET_GRID_COLUMNS =
  'grid grid-cols-[2.5rem_minmax(0,1fr)_minmax(0,1.4fr)_minmax(0,1fr)_minmax(0,1fr)_2.25rem] lg:grid-cols-[3rem_repeat(4,minmax(0,1fr))_2.25rem] items-center gap-2'
/** The same with a fifth field, for exercises logged per side. */
export const SET_GRID_COLUMNS_WIDE =
  'grid grid-cols-[2.5rem_minmax(0,1fr)_minmax(0,1.4fr)_minmax(0,1fr)_2.25rem] lg:grid-cols-[3rem_repeat(5,minmax(0,1fr))_2.25rem] items-center gap-2'

export function newSetRow(): SetEntryRow {
  return {
    id: newId(),
    type: 'normal',
    reps: '',
    load: '',
    rpe: '',
    rir: '',
    repsL: '',
    repsR: '',
    loadL: null,
    loadR: null,
    origNote: null,
  }
}

export function setRowHasInput(row: SetEntryRow): boolean {
  return [row.reps, row.load, row.rpe, row.rir, row.repsL, row.repsR].some((text) => text.trim() !== '')
}

export const UNILATERAL_PATTERNS = ['single-arm', 'single-leg', 'unilateral', 'ipsilateral', 'rotation']

/** Whether sets of the exercise are logged per side: its movement pattern or one of its secondary patterns says so. */
export function isUnilateralPattern(
  exercise: { movementPattern?: string | null; secondaryPatterns?: string[] | null } | null | undefined,
): boolean {
  const patterns = [exercise?.movementPattern ?? '', ...(exercise?.secondaryPatterns ?? [])]
  return patterns.some((pattern) => UNILATERAL_PATTERNS.includes(pattern))
}
