import { formatInt } from '@/lib/base/formats'
import type { MacroTarget } from '@/lib/meals/smart/settings'
import { signedPercent } from './builderParts'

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
    {Math.abs(dv) < 0.0005 ? '= goal' : `goal ${formatInt(goal.kcal)} · ${signedPercent(dv)}`}
  </p>
)
