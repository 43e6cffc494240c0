/*
 * Draws the search field of a conversation with its hit counter and the buttons for stepping
 * between hits. It keeps no search state: the text, the hits and the position come from the
 * ThreadSearch object, and typing, keys and buttons call back into it. Enter steps to older hits
 * and Shift+Enter to newer ones, the same as the arrows.
 */
import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import type { ThreadSearch } from '@/hooks/chat/useThreadSearch'
import { pluralize } from '@/lib/base/text'

const LABEL = 'Search messages and voice notes'

/** Looks through one conversation, from the newest hit to the oldest. */
export function SearchBar({ search }: { search: ThreadSearch }) {
  // Positions run from the oldest hit at 0 to the newest at count - 1, and below 0 there is none.
  // With 5 hits, position 4 reads "5 of 5" and disables the newer button; stepping to older hits
  // ends at position 0, "1 of 5".
  const { text, setText, query, count, withoutTranscript, position, toOlder, toNewer, close } = search
  const field = useRef<HTMLInputElement>(null)
  // Focus waits for the next animation frame, and the cleanup cancels it if the bar is gone by
  // then.
  useEffect(() => {
    const frame = requestAnimationFrame(() => field.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [])

  // Escape needs no return of its own, as the Enter check ends the handler. Enter's default action
  // is prevented, so it only moves between hits.
  function handleKeyDown(event: KeyboardEvent) {
    if (event.key === 'Escape') close()
    if (event.key !== 'Enter') return
    event.preventDefault()
    if (event.shiftKey) toNewer()
    else toOlder()
  }

  return (
    <div role="search" className="flex flex-wrap items-center gap-1 border-b px-3 py-2">
      <Input
        ref={field}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKeyDown}
        placeholder={LABEL}
        aria-label={LABEL}
        className="h-8 flex-1"
      />
      {query && (
        <span role="status" className="shrink-0 px-1.5 text-muted-foreground text-xs tabular-nums">
          {count > 0 ? `${position + 1} of ${count}` : 'No matches'}
        </span>
      )}
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Older match (Enter)"
        title="Older match (Enter)"
        disabled={position <= 0}
        onClick={toOlder}
      >
        <ChevronUp />
      </Button>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Newer match (Shift+Enter)"
        title="Newer match (Shift+Enter)"
        disabled={position < 0 || position === count - 1}
        onClick={toNewer}
      >
        <ChevronDown />
      </Button>
      <Button variant="ghost" size="icon-sm" aria-label="Close search (Esc)" title="Close search (Esc)" onClick={close}>
        <X />
      </Button>
      {query && withoutTranscript > 0 && (
        <p className="basis-full px-1 text-muted-foreground text-xs">
          Not searched: {pluralize(withoutTranscript, 'voice note')} without a transcript
        </p>
      )}
    </div>
  )
}
