import { Card } from '@/components/ui/Card'
import { useAiCoachBrief } from '@/hooks/assistant/useAiClientBrief'
import { cn } from '@/lib/base/classes'
import { ClientBriefCard } from './ClientBriefCard'
import { SuggestedNotes } from './SuggestedNotes'

/** The tab on who the client is, with notes that the AI proposes for their file. */
export function ClientBrief({ clientId }: { clientId: string }) {
  const { isLoading } = useAiCoachBrief(clientId)
  return (
    <div className="@container">
      <div className="grid grid-cols-1 @3xl:grid-cols-[2fr_1fr] items-start gap-3">
        <Card className="p-4">
          <ClientBriefCard clientId={clientId} />
        </Card>
        {/* Below the brief it shows when that has its height. */}
        <Card className={cn('p-4', isLoading && '@max-3xl:invisible')}>
          <SuggestedNotes clientId={clientId} />
        </Card>
      </div>
    </div>
  )
}
