/*
 * Draws one entry of the full list as a row with its actions, and under it the details when the
 * row is open. It holds no state of its own: the parent says whether it is open, and each click
 * goes back through a callback. The entry itself decides the rest, such as the wording of the
 * message button and whether the last action hides the client or brings them back.
 */
import { Check, ChevronDown, MessageSquare, PartyPopper, UserRound } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { allReasonsText, formatSinceDays, isWinsOnly, type NeedsYouEntry } from '@/lib/home/needsYou'
import { BoldText, CategoryChip } from './ReasonText'

interface NeedsYouItemProps {
  /**
   * May be a hidden one: its row is then faded and carries the words "hidden today".
   */
  item: NeedsYouEntry
  /**
   * Turns the arrow, lifts the two-line limit on the reasons and adds the details below.
   */
  isOpen: boolean
  onToggle: () => void
  onMessage: () => void
  onProfile: () => void
  /**
   * Offered while the entry is not hidden; `onShow` takes its place once it is, so a row never has
   * both.
   */
  onHide: () => void
  onShow: () => void
}

/** One client of the full list; opens to the figures behind the entry. */
export function NeedsYouItem(props: NeedsYouItemProps) {
  const { item, isOpen, onToggle, onMessage, onProfile, onHide, onShow } = props
  // Decides the word and the icon of the message button together. An entry that has something
  // besides wins gets the plain "Message".
  const isWin = isWinsOnly(item)
  // Also serves as the `aria-label`, because on narrow screens the visible text is hidden and the
  // icon alone would have no name.
  const messageLabel = isWin ? 'Congratulate' : 'Message'
  // The toggle and the actions are siblings, since a button must not contain other buttons. On a
  // phone the toggle takes the full width and the actions wrap onto a line of their own, aligned
  // to the right.
  return (
    <>
      <div className="flex items-center gap-2 pr-3 phone:flex-wrap phone:justify-end phone:gap-1 phone:pb-1.5">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={onToggle}
          className={cn(
            'flex min-w-0 flex-1 items-center gap-3 rounded-card py-2.5 pl-3 text-left focus-visible:-outline-offset-2 phone:basis-full phone:pb-0',
            item.hidden && 'opacity-55',
          )}
        >
          <Avatar src={item.avatar_url} name={item.client_name} initials={initialsOf(item.client_name, '?')} />
          <span className="min-w-0 flex-1">
            <span className="flex flex-wrap items-center gap-x-1.5 gap-y-0.5">
              <span className="wrap-anywhere font-medium text-dense">{item.client_name}</span>
              {item.categories.map((category) => (
                <CategoryChip key={category} category={category} />
              ))}
              {item.hidden && <span className="text-muted-foreground text-xs">hidden today</span>}
            </span>
            <span className={cn('text-dense text-muted-foreground', isOpen ? 'block' : 'line-clamp-2')}>
              <BoldText text={allReasonsText(item)} />
            </span>
          </span>
          <span className="shrink-0 text-muted-foreground text-xs tabular-nums">
            {formatSinceDays(item.since_days)}
          </span>
          <ChevronDown
            className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
          />
        </button>
        <Button variant="outline" size="sm" aria-label={messageLabel} onClick={onMessage} className="max-sm:w-11">
          {isWin ? <PartyPopper /> : <MessageSquare />}
          <span className="max-sm:hidden">{messageLabel}</span>
        </Button>
        <Button
          variant="ghost"
          size="icon-sm"
          title="Open profile"
          aria-label="Open profile"
          onClick={onProfile}
          className="text-muted-foreground"
        >
          <UserRound />
        </Button>
        {item.hidden ? (
          <Button variant="ghost" size="sm" onClick={onShow}>
            Show again
          </Button>
        ) : (
          <Button
            variant="ghost"
            size="icon-sm"
            title="Seen: hide for today"
            aria-label="Seen: hide for today"
            onClick={onHide}
            className="text-muted-foreground"
          >
            <Check />
          </Button>
        )}
      </div>
      {isOpen && <Details item={item} />}
    </>
  )
}

/**
 * The part that opens under the row. Reason, signals and next step are each left out when empty,
 * heading included, so an entry with signals alone shows just that list.
 */
function Details({ item }: { item: NeedsYouEntry }) {
  // The signal texts serve as React keys, so they have to differ from each other within one entry.
  return (
    <div className="flex flex-col gap-3 pr-4 pb-4 pl-14 text-dense phone:pl-4">
      {item.reason && <p>{item.reason}</p>}
      {item.signals.length > 0 && (
        <div>
          <h3 className="font-semibold text-xs">What the numbers say</h3>
          <ul className="mt-1 list-disc pl-4 text-muted-foreground leading-5.5">
            {item.signals.map((signal) => (
              <li key={signal}>{signal}</li>
            ))}
          </ul>
        </div>
      )}
      {item.suggested_action && (
        <div>
          <h3 className="font-semibold text-xs">Suggested next step</h3>
          <p className="mt-1 text-muted-foreground">{item.suggested_action}</p>
        </div>
      )}
    </div>
  )
}
