import { loadToKg } from './loads'

const SET_KINDS = [
  'normal',
  'warmup',
  'drop-set',
  'rest-pause',
  'myo-reps',
  'pauses',
  'cluster',
  'partials',
  'mechanical-drop',
] as const

export type SetKind = (typeof SET_KINDS)[number]

export interface SetKindBadgeStyle {
  short: string
  label: string
  className: string
}

/** The badge of every kind but the normal set, in the order of the kind choices. */
export const SET_KIND_BADGES: Record<Exclude<SetKind, 'normal'>, SetKindBadgeStyle> = {
  warmup: { short: 'W', label: 'Warm-up', className: 'bg-muted-foreground text-background' },
  'drop-set': { short: 'D', label: 'Dropset', className: 'bg-orange-700 text-white' },
  'rest-pause': { short: 'RP', label: 'Rest-pause', className: 'bg-blue-600 text-white' },
  'myo-reps': { short: 'MR', label: 'Myo-reps', className: 'bg-purple-600 text-white' },
  pauses: { short: 'P', label: 'Paused reps', className: 'bg-amber-700 text-white' },
  cluster: { short: 'CL', label: 'Cluster set', className: 'bg-teal-700 text-white' },
  partials: { short: 'PT', label: 'Partials', className: 'bg-pink-700 text-white' },
  'mechanical-drop': { short: 'MD', label: 'Mechanical drop', className: 'bg-rose-700 text-white' },
}

export const SET_KIND_OPTIONS: { value: SetKind; short: string; label: string }[] = [
  { value: 'normal', short: 'S', label: 'Normal set' },
  ...Object.entries(SET_KIND_BADGES).map(([kind, { short, label }]) => ({ value: kind as SetKind, short, label })),
]

/** The labels of prescribed and logged set fields. */
export const SET_FIELD_LABELS: Record<string, string> = {
  reps: 'Reps',
  rir: 'RIR',
  rpe: 'RPE',
  percent_1rm: '%1RM',
  load: 'Load',
  time: 'Time',
  speed: 'Speed',
  distance: 'Distance',
  calories: 'Calories',
  heart_rate: 'HR',
  bar_speed_zone: 'Speed Zone',
}

interface OfKind {
  set_type?: string | null
  setType?: string | null
}

export function setKindOf(set: OfKind): SetKind {
  const kind = set.set_type ?? set.setType
  return SET_KINDS.includes(kind as SetKind) ? (kind as SetKind) : 'normal'
}

/** Everything but the warm-ups. */
export function workingSets<S extends OfKind>(sets: S[]): S[] {
  return sets.filter((set) => setKindOf(set) !== 'warmup')
}

/** Warm-ups come first, then normal sets, then every special kind. */
export function setKindRank(kind: SetKind): number {
  if (kind === 'warmup') return 0
  return kind === 'normal' ? 1 : 2
}

export interface SetKeyColumn {
  /** Pairs sets across logs: w1, s2, drop-set1. */
  key: string
  type: SetKind
  /** Counts from 1 within the kind. */
  ordinal: number
}

export interface OrderedSet<S> extends SetKeyColumn {
  set: S
}

const KEY_PREFIX: Partial<Record<SetKind, string>> = { warmup: 'w', normal: 's' }

/** The sets of one exercise in display order, numbered within their kind. */
export function orderSetsByKind<S extends OfKind>(sets: S[]): OrderedSet<S>[] {
  const counts = new Map<SetKind, number>()
  const numbered = sets.map((set) => {
    const type = setKindOf(set)
    const ordinal = (counts.get(type) ?? 0) + 1
    counts.set(type, ordinal)
    return { key: `${KEY_PREFIX[type] ?? type}${ordinal}`, type, ordinal, set }
  })
  return numbered.sort(byKind([...counts.keys()]))
}

/** The rows needed to show the sets of several logs of one exercise side by side. */
export function mergeSetKeys<S>(logs: OrderedSet<S>[][]): SetKeyColumn[] {
  const columns = new Map<string, SetKeyColumn>()
  const kinds = new Set<SetKind>()
  for (const { key, type, ordinal } of logs.flat()) {
    kinds.add(type)
    if (!columns.has(key)) columns.set(key, { key, type, ordinal })
  }
  return [...columns.values()].sort(byKind([...kinds]))
}

/** By rank, special kinds by their first appearance, and by number within a kind. */
function byKind(appearance: SetKind[]) {
  return (a: SetKeyColumn, b: SetKeyColumn) =>
    setKindRank(a.type) - setKindRank(b.type) ||
    appearance.indexOf(a.type) - appearance.indexOf(b.type) ||
    a.ordinal - b.ordinal
}

export interface ComparableSet extends OfKind {
  load?: number | string | null
  loadUnit?: string | null
  reps?: number | string | null
  isAssisted?: boolean
}

export type SetComparison = 'up' | 'down' | 'same'

/** Whether the first set beats the second; none when they can't be compared or each is better in one respect. */
export function compareSetPerformance(
  first: ComparableSet | null | undefined,
  second: ComparableSet | null | undefined,
): SetComparison | null {
  if (!isComparable(first) || !isComparable(second)) return null
  const load = loadToKg(first.load, first.loadUnit) - loadToKg(second.load, second.loadUnit)
  const reps = Number(first.reps) - Number(second.reps)
  if (load === 0 && reps === 0) return 'same'
  if (load >= 0 && reps >= 0) return 'up'
  if (load <= 0 && reps <= 0) return 'down'
  return null
}

function isComparable(
  set: ComparableSet | null | undefined,
): set is ComparableSet & { load: number | string; reps: number | string } {
  if (!set || setKindOf(set) !== 'normal' || (set.isAssisted && Number(set.load) > 0)) return false
  return isPresent(set.load) && isPresent(set.reps)
}

function isPresent(value: number | string | null | undefined): boolean {
  return value !== null && value !== undefined && value !== ''
}
