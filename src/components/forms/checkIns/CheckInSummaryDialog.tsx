/*
 * Shows an AI summary of one check-in in a dialog, with a way to make it again and to vote on its
 * use. The dialog passes its open flag down as the switch for the query. The panel then goes from
 * loading to either a message or the summary. The vote hangs on the suggestion id that came with
 * the summary, and is sent off without the panel waiting for it.
 */
import { RotateCw, ThumbsDown, ThumbsUp, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Spinner } from '@/components/ui/Spinner'
import { useAiCheckinPreread, useRefreshAiCheckinPreread } from '@/hooks/assistant/useAiCheckinPreread'
import { sendAiFeedback } from '@/lib/assistant/api'
import { errorMessageOr } from '@/lib/assistant/errors'
import { cn } from '@/lib/base/classes'

/**
 * The keys are the urgency values that the panel looks up. The const assertion keeps each tone a
 * literal type, so it can be checked against the variants of Badge.
 */
const PREREAD_URGENCY = {
  urgent: { label: 'Needs you today', tone: 'danger' },
  attention: { label: 'Needs a real reply', tone: 'warning' },
  routine: { label: 'Routine', tone: 'neutral' },
} as const

interface CheckInSummaryDialogProps {
  submissionId: string
  open: boolean
  onOpenChange: (open: boolean) => void
  clientName: string
}

/**
 * The panel gets open as enabled, which it hands to the query hook, so the wish for a summary
 * follows the dialog and not the page around it.
 */
export const CheckInSummaryDialog = ({ submissionId, open, onOpenChange, clientName }: CheckInSummaryDialogProps) => (
  <Dialog open={open} onOpenChange={onOpenChange}>
    <DialogContent data-testid="checkin-summary-dialog">
      <DialogHeader>
        <DialogTitle>AI summary</DialogTitle>
        <DialogDescription>{clientName}'s check-in, read against the rest of the data.</DialogDescription>
      </DialogHeader>
      <CheckInPrereadPanel submissionId={submissionId} enabled={open} />
    </DialogContent>
  </Dialog>
)

function CheckInPrereadPanel({ submissionId, enabled }: { submissionId: string; enabled: boolean }) {
  const { data, error, isLoading } = useAiCheckinPreread(submissionId, enabled)
  const refresh = useRefreshAiCheckinPreread(submissionId)
  // Loading has to be ruled out first: there is no preread yet at that point, and the next check
  // would announce that the summary is not available.
  if (isLoading) {
    return (
      <p data-testid="preread-loading" className="flex items-center gap-2 py-6 text-muted-foreground">
        <Spinner /> Reading this check-in against the rest of the data...
      </p>
    )
  }
  const preread = data?.preread
  // A failed request and an answer without a preread both end here. The error is passed along with
  // a fallback sentence for when it has no message to give.
  if (!preread) {
    return (
      <p role="alert" className="py-6 text-muted-foreground">
        {errorMessageOr(error, 'The summary is not available for this check-in.')}
      </p>
    )
  }

  // Two fallbacks for two cases: a missing urgency becomes "routine" before the lookup, and a
  // value that the table does not have gives undefined and then takes the routine entry. The badge
  // thus has a label and a tone either way.
  const urgency = PREREAD_URGENCY[preread.urgency ?? 'routine'] ?? PREREAD_URGENCY.routine
  // A summary without a confidence is not called thin. The limit itself is outside: 0.49 is thin,
  // 0.5 is not.
  const isThin = preread.confidence !== undefined && preread.confidence < 0.5
  // Sections without content drop out. Of watch_for only the first three are passed on, so five
  // points show as three. The Boolean around the lengths keeps React from printing a bare 0, and
  // the non-null assertions rest on those same tests. The key on UsefulnessVote remounts it for a
  // new suggestion id, so that a vote on the old summary does not carry over to the new one.
  return (
    <div data-testid="checkin-preread" className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-2">
        <Badge variant={urgency.tone}>{urgency.label}</Badge>
        {isThin && <span className="text-muted-foreground text-xs">worked from thin data</span>}
        <Button
          variant="ghost"
          size="sm"
          title="Make the summary again"
          data-testid="preread-refresh"
          disabled={refresh.isPending}
          onClick={() => refresh.mutate()}
          className="ml-auto"
        >
          <RotateCw className={cn(refresh.isPending && 'animate-spin')} />
          make it again
        </Button>
      </div>
      <p className="wrap-anywhere whitespace-pre-line leading-5.5">{preread.summary}</p>
      {preread.urgency !== 'routine' && preread.urgency_reason && (
        <p className="wrap-anywhere flex gap-2">
          <TriangleAlert className="mt-0.5 size-4 shrink-0 text-warning" aria-hidden />
          {preread.urgency_reason}
        </p>
      )}
      <Points title="Does not add up" points={preread.contradictions} />
      <Points title="Look at" points={preread.watch_for?.slice(0, 3)} />
      <Points title="Worth saying" points={preread.positives} />
      {Boolean(preread.missing_data?.length) && (
        <p className="text-muted-foreground">Nothing logged for: {preread.missing_data!.join(', ')}</p>
      )}
      {Boolean(preread.read_from?.length) && (
        <p
          data-testid="preread-read-from"
          className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs"
        >
          Read from
          {preread.read_from!.map((source) => (
            <Badge key={source}>{source}</Badge>
          ))}
        </p>
      )}
      <footer className="flex flex-wrap items-center gap-x-4 gap-y-2 border-t pt-3 text-muted-foreground text-xs">
        <span className="mr-auto">Your client doesn't see this. Made when you ask, kept with this check-in.</span>
        {data.suggestion_id && <UsefulnessVote key={data.suggestion_id} suggestionId={data.suggestion_id} />}
      </footer>
    </div>
  )
}

/**
 * A list that is left out counts as empty, so callers can pass optional fields as they are. The
 * text of a point is also its key, which relies on the points of one list being different.
 */
function Points({ title, points = [] }: { title: string; points?: string[] }) {
  if (points.length === 0) return null
  return (
    <section>
      <h3 className="font-semibold text-dense">{title}</h3>
      <ul className="mt-1 list-disc pl-5 leading-5.5 marker:text-muted-foreground">
        {points.map((point) => (
          <li key={point}>{point}</li>
        ))}
      </ul>
    </section>
  )
}

/**
 * The action is both what the vote state holds and what is sent as feedback.
 */
const VOTES = [
  { label: 'Useful', action: 'approved', Icon: ThumbsUp },
  { label: 'Not useful', action: 'rejected', Icon: ThumbsDown },
] as const

function UsefulnessVote({ suggestionId }: { suggestionId: string }) {
  // Null until a vote is cast. Nothing sets it back, so both buttons stay disabled until the
  // component is mounted anew.
  const [vote, setVote] = useState<'approved' | 'rejected' | null>(null)
  return (
    <span className="flex items-center gap-1">
      {vote ? 'Noted, thanks.' : 'Was this useful?'}
      {VOTES.map(({ label, action, Icon }) => (
        <Button
          key={action}
          variant="ghost"
          size="icon-sm"
          aria-label={label}
          aria-pressed={vote === action}
          disabled={vote !== null}
          onClick={() => {
            // Set before the request goes out, so the thanks show and the buttons lock at once. A
            // failed request does not undo it.
            setVote(action)
            // A lost vote is not worth a word.
            sendAiFeedback({ suggestion_id: suggestionId, action }).catch(() => {})
          }}
          className={cn(vote === action && 'bg-accent text-foreground')}
        >
          <Icon />
        </Button>
      ))}
    </span>
  )
}
