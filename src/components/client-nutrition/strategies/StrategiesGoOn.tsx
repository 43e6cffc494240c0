import { useStrategiesGoingOn } from '@/hooks/client-nutrition/useStrategiesGoingOn'
import type { IsoDay } from '@/lib/base/dates'

interface StrategiesGoOnProps {
  clientId: string
  orgId: string
  /** The day from which the client gets another goal or phase. */
  from: IsoDay
  /** It is a phase, and the one that runs ends for it. */
  startsPhase?: boolean
}

/** Names the refeeds and breaks that go on with their own numbers. */
export function StrategiesGoOn({ clientId, orgId, from, startsPhase = false }: StrategiesGoOnProps) {
  const lines = useStrategiesGoingOn(clientId, orgId, from, startsPhase)
  if (lines.length === 0) return null
  return (
    <ul data-testid="strategies-go-on" className="rounded-control bg-muted px-3 py-2 text-dense">
      {lines.map((line) => (
        <li key={line}>{line}</li>
      ))}
    </ul>
  )
}
