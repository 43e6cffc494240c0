/*
 * Renders the small pills beside an exercise's name: one-sided work, intensifier, tempo, and the
 * weeks that have values of their own. The first three come from the row itself, the last from
 * WeekValuesContext, and a pill with nothing to say isn't rendered.
 */
import { type ReactNode, use } from 'react'
import { Hint } from '@/components/ui/Tooltip'
import { isUnilateralPattern } from '@/lib/training-log/logEntry'
import { intensifierInitials, intensifierTitle } from '@/lib/workout/intensifiers'
import type { ExerciseRow } from '@/lib/workout/records'
import { WeekValuesContext } from './weekValues'

/** What is special about a row, beside its name. */
export function ExerciseRowBadges({ row, isCardio }: { row: ExerciseRow; isCardio: boolean }) {
  // A cardio workout shows neither intensifier nor tempo, even if the row still holds them. The
  // L/R badge doesn't depend on this.
  const intensifier = isCardio ? undefined : row.intensifier?.type
  const tempo = isCardio ? undefined : row.tempo
  return (
    <>
      {isUnilateralPattern(row.exercise) && <RowBadge title="Each side on its own">L/R</RowBadge>}
      {intensifier && <RowBadge title={intensifierTitle(intensifier)}>{intensifierInitials(intensifier)}</RowBadge>}
      {tempo && <RowBadge title={`Tempo: ${tempo}`}>{tempo}</RowBadge>}
      <WeekValuesBadge row={row} />
    </>
  )
}

function WeekValuesBadge({ row }: { row: ExerciseRow }) {
  const values = use(WeekValuesContext)
  // Without a context value, or when `weeksOf` names no weeks for this row, the result is falsy
  // and the badge stays away.
  const weeks = values?.weeksOf(row)
  if (!weeks) return null
  return (
    <Hint text={`What you change here doesn't reach ${weeks}: View Progressions`}>
      <button
        type="button"
        onClick={values?.onView}
        className="finger-margin relative rounded-full bg-warning/11 px-1.5 text-left font-medium text-caption text-warning leading-4.5"
      >
        Own values in {weeks}
      </button>
    </Hint>
  )
}

/**
 * The pill cuts its text off at a maximum width, so the title is where a long tempo can be read in
 * full.
 */
const RowBadge = ({ title, children }: { title: string; children: ReactNode }) => (
  <span
    title={title}
    className="max-w-20 shrink-0 truncate rounded-full bg-info/11 px-1.5 font-medium text-caption text-info leading-4.5"
  >
    {children}
  </span>
)
