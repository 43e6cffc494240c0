import type { WeekStats } from '@/lib/training-log/statistics'
import type { RoadmapWeekNote } from './records'

export const WEEK_NOTE_COLUMN = 'notes'

/** A week's note, found by its dates: the client's weeks may have begun on another day when it was written. */
export function weekNoteFor(
  notes: RoadmapWeekNote[],
  columnKey: string,
  { week_start, week_end }: Pick<WeekStats, 'week_start' | 'week_end'>,
): RoadmapWeekNote | undefined {
  return notes
    .filter((note) => note.column_key === columnKey)
    .filter(({ week_start_date }) => week_start <= week_start_date && week_start_date <= week_end)
    .reduce<RoadmapWeekNote | undefined>(
      (latest, note) => (latest && latest.week_start_date > note.week_start_date ? latest : note),
      undefined,
    )
}
