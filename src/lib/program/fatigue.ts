import type { ChangeSince } from '@/lib/base/objects'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import type { ProgressionBasis } from './records'

export type FatigueType = 'deload' | 'devolume' | 'taper'

export interface FatigueKind {
  label: string
  subtitle: string
  /** Two letters, for a calendar cell. */
  short: string
  weekLabel: string
  /** Classes: the colour as text. */
  text: string
  /** Classes of a filled pill. */
  pill: string
  /** Classes of a calendar day. */
  cell: string
  /** Classes of a week's label or of a grid column. */
  weekBg: string
  /** Classes of a small bordered badge. */
  badge: string
}

/** The kinds of recovery weeks, in the order in which they are offered. */
export const FATIGUE_KINDS: Record<FatigueType, FatigueKind> = {
  deload: {
    label: 'Deload',
    subtitle: 'Reduced intensity',
    short: 'DL',
    weekLabel: 'Deload week',
    text: 'text-blue-600 dark:text-blue-400',
    pill: 'bg-blue-500/15 text-blue-700 dark:text-blue-300',
    cell: 'border-blue-500/30 bg-blue-500/10 dark:border-blue-400/45 dark:bg-blue-400/15',
    weekBg: 'bg-blue-500/10 dark:bg-blue-400/10',
    badge:
      'border-blue-500/30 bg-blue-500/10 dark:border-blue-400/45 dark:bg-blue-400/15 text-blue-700 dark:text-blue-300',
  },
  devolume: {
    label: 'Devolume',
    subtitle: 'Fewer sets',
    short: 'DV',
    weekLabel: 'Devolume week',
    text: 'text-violet-600 dark:text-violet-400',
    pill: 'bg-violet-600/15 text-violet-700 dark:text-violet-300',
    cell: 'border-violet-600/30 bg-violet-600/10 dark:border-violet-400/45 dark:bg-violet-400/15',
    weekBg: 'bg-violet-600/10 dark:bg-violet-400/10',
    badge:
      'border-violet-600/30 bg-violet-600/10 dark:border-violet-400/45 dark:bg-violet-400/15 text-violet-700 dark:text-violet-300',
  },
  taper: {
    label: 'Taper',
    subtitle: 'Before a test',
    short: 'TP',
    weekLabel: 'Taper week',
    text: 'text-teal-700 dark:text-teal-400',
    pill: 'bg-teal-700/15 text-teal-800 dark:text-teal-300',
    cell: 'border-teal-700/30 bg-teal-700/10 dark:border-teal-400/45 dark:bg-teal-400/15',
    weekBg: 'bg-teal-700/10 dark:bg-teal-400/10',
    badge:
      'border-teal-700/30 bg-teal-700/10 dark:border-teal-400/45 dark:bg-teal-400/15 text-teal-800 dark:text-teal-300',
  },
}

export const FATIGUE_TYPES = Object.keys(FATIGUE_KINDS) as FatigueType[]

/** The kind, or null when the value is none. Pass every kind from the server through it. */
export const normalizeFatigueType = (value: unknown): FatigueType | null =>
  FATIGUE_TYPES.find((type) => type === value) ?? null

/** Whom a fatigue schedule belongs to. */
export interface FatigueOwner {
  kind: 'program' | 'client_plan'
  id: string
}

/** A stretch of the program in which cycles are counted. */
export interface FatigueBlock {
  id: string
  name: string
  start_week: number
  end_week: number
  cycles: number
}

/** Marked weeks, counted from 1 over the whole program. */
export interface FatigueEntry {
  type: string
  weeks: number[]
  notes: string | null
}

/** What was scheduled together: one line in the list. */
export interface FatigueGroup {
  label: string
  type: string
  notes: string | null
  /** The server's own; it goes back as it came. */
  items: unknown
}

export type FatigueEdit = ChangeSince<Pick<FatigueGroup, 'notes'>> & { type: FatigueType }

export interface FatigueSchedule {
  /** Missing means "week". */
  basis?: ProgressionBasis
  total_weeks: number
  blocks: FatigueBlock[]
  entries: FatigueEntry[]
  groups: FatigueGroup[]
}

/** Where fatigue starts, how long it lasts and how often it comes back. */
export interface FatiguePlan {
  type: FatigueType
  duration: number
  /** Null for a single block. */
  repeat_every: number | null
  /** For a program counted by week. */
  start_week?: number
  /** For a client's plan counted by week. */
  start_date?: string
  /** With `start_cycle`, for either counted by cycle. */
  block_id?: string
  start_cycle?: number
}

export interface FatigueScheduleRequest extends FatiguePlan {
  notes: string | null
  /** Keys of the marked targets to overwrite; the others are skipped. */
  replace: string[]
}

/** A week or cycle that a request would mark. */
export interface FatigueTarget {
  key: string
  number: number
  label: string
  from?: string
  to?: string
  existing?: { type: string }
}

export interface WeekFatigue {
  type: FatigueType
  notes: string | null
}

/** The fatigue of each program week. The first entry that names a week counts. */
export function fatigueWeekMap(entries: Pick<FatigueEntry, 'type' | 'weeks' | 'notes'>[] = []) {
  const byWeek = new Map<number, WeekFatigue>()
  for (const { type: value, weeks, notes } of entries) {
    const type = normalizeFatigueType(value)
    if (!type) continue
    for (const week of weeks) if (!byWeek.has(week)) byWeek.set(week, { type, notes })
  }
  return byWeek
}

const DEFAULT_RULES = {
  deload: 'defaultDeloadRules',
  devolume: 'defaultDevolumeRules',
  taper: 'defaultTaperRules',
} as const

/** The instructions that the organisation gives for a kind; empty when it has none. */
export const defaultFatigueNotes = (
  settings: Pick<OrgSettings, (typeof DEFAULT_RULES)[FatigueType]>,
  type: FatigueType,
) => settings[DEFAULT_RULES[type]]?.notes ?? ''
