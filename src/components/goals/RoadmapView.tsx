import { InPreparation } from '@/components/core/InPreparation'

export interface RoadmapViewProps {
  clientId: string
  orgId: string
}

export function RoadmapView(_: RoadmapViewProps) {
  return <InPreparation title="Roadmap" />
}
