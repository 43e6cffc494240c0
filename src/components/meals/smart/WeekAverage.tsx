import { formatInt } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import type { MacroTarget } from '@/lib/meals/smart/settings'

interface WeekAverageProps {
  /** "A week with 4 training days averages" */
  lead: string
  avg: number
  /** How far that is from the goal, as a part of it. */
  dv: number
  goal: MacroTarget
}

export const WeekAverage = ({ lead, avg, dv, goal }: WeekAverageProps) => (
  <p className="text-dense">
    {lead} <strong className="tabular-nums">{formatInt(avg)}</strong> kcal a day ·{' '}
    {Math.abs(dv) < 0.0005 ? '= goal' : `goal ${formatInt(goal.kcal)} · ${formatSignedPercent(100 * dv)}`}
  </p>
)
