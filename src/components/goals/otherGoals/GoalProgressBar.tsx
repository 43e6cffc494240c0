/*
 * Draws one metric goal as a line with its name, current and target value and optional deadline,
 * above a bar with the percentage. It computes no progress itself: the caller supplies it, and
 * progressTone, which the phone rows use too, turns it into a colour.
 */
import { Badge } from '@/components/ui/Badge'
import { Progress } from '@/components/ui/Progress'
import { formatMonthDayYear } from '@/lib/base/dayTexts'
import { formatValueOrDash, formatValueWithUnit } from '@/lib/goals/overviewGoals'

/** Green for three quarters of the way, red below one. */
export const progressTone = (progress: number) => (progress >= 75 ? 'success' : progress >= 25 ? 'warning' : 'danger')

interface GoalProgressBarProps {
  name: string
  unit?: string | null
  target: number
  current: number | null
  /** From 0 to 100; nothing while it is not known. */
  progress: number | null
  deadline?: string | null
}

export function GoalProgressBar({ name, unit, target, current, progress, deadline }: GoalProgressBarProps) {
  // Unknown progress is drawn as an empty red bar with "0%". The tone goes by the unrounded share:
  // 74.6 reads "75%" but is still a warning, as the green starts at 75 exactly.
  const share = progress ?? 0
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-1.5">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-dense">
        <span className="wrap-anywhere font-medium">{name}</span>
        <span className="text-muted-foreground">
          {formatValueOrDash(current, unit)} → {formatValueWithUnit(target, unit)}
        </span>
        {deadline && <Badge variant="outline">{formatMonthDayYear(deadline)}</Badge>}
      </div>
      <div className="flex items-center gap-2">
        <Progress value={share} tone={progressTone(share)} aria-label={name} />
        <span className="w-9 shrink-0 text-right text-muted-foreground text-xs tabular-nums">{Math.round(share)}%</span>
      </div>
    </div>
  )
}
