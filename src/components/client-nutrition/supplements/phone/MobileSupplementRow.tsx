/*
 * Draws one supplement as a list row with its name, dose line and notes, and with a link icon when
 * the item has a usable link. Tapping the row passes the item's id to onOpen.
 */
import { ExternalLink, Pill } from 'lucide-react'
import { memo } from 'react'
import { MobileListIcon, MobileListRow } from '@/components/ui/phone/MobileList'
import { contactLink } from '@/lib/base/links'
import { normalizeLink, type SupplementItem, supplementDoseLine } from '@/lib/meals/supplements'

interface MobileSupplementRowProps {
  item: SupplementItem
  /**
   * The row is memoized, so it skips rendering only while both item and this function stay the
   * same between renders. An inline arrow passed here would undo that.
   */
  onOpen: (id: string) => void
}

/** One supplement of a plan. What was typed as its link is opened only where that is safe. */
export const MobileSupplementRow = memo(function MobileSupplementRow({ item, onOpen }: MobileSupplementRowProps) {
  // Trimmed for display alone. A name of spaces becomes empty and shows "Unnamed supplement", and
  // the link's label falls back to "supplement".
  const name = item.name.trim()
  const notes = item.notes.trim()
  // An empty result drops the icon. The anchor stands beside the row, not in it, so tapping it
  // does not also call onOpen.
  const link = contactLink(normalizeLink(item.link))
  return (
    <div data-testid="mobile-supplement-row" className="flex items-center">
      <MobileListRow
        data-testid="mobile-supplement-row-button"
        wrapperClassName="min-w-0 flex-1"
        icon={
          <MobileListIcon>
            <Pill />
          </MobileListIcon>
        }
        label={name || <span className="text-muted-foreground">Unnamed supplement</span>}
        sublabel={supplementDoseLine(item)}
        below={notes && <span className="block truncate text-muted-foreground text-xs leading-4.5">{notes}</span>}
        onClick={() => onOpen(item.id)}
      />
      {link && (
        <a
          href={link}
          target="_blank"
          rel="noopener noreferrer"
          data-testid="mobile-supplement-link"
          aria-label={`Open link for ${name || 'supplement'}`}
          className="grid size-11 shrink-0 place-items-center rounded-full text-muted-foreground active:bg-accent"
        >
          <ExternalLink className="size-4.5" />
        </a>
      )}
    </div>
  )
})
