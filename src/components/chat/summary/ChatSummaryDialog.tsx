/*
 * Offers a summary of a conversation for a chosen period and scope, to copy or to hand on as a
 * note. The outer dialog holds the period, while the inner component asks the summary hook and
 * shows one of four states: writing, a summary, nothing to summarise, or a failure with a retry.
 * The footer with its buttons depends on a summary being there, and the note's title and the line
 * above the text are built from the same record.
 */
import { format } from 'date-fns'
import { Copy, NotebookPen, ScrollText } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent, DialogFooter } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Spinner } from '@/components/ui/Spinner'
import { useChatSummary } from '@/hooks/chat/useChatSummary'
import { copyText } from '@/hooks/copyText'
import { toast } from '@/hooks/toast'
import type { ChatSummary } from '@/lib/assistant/records'
import { pluralize } from '@/lib/base/text'

/** 0 takes the whole chat. */
const SUMMARY_PERIODS = [
  { value: '7', label: 'Last 7 days' },
  { value: '30', label: 'Last 30 days' },
  { value: '0', label: 'Whole chat' },
] as const
/**
 * Derived from the table, so a period added there is accepted by the state and the choice without
 * a second list to keep in step.
 */
type Period = (typeof SUMMARY_PERIODS)[number]['value']

const SCOPES = [
  { value: 'all', label: 'All messages' },
  { value: 'voice', label: 'Voice notes only' },
] as const

export interface ChatSummaryDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  conversationId: string
  /**
   * Without this callback the summary can be copied but the button for a note is not shown.
   */
  onSaveAsNote?: (title: string, content: string) => void
}

/** A month of talk in a few lines, to copy or to keep in the client's file. */
export function ChatSummaryDialog({ open, onOpenChange, ...summary }: ChatSummaryDialogProps) {
  // Held above the dialog's content, so the chosen period does not hang on whether Summary stays
  // mounted.
  const [period, setPeriod] = useState<Period>('30')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose aria-describedby={undefined} className={`${BARRED_DIALOG_CLASS} max-w-lg`}>
        <DialogBar icon={<ScrollText />} title="Chat summary" />
        <Summary {...summary} period={period} onChangePeriod={setPeriod} />
      </DialogContent>
    </Dialog>
  )
}

interface SummaryProps extends Pick<ChatSummaryDialogProps, 'conversationId' | 'onSaveAsNote'> {
  period: Period
  onChangePeriod: (period: Period) => void
}

function Summary({ conversationId, period, onChangePeriod, onSaveAsNote }: SummaryProps) {
  // The periods are strings for the segmented choice and numbers for the hook: '30' becomes 30,
  // and '0' becomes 0 for the whole chat. The scope is kept by the hook, not here.
  const { summary, isWriting, voiceOnly, chooseVoiceOnly, nothing, error, retry } = useChatSummary(
    conversationId,
    Number(period),
  )

  async function handleCopy(text: string) {
    // copyText answers with whether it worked, so success is not announced before the text is on
    // the clipboard.
    if (await copyText(text)) toast.success('Copied')
    else toast.error('The summary could not be copied.')
  }

  return (
    <>
      <div className="flex shrink-0 flex-col gap-2 px-5 pt-4">
        <SegmentedChoice
          aria-label="What to summarise"
          value={voiceOnly ? 'voice' : 'all'}
          options={SCOPES}
          onChange={(scope) => chooseVoiceOnly(scope === 'voice')}
        />
        <SegmentedChoice aria-label="Period" value={period} options={SUMMARY_PERIODS} onChange={onChangePeriod} />
      </div>
      <div
        aria-live="polite"
        className="wrap-anywhere max-h-[55vh] min-h-30 overflow-y-auto overscroll-contain whitespace-pre-wrap px-5 py-4 text-sm"
      >
        {isWriting ? (
          <p className="flex items-center gap-2 text-muted-foreground">
            <Spinner /> {voiceOnly ? 'Reading the voice notes…' : 'Reading the chat…'}
          </p>
        ) : summary ? (
          <>
            <p className="mb-2 text-muted-foreground text-xs">{metaLine(summary)}</p>
            {summary.summary}
          </>
        ) : nothing ? (
          <p className="text-muted-foreground">{nothing}</p>
        ) : (
          <LoadFailed error={error} onRetry={retry}>
            Could not summarise this chat.
          </LoadFailed>
        )}
      </div>
      {summary && (
        <DialogFooter className="shrink-0 border-border border-t px-5 py-3">
          <Button variant="outline" onClick={() => handleCopy(summary.summary)}>
            <Copy />
            Copy
          </Button>
          {onSaveAsNote && (
            <Button onClick={() => onSaveAsNote(noteTitle(summary), summary.summary)}>
              <NotebookPen />
              Save as note
            </Button>
          )}
        </DialogFooter>
      )}
    </>
  )
}

/**
 * The year stands with the last day alone, and both days are written in the browser's time zone.
 */
const spanOf = ({ from, to }: ChatSummary) =>
  `${format(new Date(from), 'd MMM')} to ${format(new Date(to), 'd MMM yyyy')}`

const noteTitle = (summary: ChatSummary) => `${summary.voice_only ? 'Voice notes' : 'Chat'} summary ${spanOf(summary)}`

function metaLine(summary: ChatSummary): string {
  // Twelve messages with two voice notes still untranscribed give three parts: the count, "2 not
  // transcribed yet" and the span. With none outstanding the middle part is the value false.
  const { messages, voice_only, untranscribed } = summary
  const parts = [
    pluralize(messages, voice_only ? 'voice note' : 'message'),
    untranscribed > 0 && `${untranscribed} not transcribed yet`,
    spanOf(summary),
  ]
  // Drops that false, which would otherwise be joined in as a word between two dots.
  return parts.filter(Boolean).join(' · ')
}
