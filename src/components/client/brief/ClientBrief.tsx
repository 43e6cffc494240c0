import { Card } from '@/components/ui/Card'
import { ClientBriefCard } from './ClientBriefCard'
import { SuggestedNotes } from './SuggestedNotes'

/** The tab on who the client is, with notes that the AI proposes for their file. */
export const ClientBrief = ({ clientId }: { clientId: string }) => (
  <div className="@container">
    <div className="grid grid-cols-1 @3xl:grid-cols-[2fr_1fr] items-start gap-3">
      <Card className="p-4">
        <ClientBriefCard clientId={clientId} />
      </Card>
      <Card className="p-4">
        <SuggestedNotes clientId={clientId} />
      </Card>
    </div>
  </div>
)
