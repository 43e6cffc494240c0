/*
 * Shows reactions as chips and lets a person choose an emoji to add. The picker offers a grid of
 * usual emojis and a field for any other, and both ways end in the same `pick`. Nothing here
 * stores a reaction: the emoji goes to the owner through `onToggle` or `onPick`, and the chips
 * change when the owner passes new `reactions`.
 */
import { SmilePlus } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { groupReactions, REACTION_EMOJIS, type Reaction, reactionText } from '@/lib/base/reactions'
import { Button } from './Button'
import { Input } from './Input'
import { Popover, PopoverContent, PopoverTrigger } from './Popover'

interface ReactionChipsProps {
  reactions: readonly Reaction[]
  /** Adds or takes back the person's own reaction. Without it the chips only show. */
  onToggle?: (emoji: string) => void
  className?: string
}

/** The reactions to something, one chip for each emoji. */
export function ReactionChips({ reactions, onToggle, className }: ReactionChipsProps) {
  const groups = groupReactions(reactions)
  // Without reactions not even the wrapper is drawn, so its classes take up no room.
  if (groups.length === 0) return null
  // `mine` sets both the tint and the pressed state of a chip. A count shows from two on; a single
  // reaction is the emoji alone.
  return (
    <div className={cn('flex flex-col gap-1', className)}>
      <div className="flex flex-wrap gap-1">
        {groups.map(({ emoji, count, mine, names }) => (
          <button
            key={emoji}
            type="button"
            title={names.join(', ')}
            aria-label={`${emoji} by ${names.join(', ')}`}
            aria-pressed={mine}
            disabled={!onToggle}
            onClick={() => onToggle?.(emoji)}
            className={cn(
              'finger-margin relative inline-flex h-6 items-center gap-1 rounded-full border border-border bg-card px-2 text-dense touch:h-8 phone:px-2.5',
              mine && 'border-primary/30 bg-primary/8',
              onToggle && 'transition-colors hover:bg-accent',
            )}
          >
            {emoji}
            {count > 1 && <span className="text-caption text-muted-foreground tabular-nums">{count}</span>}
          </button>
        ))}
      </div>
      {/* Phones show no tooltips. */}
      <p className="text-caption text-muted-foreground md:hidden">
        {groups.map(({ emoji, names }) => `${emoji} ${names.join(', ')}`).join(' · ')}
      </p>
    </div>
  )
}

/** The usual emojis, to choose one from. */
export function EmojiGrid({ onPick }: { onPick: (emoji: string) => void }) {
  // The type keeps a press from submitting a form that the grid may stand in.
  return (
    <div className="grid grid-cols-8">
      {REACTION_EMOJIS.map((emoji) => (
        <button
          key={emoji}
          type="button"
          onClick={() => onPick(emoji)}
          className="flex size-8 items-center justify-center rounded-[6px] text-lg hover:bg-accent touch:size-11 touch:max-w-full"
        >
          {emoji}
        </button>
      ))}
    </div>
  )
}

/** A small button that adds a reaction: one of the usual, or any emoji. */
export function ReactionPicker({ onPick, className }: { onPick: (emoji: string) => void; className?: string }) {
  // Held here rather than left to the popover, so that `pick` can close it after a choice.
  const [open, setOpen] = useState(false)
  // Lives outside the popover's content, so a text typed but not sent is there again at the next
  // opening. Only a successful pick empties it.
  const [typed, setTyped] = useState('')

  function pick(text: string) {
    // When `reactionText` makes nothing of the text, nothing is reported, and the popover stays
    // open with the text in its field to be corrected.
    const reaction = reactionText(text)
    if (!reaction) return
    onPick(reaction)
    setTyped('')
    setOpen(false)
  }

  function handleSubmit(event: FormEvent) {
    // Without this the browser would send the form and load the page anew. Stopping the event
    // matters even though the popover is rendered in a portal, because React passes events up the
    // component tree and not the DOM.
    event.preventDefault()
    // The page around it may be a form too.
    event.stopPropagation()
    // Blank text doesn't get this far by Enter either, since a disabled submit button blocks that
    // too. Other text can still be turned down by `pick`.
    pick(typed)
  }

  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger
        aria-label="React with an emoji"
        title="React with an emoji"
        className={cn(
          'finger-margin relative inline-flex size-6 shrink-0 items-center justify-center rounded-full border border-border bg-card text-muted-foreground transition-colors hover:bg-accent hover:text-foreground touch:size-8',
          className,
        )}
      >
        <SmilePlus className="size-3.5" aria-hidden />
      </PopoverTrigger>
      <PopoverContent side="top" align="start" className="w-auto p-2">
        <EmojiGrid onPick={pick} />
        <form className="mt-2 flex gap-2" onSubmit={handleSubmit}>
          <Input
            className="h-8 w-0 flex-1"
            placeholder="Any emoji…"
            aria-label="Any emoji"
            value={typed}
            onChange={(event) => setTyped(event.target.value)}
          />
          <Button type="submit" size="sm" disabled={typed.trim() === ''}>
            React
          </Button>
        </form>
      </PopoverContent>
    </Popover>
  )
}
