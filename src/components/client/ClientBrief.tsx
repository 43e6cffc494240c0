/*
 * Renders the InPreparation panel under the title Brief, whichever client is given.
 */
import { InPreparation } from '@/components/core/InPreparation'

interface ClientBriefProps {
  clientId: string
}

export function ClientBrief(_: ClientBriefProps) {
  return <InPreparation title="Brief" />
}
