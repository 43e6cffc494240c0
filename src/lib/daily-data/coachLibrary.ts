/** One of a coach's own metrics or habits, usable in every client's daily log and in templates. */
export interface CoachLibraryItem {
  key: string
  kind: 'metric' | 'habit'
  name: string
  input_type: string
  unit: string | null
  min: number | null
  max: number | null
  options: LibraryOption[] | null
  category: string | null
  goal_value: number | null
  description: string | null
  emoji: string | null
  /** Only on other coaches' items. */
  owner_name?: string | null
}

export interface LibraryOption {
  value: string
  label: string
  numeric_value?: number | null
}

export interface CoachLibrary {
  mine: CoachLibraryItem[]
  shared: CoachLibraryItem[]
  others: CoachLibraryItem[]
}

export type NewCoachLibraryItem = { org_id: string; kind: CoachLibraryItem['kind']; name: string } & Partial<
  Omit<CoachLibraryItem, 'key' | 'owner_name'>
>

export const EMPTY_COACH_LIBRARY: CoachLibrary = { mine: [], shared: [], others: [] }

/** Input types that a library metric keeps as a daily-log question; any other becomes "number". */
export const FIELD_INPUT_TYPES = ['number', 'scale', 'select', 'boolean', 'time', 'text']

/** Categories that a library metric keeps; any other becomes "custom". */
export const METRIC_CATEGORIES = ['body', 'health_markers', 'sleep', 'nutrition', 'activity', 'wellness']

export function collectLibraryKeys(library: CoachLibrary | null | undefined): Set<string> {
  const { mine, shared, others } = library ?? EMPTY_COACH_LIBRARY
  return new Set([...mine, ...shared, ...others].map((item) => item.key))
}

/** "from Ana's library" for another coach's item, nothing for one's own. */
export function libraryOriginLabel(key: string, library: CoachLibrary | null | undefined): string | null {
  const item = library?.others.find((other) => other.key === key)
  return item ? `from ${item.owner_name || 'another coach'}'s library` : null
}
