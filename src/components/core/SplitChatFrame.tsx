/*
 * Shows a client's chat beside the page and lets the user resize it or fold it to a narrow strip.
 * The frame holds both states: the width, a percentage of the row around it that is stored per
 * user, and whether it is folded. Dragging and arrow keys on the handle both end in the same
 * resize function, which updates the screen and the stored width together. The chat panel's own
 * code loads separately, behind a spinner.
 */
import { MessageSquare } from 'lucide-react'
import { type PointerEvent, Suspense, useRef, useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { useAuth } from '@/hooks/core/useAuth'
import { readSplitChatWidth, saveSplitChatWidth } from '@/hooks/core/useSplitChat'
import { cn } from '@/lib/base/classes'
import { DEFAULT_SPLIT_CHAT_PCT, SPLIT_CHAT_RANGE, splitChatWidthAt } from '@/lib/core/splitChat'
import { PageLoadingSpinner } from './PageLoadingSpinner'

const SplitChatPanel = preloadable(async () => (await import('@/components/chat/SplitChatPanel')).SplitChatPanel)

interface SplitChatFrameProps {
  clientId: string
  replyTo?: string
  onClose: () => void
  onConversation: (conversationId: string) => void
}

/** The client's chat at the left of the page, with what makes it wider, narrower or folds it away. */
export function SplitChatFrame({ replyTo, ...panel }: SplitChatFrameProps) {
  const userId = useAuth().user?.id
  // The stored width is read once, when the frame mounts. A different user id later changes where
  // the width is saved, but doesn't read it again.
  const [width, setWidth] = useState(() => readSplitChatWidth(userId, DEFAULT_SPLIT_CHAT_PCT))
  // Unlike the width this is not stored: a newly mounted frame starts unfolded.
  const [isFolded, setIsFolded] = useState(false)
  const frame = useRef<HTMLElement>(null)

  const resizeTo = (percent: number) => {
    setWidth(percent)
    saveSplitChatWidth(userId, percent)
  }
  // The row is measured at each move, so a drag stays right even if the layout shifts meanwhile.
  // It has to be the parent, as the percentage in the section's style refers to the parent's width
  // too.
  const handleDrag = (pointerX: number) => {
    const row = frame.current?.parentElement?.getBoundingClientRect()
    if (row) resizeTo(splitChatWidthAt(pointerX, row))
  }

  return (
    <>
      {/* Folded it stays mounted, so that the thread keeps its place and what was typed. */}
      <section
        ref={frame}
        aria-label="Chat"
        hidden={isFolded}
        // With less, buttons for fingers leave no room for a voice note.
        className={cn('min-w-0 shrink-0 overflow-hidden py-3 touch:min-w-72', !isFolded && 'flex flex-col')}
        style={{ width: `${width}%` }}
      >
        <Suspense fallback={<PageLoadingSpinner inFrame />}>
          <SplitChatPanel {...panel} replyTo={replyTo} onCollapse={() => setIsFolded(true)} />
        </Suspense>
      </section>
      {isFolded ? (
        <FoldedChatStrip hasReply={Boolean(replyTo)} onOpen={() => setIsFolded(false)} />
      ) : (
        <SplitChatResizeHandle width={width} onDrag={handleDrag} onResize={resizeTo} />
      )}
    </>
  )
}

interface ResizeHandleProps {
  width: number
  onDrag: (pointerX: number) => void
  onResize: (percent: number) => void
}

function SplitChatResizeHandle({ width, onDrag, onResize }: ResizeHandleProps) {
  // The listeners sit on the window, because the pointer soon leaves the narrow handle during a
  // drag. Preventing the default keeps the press from starting a text selection.
  const startDrag = (event: PointerEvent) => {
    event.preventDefault()
    // Made once for each drag, so it keeps calling the onDrag of the render in which the drag
    // began. That works because the handler reads the frame through a ref and doesn't depend on
    // the current width.
    const move = ({ clientX }: globalThis.PointerEvent) => onDrag(clientX)
    const { style } = document.documentElement
    // Runs on release and also on cancel, as when the browser takes a touch over; otherwise the
    // listeners and the resize cursor would outlast the drag. Removal needs the same function
    // objects that were added.
    const end = () => {
      window.removeEventListener('pointermove', move)
      window.removeEventListener('pointerup', end)
      window.removeEventListener('pointercancel', end)
      style.cursor = style.userSelect = ''
    }
    style.cursor = 'col-resize'
    style.userSelect = 'none'
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', end)
    window.addEventListener('pointercancel', end)
  }
  // Keeps the result within the range: at the maximum, one more step yields the maximum again. A
  // drag can leave a fraction, so 33.4 steps to 34.4, while the separator announces 33 and then
  // 34.
  const stepBy = (step: number) =>
    onResize(Math.min(SPLIT_CHAT_RANGE.max, Math.max(SPLIT_CHAT_RANGE.min, width + step)))

  return (
    <div
      role="separator"
      tabIndex={0}
      aria-label="Resize chat"
      aria-orientation="vertical"
      aria-valuemin={SPLIT_CHAT_RANGE.min}
      aria-valuemax={SPLIT_CHAT_RANGE.max}
      aria-valuenow={Math.round(width)}
      onPointerDown={startDrag}
      onKeyDown={({ key }) => {
        // The chat is at the left of the handle, so the left arrow narrows it and the right arrow
        // widens it, by one percentage point each.
        if (key === 'ArrowLeft') stepBy(-1)
        if (key === 'ArrowRight') stepBy(1)
      }}
      className="group grid w-3 shrink-0 cursor-col-resize touch-none place-items-center"
    >
      <span className="h-10 w-1 rounded-full bg-border transition-colors group-hover:bg-primary/50 group-active:bg-primary" />
    </div>
  )
}

/**
 * Stands in for the resize handle while the chat is folded. Its text turns to "Reply" when the
 * frame was given something to reply to.
 */
function FoldedChatStrip({ hasReply, onOpen }: { hasReply: boolean; onOpen: () => void }) {
  return (
    <button
      type="button"
      title="Open the chat"
      aria-label="Open the chat"
      onClick={onOpen}
      className="my-3 flex w-8 shrink-0 flex-col items-center gap-2 rounded-card border border-border bg-card py-3 text-muted-foreground text-xs shadow-hairline transition-colors hover:bg-accent hover:text-foreground"
    >
      <MessageSquare className="size-4" aria-hidden />
      <span className="[writing-mode:vertical-rl]">{hasReply ? 'Reply' : 'Chat'}</span>
    </button>
  )
}
