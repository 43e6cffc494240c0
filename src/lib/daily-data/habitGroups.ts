import { HABIT_CATEGORIES } from '@/data/daily-data/systemHabits'
import { groupBy, lookUp } from '@/lib/base/objects'
import type { CoachLibrary } from './coachLibrary'
import type { OrgHabit } from './habits'

export interface HabitGroup {
  category: string
  label: string
  emoji: string
  habits: OrgHabit[]
}

/** What can be added to a client's habits: all of the library that they lack, by category and in its order. */
export function habitCandidates(
  library: OrgHabit[],
  heldKeys: string[],
  /** Nothing while it loads: then no habit is left out on its account. */
  coachLibrary: Pick<CoachLibrary, 'mine' | 'shared'> | null,
): HabitGroup[] {
  const offered =
    coachLibrary &&
    new Set([...coachLibrary.mine, ...coachLibrary.shared].flatMap((item) => (item.kind === 'habit' ? item.key : [])))
  const candidates = library.filter(({ key }) => !heldKeys.includes(key) && (!offered || offered.has(key)))
  return [...groupBy(candidates, (habit) => habit.category || 'custom')].map(([category, habits]) => ({
    category,
    habits,
    ...(lookUp(HABIT_CATEGORIES, category) ?? { label: category, emoji: '📌' }),
  }))
}
