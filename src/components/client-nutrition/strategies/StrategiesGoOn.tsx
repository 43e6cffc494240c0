import { useGoalsToCome, useStrategiesGoingOn } from '@/hooks/client-nutrition/useStrategiesGoingOn'
import type { IsoDay } from '@/lib/base/dates'

interface StrategiesGoOnProps {
  clientId: string
  orgId: string
  /** The day from which the client gets another goal or phase. */
  from: IsoDay
  /** It is a phase, and the one that runs ends for it. */
  startsPhase?: boolean
  /** Not where the goals planned for later stand already. */
  namesGoals?: boolean
}

/** Names what will take the place of the goal that begins: refeeds and breaks with numbers of their own, and a goal planned before. */
export function StrategiesGoOn({ clientId, orgId, from, startsPhase = false, namesGoals = true }: StrategiesGoOnProps) {
  const goals = useGoalsToCome(clientId, from, startsPhase)
  const strategies = useStrategiesGoingOn(clientId, orgId, from, startsPhase)
  const lines = namesGoals ? [...strategies, ...goals] : strategies
  if (lines.length === 0) return null
  return (
    <ul data-testid="strategies-go-on" className="rounded-control bg-muted px-3 py-2 text-dense">
      {lines.map((line) => (
        <li key={line}>{line}</li>
      ))}
    </ul>
  )
}
