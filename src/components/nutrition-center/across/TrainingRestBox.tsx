/*
 * Compares average intake on days with a logged workout and on days without one, in a table of
 * calories and macros with a sentence on the calories below. splitTrainingRestDays sorts the
 * weeks' days into the two groups and summarizes each, and the rows read average, deviation and
 * tone from those summaries. With no days in either group a short text replaces the table. With
 * days in one group alone, the table stays but the comparison gives way to a note.
 */
import { statusTextClass } from '@/components/nutrition/statusTones'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatInt } from '@/lib/base/formats'
import { shownDifference } from '@/lib/base/numbers'
import { formatSignedPercent, formatSignedValue } from '@/lib/base/signed'
import type { GoalFor } from '@/lib/nutrition-center/days'
import { type DaysSummary, type NutritionWeek, splitTrainingRestDays } from '@/lib/nutrition-center/weekSeries'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { Figure, InsightBox, InsightNote, NothingYet } from './InsightBox'

interface TrainingRestBoxProps {
  weeks: NutritionWeek[]
  /** Days with a logged workout. */
  workoutDays: ReadonlySet<IsoDay>
  /**
   * This, accountDefault and basis are not used here directly; they go on to the split, which
   * judges the days against their goals.
   */
  goalFor: GoalFor
  accountDefault: number | null | undefined
  basis: CarbDisplayBasis
  isLoading?: boolean
  missing?: string | null
  isRetrying?: boolean
  onRetry?: () => unknown
}

/**
 * Each field names a key of DaysSummary, and as const keeps the names exact, so that difference
 * accepts these four alone. Calories have an empty unit, which GroupCell leaves out together with
 * its space.
 */
const ROWS = [
  { name: 'Calories', field: 'calories', unit: '' },
  { name: 'Protein', field: 'protein', unit: 'g' },
  { name: 'Carbs', field: 'carbs', unit: 'g' },
  { name: 'Fat', field: 'fat', unit: 'g' },
] as const

/** Whether the client eats otherwise on days with a workout. */
export function TrainingRestBox(props: TrainingRestBoxProps) {
  // What remains in state is isLoading, missing, isRetrying and onRetry. They are spread onto
  // InsightBox, so their names have to match its props.
  const { weeks, workoutDays, goalFor, accountDefault, basis, ...state } = props
  // A day's group depends only on whether its date is in workoutDays, so a workout that was never
  // logged leaves its day among the rest days.
  const { training, rest } = splitTrainingRestDays(weeks, (day) => workoutDays.has(day), goalFor, accountDefault, basis)
  // Null here means that one group has no calorie average. The note below then names the group
  // that has days, looking at training first.
  const more = difference(training, rest, 'calories')
  return (
    <InsightBox
      testId="nc-training-box"
      title="Training days vs rest days"
      subtitle="training day = a workout logged that day"
      {...state}
    >
      {training.n + rest.n === 0 ? (
        <NothingYet>No food logs in this period.</NothingYet>
      ) : (
        <>
          <table className="w-full text-dense">
            <thead className="text-caption text-muted-foreground">
              <tr className="border-border border-b [&>th]:pb-1 [&>th]:font-medium">
                <td />
                <th data-testid="nc-training-n" className="text-right">
                  Training ({training.n} d)
                </th>
                <th data-testid="nc-rest-n" className="text-right">
                  Rest ({rest.n} d)
                </th>
                <th className="text-right">Difference</th>
              </tr>
            </thead>
            <tbody>
              {ROWS.map(({ name, field, unit }) => {
                // Worked out for each row on its own, so a nutrient without an average in one
                // group shows a dash while the other rows keep their difference.
                const gap = difference(training, rest, field)
                return (
                  <tr key={name} className="align-top [&>*]:py-1">
                    <th className="text-left font-normal">{name}</th>
                    <GroupCell cell={training[field]} unit={unit} />
                    <GroupCell cell={rest[field]} unit={unit} />
                    <td className="text-right tabular-nums">{gap === null ? '–' : formatSignedValue(gap, unit)}</td>
                  </tr>
                )
              })}
            </tbody>
          </table>
          {more === null ? (
            <NothingYet>Logs on {training.n > 0 ? 'training' : 'rest'} days only, nothing to compare yet.</NothingYet>
          ) : (
            <InsightNote testId="nc-training-insight">
              On training days <Figure>{formatSignedValue(more, 'kcal')}</Figure> a day vs rest days. Each group is
              judged against the goal in force on its own days.
            </InsightNote>
          )}
        </>
      )}
    </InsightBox>
  )
}

/**
 * The check is for null and not for falsy values, so an average of 0 still counts. Training goes
 * in first because the texts read the result as training compared with rest.
 */
function difference(training: DaysSummary, rest: DaysSummary, field: (typeof ROWS)[number]['field']): number | null {
  const [onTraining, onRest] = [training[field].avg, rest[field].avg]
  return onTraining === null || onRest === null ? null : shownDifference(onTraining, onRest)
}

function GroupCell({ cell, unit }: { cell: DaysSummary['calories']; unit: string }) {
  // A dash stands for no average, whereas an average of 0 is printed as a number. The line about
  // the goal appears only when there is a deviation, and its color follows the tone of the cell.
  if (cell.avg === null) return <td className="text-right">–</td>
  return (
    <td className="text-right tabular-nums">
      {formatInt(cell.avg)}
      {unit && ` ${unit}`}
      {cell.deviationPct !== null && (
        <span className={cn('block text-caption', statusTextClass(cell.tone))}>
          {formatSignedPercent(cell.deviationPct)} vs goal
        </span>
      )}
    </td>
  )
}
