/*
 * Renders a single figure of a client's week for a given roadmap column. A switch on the column
 * picks the fields; calories, macros, steps, cardio and workouts end up in one shared value cell,
 * which adds a colour and a tooltip with the target, while the other columns return plain text or
 * an icon. Weeks that lie ahead mostly show a placeholder, and the running week shows its numbers
 * without a judgement. Status comes from helpers that compare the actual value with the target,
 * and a null status means no colour.
 */
import { Camera, Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import { formatSignedOrZero } from '@/lib/base/signed'
import type { RoadmapColumnKey } from '@/lib/goals/roadmap/columns'
import { type TargetStatus, weekTargetStatus, weekWorkoutsStatus, weightTrendStatus } from '@/lib/goals/roadmap/status'
import { DASH, formatIntOrDash, formatThousandsShort, stepsTargetText } from '@/lib/goals/roadmap/texts'
import { DEFAULT_TOLERANCE_PCT, formatCalorieGoalLine } from '@/lib/nutrition/macroStatus'
import { cardioMinutesOf } from '@/lib/training-log/cardioWeek'
import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'

interface WeekCellProps {
  /**
   * Notes are excluded by type, so the switch below needs no case for them.
   */
  column: Exclude<RoadmapColumnKey, 'notes'>
  week: WeekStats
  isFuture: boolean
  isCurrent: boolean
  phaseType: string
}

const Muted = ({ children }: { children: ReactNode }) => <span className="text-muted-foreground">{children}</span>
const NOTHING = <Muted>·</Muted>

/**
 * A good value gets no class here and looks like plain text; colour is kept for what needs
 * attention. The weight change is the exception, as it sets its own green.
 */
const STATUS_CLASSES = { good: '', warn: 'font-semibold text-warning', bad: 'font-semibold text-destructive' }

/** One figure of a week, as its column shows it. */
export function WeekCell({ column, week, isFuture, isCurrent, phaseType }: WeekCellProps): ReactNode {
  const number = (field: keyof WeekStats) => numberOrNull(week[field])
  // A week that still runs is judged in nothing yet: today's breakfast is no day, and there are workouts to go.
  const isOpen = isFuture || isCurrent
  const macro = (label: string, field: 'protein' | 'carbs' | 'fat', kind: 'protein' | 'macro') => (
    <MacroCell week={week} isFuture={isFuture} isOpen={isOpen} label={label} unit=" g" field={field} kind={kind} />
  )
  switch (column) {
    case 'avg_weight': {
      const weight = number('weight_avg')
      // Compares with null instead of testing for truth, so that a zero would still be shown as a
      // number.
      return isFuture || weight === null ? NOTHING : formatNumber(weight, 1)
    }
    case 'weight_change':
    case 'weight_change_pct': {
      const isPercent = column === 'weight_change_pct'
      const change = number(isPercent ? 'weight_change_pct' : 'weight_change_kg')
      if (isFuture || change === null) return NOTHING
      // The percent column stays uncoloured, and so does a week that isn't over. A gain of 0.5 kg
      // in a fat_loss phase turns red once the week has ended.
      const trend = isPercent || isOpen ? null : weightTrendStatus(change, phaseType)
      return (
        <span className={cn(trend === 'good' && 'text-success', trend === 'bad' && 'text-destructive')}>
          {formatSignedOrZero(change, 2)}
          {isPercent && '%'}
        </span>
      )
    }
    case 'calories':
      return (
        <MacroCell
          week={week}
          isFuture={isFuture}
          isOpen={isOpen}
          label="Calories"
          unit=""
          field="kcal"
          kind="calories"
        />
      )
    case 'protein':
      return macro('Protein', 'protein', 'protein')
    case 'carbs':
      return macro('Carbs', 'carbs', 'macro')
    case 'fat':
      return macro('Fat', 'fat', 'macro')
    case 'steps': {
      // The status is measured against the lower bound alone; the upper one goes into the tooltip
      // text.
      const [steps, least] = [number('steps_avg'), number('steps_target_min')]
      return (
        <WeekValueCell
          label="Steps"
          value={isFuture ? DASH : formatThousandsShort(steps)}
          target={stepsTargetText(least, number('steps_target_max'))}
          status={isOpen ? null : weekTargetStatus('steps', steps, least)}
        />
      )
    }
    case 'cardio': {
      // Minutes can be null when there was cardio of unknown length, which is different from 0.
      // The display is rounded, but the status is worked out from the unrounded minutes.
      const [minutes, target] = [cardioMinutesOf(week), number('cardio_target_minutes')]
      return (
        <WeekValueCell
          label="Cardio"
          value={isFuture || minutes === null ? DASH : `${Math.round(minutes)}'`}
          target={target === null ? null : `${target}'`}
          status={isOpen ? null : weekTargetStatus('cardio', minutes, target)}
        />
      )
    }
    case 'workouts':
      return <WorkoutsCell week={week} isFuture={isFuture} isCurrent={isCurrent} />
    case 'block':
      // Without a block name the falsy value itself is returned and React draws nothing. With the
      // name "Base" and week 3 it reads "Base · W3".
      return week.block_name && `${week.block_name}${week.block_week ? ` · W${week.block_week}` : ''}`
    case 'sets':
      return (
        <>
          {isFuture ? DASH : (week.sets_done ?? 0)} <Muted>/ {week.sets_planned ?? 0}</Muted>
        </>
      )
    case 'weeks_out':
      return week.weeks_to_milestone
    case 'photos':
      return week.has_photos && <Camera aria-label="Photos" className="inline size-4 text-tone-photos" />
    case 'checkin':
      return week.has_checkin && <Check aria-label="Check-in" className="inline size-4 text-success" />
  }
}

interface MacroCellProps {
  week: WeekStats
  isFuture: boolean
  isOpen: boolean
  label: string
  unit: string
  /**
   * The target is read from the same name with "_target" appended, so kcal is compared with
   * kcal_target. A new field needs its counterpart in WeekStats.
   */
  field: 'kcal' | 'protein' | 'carbs' | 'fat'
  kind: 'calories' | 'protein' | 'macro'
}

function MacroCell({ week, isFuture, isOpen, label, unit, field, kind }: MacroCellProps) {
  const actual = numberOrNull(week[field])
  const target = numberOrNull(week[`${field}_target`])
  // A stored tolerance of 0 is kept, since the default steps in for null alone.
  const tolerance = numberOrNull(week.nutrition_tolerance_pct) ?? DEFAULT_TOLERANCE_PCT
  return (
    <WeekValueCell
      label={label}
      unit={unit}
      value={isFuture ? DASH : formatIntOrDash(actual)}
      target={target === null ? null : formatIntOrDash(target)}
      status={isOpen ? null : weekTargetStatus(kind, actual, target, tolerance)}
      extra={kind === 'calories' ? formatCalorieGoalLine(target, tolerance) : null}
    />
  )
}

function WorkoutsCell({ week, isFuture, isCurrent }: Pick<WeekCellProps, 'week' | 'isFuture' | 'isCurrent'>) {
  // Missing counts are taken as 0, so the cell can read "0/0" but never shows an empty number.
  const [done, planned, extra] = [week.workouts_done ?? 0, week.workouts_planned ?? 0, week.workouts_extra ?? 0]
  if (isFuture) {
    return (
      <>
        {DASH} <Muted>{planned} planned</Muted>
      </>
    )
  }
  // With 2 of 4 done and 1 extra in the running week this reads "2/4 +1 so far", uncoloured. The
  // extra ones are not part of the status.
  return (
    <WeekValueCell
      label="Workouts"
      value={`${done}/${planned}`}
      target={`${planned} planned${isCurrent ? ', so far' : ''}`}
      status={isCurrent ? null : weekWorkoutsStatus(done, planned)}
      after={
        (extra > 0 || isCurrent) && (
          <Muted>
            {extra > 0 && ` +${extra}`}
            {isCurrent && ' so far'}
          </Muted>
        )
      }
    />
  )
}

interface WeekValueCellProps {
  label: string
  value: string
  target: string | null
  status: TargetStatus
  unit?: string
  /** A second line of the tooltip. */
  extra?: string | null
  /**
   * Stands behind the value, outside the coloured span, so the status colour doesn't reach it.
   */
  after?: ReactNode
}

/** A value in the colour of how it stands, with its target in the tooltip. A value that isn't there yet has none. */
export function WeekValueCell({ label, value, target, status, unit = '', extra, after }: WeekValueCellProps) {
  const shown = (
    <span>
      <span className={status ? STATUS_CLASSES[status] : undefined}>{value}</span>
      {after}
    </span>
  )
  // Callers have to pass the DASH constant itself for a missing value, because the tooltip is left
  // out by comparing with it.
  if (value === DASH) return shown
  // The text "none" counts as no target, just like null. Otherwise the tooltip reads like "Protein
  // 24 g · target 152 g", where the unit brings its own leading space.
  const hasTarget = target !== null && target !== 'none'
  return (
    <Hint
      text={
        <>
          {label} {value}
          {unit} · {hasTarget ? `target ${target}${unit}` : 'no target'}
          {extra && <span className="block opacity-70">{extra}</span>}
        </>
      }
    >
      {shown}
    </Hint>
  )
}
