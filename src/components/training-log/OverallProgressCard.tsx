/*
 * Sums up a client's strength trend and how much of the plan was done. The figures arrive worked
 * out in progress and adherence; the card itself only turns them into percentages, dates and
 * weights. A dash takes the place of a figure that has nothing to be measured against, and the
 * chart, the badge and the two exercise changes drop out when their data is missing. Figure draws
 * the three numbers in the middle, and Change the exercises that moved most.
 */
import { format } from 'date-fns'
import type { ReactNode } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { ExpandButton } from '@/components/ui/board/FocusLayout'
import { Card } from '@/components/ui/Card'
import { Chart } from '@/components/ui/chart/Chart'
import { cn } from '@/lib/base/classes'
import { fromIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, weightUnitLabel } from '@/lib/training-log/loads'
import type { sumTrainingAdherence } from '@/lib/training-log/overview'
import type { OverallProgress, ProgressStatus, StrengthChange } from '@/lib/training-log/strengthProgress'
import type { OpenExercise } from './NewRecords'

interface OverallProgressCardProps {
  /**
   * This flag and the one in adherence are read separately: this one adds the remark about
   * recovery weeks under the strength rate, the other adds it under the working sets.
   */
  progress: OverallProgress & { isWithoutRecovery?: boolean }
  adherence: ReturnType<typeof sumTrainingAdherence> & { isWithoutRecovery?: boolean }
  unitSystem: UnitSystem
  exerciseName: (exerciseId: string) => string
  onOpenExercise: OpenExercise
  isFocused: boolean
}

/**
 * Typed as a full Record, so a new status won't compile until it has a label and a colour here.
 */
const STATUS: Record<ProgressStatus, { label: string; variant: BadgeVariant }> = {
  progressing: { label: 'Progressing', variant: 'success' },
  steady: { label: 'Steady', variant: 'neutral' },
  dropping: { label: 'Dropping', variant: 'danger' },
}

/**
 * A negative number brings its own minus sign, and zero gets none: 1.5 becomes +1.5%, -2 becomes
 * -2%, 0 becomes 0%. Nothing is rounded here.
 */
const signed = (value: number) => `${value > 0 ? '+' : ''}${value}%`
/**
 * Needs planned above zero, which both callers check first. More done than planned goes past a
 * hundred: 10 of 8 is 125%.
 */
const percentOf = (done: number, planned: number) => `${Math.round((done / planned) * 100)}%`
const shortDay = (day: string) => format(fromIsoDate(day), 'MMM d')
/**
 * The index is a ratio with 1 for the first workout, so 1.052 reads 5.2% and 0.97 reads -3%, to
 * one decimal. A gain gets no plus sign here, unlike in signed.
 */
const againstFirst = (index: number) => `${Math.round((index - 1) * 1000) / 10}% vs first workout`

/** How the client's strength has changed, and how much of the plan was done for it. */
export function OverallProgressCard(props: OverallProgressCardProps) {
  // The props are kept whole as well, since both Change blocks get them by spreading.
  const { progress, adherence, isFocused } = props
  const { status, ratePctPerWeek, exercisesConsidered, trajectory, newBests, mostImproved, mostDropped } = progress
  const { workouts, sets, isWithoutRecovery } = adherence
  // Only a null rate becomes a dash; a rate of 0 is a real result and shows as 0%. The chart waits
  // for two weeks of data because one point makes no line, and that check also vouches for the
  // first entry read below it. Its reference at 1 marks the level of the first workout. With
  // nothing planned, 3 workouts read 3 / — and the percentage is skipped, as it would divide by
  // zero.
  return (
    <Card className="flex h-full flex-col gap-3 p-4">
      <div className="flex items-center gap-2">
        <h3 className="font-semibold text-heading">Overall progress</h3>
        <span className="mr-auto text-muted-foreground text-xs">last 8 weeks</span>
        <ExpandButton />
      </div>
      <div>
        <p className="flex flex-wrap items-center gap-2">
          <span>
            <b className="font-semibold text-title tabular-nums">
              {ratePctPerWeek === null ? '—' : signed(ratePctPerWeek)}
            </b>{' '}
            a week
          </span>
          {status && <Badge variant={STATUS[status].variant}>{STATUS[status].label}</Badge>}
        </p>
        <p className="text-muted-foreground text-xs">
          estimated strength · {pluralize(exercisesConsidered, 'exercise')}
          {progress.isWithoutRecovery && ', recovery weeks apart'}
        </p>
      </div>
      {trajectory.length >= 2 && (
        <div>
          <Chart
            bare
            label="Strength index by week"
            height={isFocused ? 140 : 64}
            data={trajectory}
            nameKey="week"
            series={[
              { kind: 'line', key: 'index', label: 'Strength index', color: 'status-success', format: againstFirst },
            ]}
            references={[{ value: 1 }]}
            formatName={shortDay}
            yAxis={{ domain: ['auto', 'auto'] }}
          />
          <div className="flex justify-between text-caption text-muted-foreground">
            <span>{shortDay(trajectory[0]!.week)}</span>
            <span>now</span>
          </div>
        </div>
      )}
      <dl className="grid grid-cols-3 gap-3">
        <Figure
          label="Workouts"
          value={`${workouts.done} / ${workouts.planned || '—'}`}
          sub={
            workouts.planned > 0 ? `${percentOf(workouts.done, workouts.planned)} of planned` : 'no plan these weeks'
          }
        />
        <Figure
          label="Working sets"
          value={sets.planned > 0 ? percentOf(sets.done, sets.planned) : '—'}
          sub={
            sets.planned > 0
              ? `${sets.done} of ${sets.planned} planned${isWithoutRecovery ? ', recovery weeks apart' : ''}`
              : `${sets.done} done`
          }
        />
        <Figure label="New bests" value={`${newBests.count} / ${newBests.of || '—'}`} sub="exercises beat their best" />
      </dl>
      {(mostImproved || mostDropped) && (
        <div className="grid gap-3 sm:grid-cols-2">
          {mostImproved && <Change {...props} label="Most improved" change={mostImproved} tone="text-success" />}
          {mostDropped && <Change {...props} label="Most dropped" change={mostDropped} tone="text-destructive" />}
        </div>
      )}
    </Card>
  )
}

/**
 * Belongs inside a dl, where a div may wrap each pair of dt and dd.
 */
const Figure = ({ label, value, sub }: { label: string; value: ReactNode; sub: string }) => (
  <div>
    <dt className="text-muted-foreground text-xs">{label}</dt>
    <dd>
      <b className="font-semibold text-base tabular-nums">{value}</b>
      <span className="block text-caption text-muted-foreground leading-4">{sub}</span>
    </dd>
  </div>
)

/**
 * Picks just the three card props that it uses, which keeps their types tied to the card's; the
 * others that the spread brings along are ignored.
 */
interface ChangeProps extends Pick<OverallProgressCardProps, 'unitSystem' | 'exerciseName' | 'onOpenExercise'> {
  label: string
  change: StrengthChange
  /**
   * A text colour class that the caller sets by the kind of change, not worked out from the sign
   * of pct.
   */
  tone: string
}

function Change({ label, change, tone, unitSystem, exerciseName, onOpenExercise }: ChangeProps) {
  const { exerciseId, firstKg, lastKg, pct } = change
  // Looked up once, so the name on the button is the one that onOpenExercise receives.
  const name = exerciseName(exerciseId)
  // The unit is written once, after both weights. The percentage goes through toTenth first
  // because signed prints a number with all its decimals.
  return (
    <div className="text-dense">
      <p className="text-muted-foreground text-xs">{label}</p>
      <button
        type="button"
        className="finger-margin relative wrap-anywhere text-left font-medium underline-offset-4 hover:underline"
        onClick={() => onOpenExercise(exerciseId, name)}
      >
        {name}
      </button>
      <p className="text-muted-foreground text-xs">
        {formatWeight(firstKg, unitSystem)} → {formatWeight(lastKg, unitSystem)} {weightUnitLabel(unitSystem)}{' '}
        <b className={cn('font-semibold', tone)}>{signed(toTenth(pct))}</b>
      </p>
    </div>
  )
}
