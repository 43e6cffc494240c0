/*
 * Shows the stored swipe items as cards, narrowed to one category or to all of them. The chosen
 * category is state here; the visible items and their count are worked out from it on each render,
 * so they can't drift from the stored list. Both layouts use the same filter options, count and
 * dialog, and differ only in their controls. Each card derives its link from the item's source and
 * leaves out the link controls where there is none.
 */
import { Bookmark, ExternalLink, ListFilter, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ChipRow } from '@/components/ui/Chip'
import { EmptyState } from '@/components/ui/EmptyState'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { ChoiceSelect } from '@/components/ui/Select'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import { SWIPE_CATEGORIES, type SwipeItem } from '@/lib/business/marketing'
import { deleteSwipeItem, getSwipeFile } from '@/lib/business/marketingDataStore'
import { asOptions } from '@/lib/business/records'
import { sourceLink } from '@/lib/business/texts'
import { ChoiceChip } from '../ChoiceChip'
import { CardGrid, ItemCard, ON_CARD_HOVER_CLASS } from '../ItemCard'
import { SwipeItemDialog } from './SwipeItemDialog'

/**
 * `as const` keeps 'all' a literal type instead of a plain string, so that `Filter` can name it as
 * a choice of its own beside the categories. The same list feeds the chip and the select.
 */
const FILTERS = [{ value: 'all', label: 'All Categories' } as const, ...asOptions(SWIPE_CATEGORIES)]
type Filter = (typeof FILTERS)[number]['value']

/** Examples of other people's content. */
export function SwipeFileTab() {
  const isPhone = usePhoneLayout()
  const items = useStoredRecords(getSwipeFile)
  const [category, setCategory] = useState<Filter>('all')
  // With 'all' the first test lets each item through; otherwise the category must match exactly.
  // With 'Other' chosen, for example, an item passes only if its own category is 'Other'.
  const shown = items.filter((item) => category === 'all' || item.category === category)
  // An item as subject means editing it, undefined means adding a new one.
  const editor = useDialog<SwipeItem | undefined>()

  // Made once and placed in whichever layout is drawn. It counts the filtered items, not the
  // stored ones: 1 gives '1 item', while 0 and 2 give '0 items' and '2 items'. For exactly one,
  // the `false` after the word renders as nothing.
  const count = (
    <span className="text-dense text-muted-foreground">
      {shown.length} item{shown.length !== 1 && 's'}
    </span>
  )
  // The phone chip needs a cast where the select takes `setCategory` directly. The cast holds as
  // long as the chip offers only values from `FILTERS`, so its options and the `Filter` type must
  // keep coming from that one list.
  return (
    <>
      {isPhone ? (
        <>
          <ChipRow trailing={count}>
            <ChoiceChip
              title="Category"
              options={FILTERS}
              value={category}
              isActive={category !== 'all'}
              icon={<ListFilter />}
              onChange={(next) => setCategory(next as Filter)}
              testId="mobile-swipe-category"
            />
          </ChipRow>
          <FloatingActionButton
            label="Add to swipe file"
            testId="mobile-page-fab"
            onClick={() => editor.show(undefined)}
          />
        </>
      ) : (
        <div className="flex items-center gap-3">
          <ChoiceSelect
            aria-label="Category"
            className="w-40"
            value={category}
            options={FILTERS}
            placeholder="Filter by category"
            onChange={setCategory}
          />
          {count}
          <Button className="ml-auto" onClick={() => editor.show(undefined)}>
            <Plus />
            Add to Swipe File
          </Button>
        </div>
      )}
      {shown.length === 0 ? (
        <Card>
          <EmptyState icon={<Bookmark />} title="Your swipe file is empty. Save inspiring content you find online!" />
        </Card>
      ) : (
        <CardGrid columns="md:grid-cols-2 lg:grid-cols-3">
          {shown.map((item) => (
            <li key={item.id}>
              <SwipeCard item={item} onEdit={() => editor.show(item)} />
            </li>
          ))}
        </CardGrid>
      )}
      <SwipeItemDialog {...editor.props} item={editor.subject} />
    </>
  )
}

/**
 * The result of `sourceLink` decides about both ways to the source, the menu entry and the icon in
 * the footer. Without a link both are left out, so neither ever points at nothing. On a phone the
 * menu trigger gets no hover class, since the hover styling is meant for the other layout.
 */
function SwipeCard({ item, onEdit }: { item: SwipeItem; onEdit: () => void }) {
  const isPhone = usePhoneLayout()
  const source = sourceLink(item.source)
  // The `!` relies on the menu below: this function is attached only to the entry that exists when
  // `source` is set. Calling it from elsewhere needs a check first. The window features keep the
  // opened page from reaching this window through `opener` and from receiving a referrer, as `rel`
  // does for the footer link.
  const openSource = () => void window.open(source!, '_blank', 'noopener,noreferrer')
  return (
    <ItemCard
      title={<span className="line-clamp-2">{item.title}</span>}
      actions={
        <ActionsMenu
          itemName={item.title}
          sheetTestId="mobile-swipe-sheet"
          triggerClassName={isPhone ? undefined : ON_CARD_HOVER_CLASS}
          actions={[
            { label: 'Edit', icon: <Pencil />, onClick: onEdit },
            ...(source
              ? [{ label: isPhone ? 'Open source' : 'Open Source', icon: <ExternalLink />, onClick: openSource }]
              : []),
            {
              label: 'Delete',
              icon: <Trash2 />,
              destructive: true,
              // Only the id is needed, and the removal runs inside `storeAndTell`, not while the
              // menu is being built. The card does not touch the list itself; that comes from the
              // stored records read by the tab.
              onClick: () => void storeAndTell(() => deleteSwipeItem(item.id), 'Item deleted'),
            },
          ]}
        />
      }
      footer={
        <>
          <Badge variant="outline">{item.category}</Badge>
          {source && (
            <Button asChild variant="ghost" size="icon-sm" className="ml-auto text-muted-foreground">
              <a href={source} target="_blank" rel="noopener noreferrer" aria-label="Open source">
                <ExternalLink />
              </a>
            </Button>
          )}
        </>
      }
    >
      <p className="text-muted-foreground text-xs">{formatDay(item.createdAt)}</p>
      <p className="wrap-anywhere line-clamp-3 text-dense text-muted-foreground phone:text-sm">
        {item.notes || 'No notes'}
      </p>
    </ItemCard>
  )
}
