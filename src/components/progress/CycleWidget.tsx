import { InPreparation } from '@/components/core/InPreparation'
import { Card } from '@/components/ui/Card'

export interface CycleWidgetProps {
  clientId: string
  orgId: string
  /** Inside a card of the board, which brings its own frame. */
  embedded?: boolean
}

/** A client's menstrual cycle: the days of their periods and what follows from them. */
export function CycleWidget({ embedded = false }: CycleWidgetProps) {
  const content = <InPreparation title="Menstrual Cycle" />
  return embedded ? content : <Card className="px-4">{content}</Card>
}
