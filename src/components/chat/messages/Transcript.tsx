/*
 * Shows one voice note's transcript according to the status that its message carries. A status of
 * pending, empty or failed returns early with a line of its own, and the failed one may offer
 * another try through the callback from the parent. A finished transcript gets a fold button, and
 * its text goes through the search highlighter. Whether it is open depends on the local fold state
 * together with the current chat search.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Spinner } from '@/components/ui/Spinner'
import { useChatSearch } from '@/hooks/chat/useChatSearch'
import { cn } from '@/lib/base/classes'
import { textMatchesSearch } from '@/lib/chat/search'
import type { MessageAttachmentProps } from './MessageAttachment'
import { SearchHighlight } from './SearchHighlight'

/** What was said in a voice note, or how far its writing down has come. */
export function Transcript({ msg, canRetryTranscript, onRetryTranscript, retrying }: MessageAttachmentProps) {
  const { query } = useChatSearch()
  // A transcript starts unfolded, and the choice is kept per mounted component, not in the
  // message.
  const [isUnfolded, setIsUnfolded] = useState(true)
  const { transcript, transcript_status: status } = msg

  if (status === 'pending') {
    return (
      <p className="flex items-center gap-1.5 text-xs">
        <Spinner className="size-3" /> Transcribing…
      </p>
    )
  }
  if (status === 'empty') return <p className="text-xs">No speech heard</p>
  if (status === 'failed') {
    return (
      <p className="flex items-center gap-2 text-xs">
        No transcript yet
        {canRetryTranscript && (
          <button
            type="button"
            disabled={retrying}
            onClick={onRetryTranscript}
            className="inline-flex items-center gap-1 font-medium underline underline-offset-2 touch:min-h-11"
          >
            {retrying && <Spinner className="size-3" />}
            Try again
          </button>
        )}
      </p>
    )
  }
  // Covers a message without a status, a status unknown here and a finished one whose text is
  // missing or an empty string.
  if (status !== 'done' || !transcript) return null
  // A hit opens a folded transcript without touching the fold state, so it folds again by itself
  // once the query no longer matches.
  const isOpen = isUnfolded || textMatchesSearch(transcript, query)
  return (
    <div className="text-xs">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsUnfolded(!isUnfolded)}
        className="inline-flex items-center gap-1 font-medium touch:min-h-11"
      >
        <ChevronRight className={cn('size-3.5 transition-transform', isOpen && 'rotate-90')} aria-hidden />
        Transcript
      </button>
      {isOpen && (
        <p className="whitespace-pre-wrap italic [overflow-wrap:anywhere]">
          <SearchHighlight text={transcript} />
        </p>
      )}
    </div>
  )
}
