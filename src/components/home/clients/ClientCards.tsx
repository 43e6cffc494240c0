/*
 * Shows the clients as a grid of cards, with skeletons while the first ones load and the `empty`
 * node when there are none. The grid looks up selection and open tabs by client id and gives each
 * card plain booleans. A card is mostly one large link to the client's page; the tab button,
 * checkbox and actions menu lie over it as siblings, so that using them does not follow the link.
 * Selection and actions go back to the parent through `tools`.
 */
import { memo, type ReactNode } from 'react'
import { TagChips } from '@/components/tags/TagChip'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { VirtualGrid } from '@/components/ui/lists/VirtualGrid'
import type { RowTools } from '@/hooks/home/clients/useClientActions'
import { cn } from '@/lib/base/classes'
import { relativeDays } from '@/lib/home/clients/health'
import type { ListedClient } from '@/lib/home/clients/list'
import { ClientActions } from './ClientActions'
import { ClientAvatar, ClientLink, OpenInTabButton } from './ClientLink'
import { ClientCardSkeleton } from './ClientsSkeleton'
import type { ClientItemProps } from './clientItem'
import { HealthBadge, healthLines } from './HealthMark'

interface ClientCardsProps {
  items: ListedClient[]
  selectedIds: ReadonlySet<string>
  /**
   * Clients that are open as a tab. Their avatar gets a dot, and the button that would open them
   * in a tab is left out.
   */
  openIds: ReadonlySet<string>
  tools: RowTools
  /**
   * Matters just while `items` is empty. When cards are already there, a reload leaves them in
   * place and no skeletons appear.
   */
  loading: boolean
  /** Stands in for the cards when there are none. */
  empty: ReactNode
}

/** The cards of a row are as high as the highest. */
const CARD_TAGS = 4

export function ClientCards({ items, selectedIds, openIds, tools, loading, empty }: ClientCardsProps) {
  if (items.length === 0) {
    if (!loading) return <Card>{empty}</Card>
    return (
      <div className="grid grid-cols-[repeat(auto-fill,minmax(15rem,1fr))] gap-3">
        {[1, 2, 3].map((card) => (
          <ClientCardSkeleton key={card} />
        ))}
      </div>
    )
  }
  // The minimum of 240 pixels equals the 15rem of the skeleton grid above at a root font size of
  // 16px (15 × 16 = 240). Change both together, or the columns jump when the clients arrive.
  return (
    <VirtualGrid
      items={items}
      minColumnWidth={240}
      rowHeight={128}
      label="Clients"
      getKey={(item) => item.client.id}
      renderItem={(item) => (
        <ClientCard
          item={item}
          isSelected={selectedIds.has(item.client.id)}
          isOpen={openIds.has(item.client.id)}
          tools={tools}
        />
      )}
    />
  )
}

/**
 * Memoized, so ticking one client redraws that card and not its neighbours: for them `isSelected`
 * stays the same boolean even though the set is new. This holds as long as the parent keeps `item`
 * and `tools` the same objects between renders; a fresh `tools` each time would redraw every
 * mounted card.
 */
const ClientCard = memo(function ClientCard({ item, isSelected, isOpen, tools }: ClientItemProps) {
  const { client, health, toldApartBy } = item
  return (
    <Card
      role="group"
      aria-label={client.full_name}
      className={cn(
        'group relative h-full hover:border-input hover:bg-accent/25',
        isSelected && 'border-primary bg-primary/5 ring-1 ring-primary hover:border-primary hover:bg-primary/8',
      )}
    >
      <ClientLink
        client={client}
        onAction={tools.onAction}
        className="flex h-full gap-3 rounded-panel p-4 max-md:min-h-23 max-md:px-3.5 max-md:py-3"
      >
        <ClientAvatar client={client} isOpen={isOpen} size="lg" />
        <span className="flex min-w-0 flex-1 flex-col items-start gap-1.5 max-md:gap-1">
          <span className="flex w-full items-start gap-x-2 md:flex-col md:gap-y-1.5">
            <span
              title={client.full_name}
              className="wrap-anywhere min-w-0 font-medium leading-5 max-md:flex-1 max-md:text-roomy md:pr-6"
            >
              {client.full_name}
            </span>
            <HealthBadge health={health} title={healthLines(health).join('\n')} />
          </span>
          <span className="wrap-anywhere text-dense text-muted-foreground leading-4.5">
            {toldApartBy && <span className="block">{toldApartBy}</span>}
            {client.check_in_day && <span className="block">Check-in: {client.check_in_day}</span>}
            <span className="block">Last activity: {relativeDays(client.days_since_activity)}</span>
          </span>
          <TagChips tags={client.tags} most={CARD_TAGS} className="phone:pr-20" />
        </span>
      </ClientLink>
      {!isOpen && <OpenInTabButton client={client} onAction={tools.onAction} className="absolute top-2.5 right-2.5" />}
      <span className="absolute right-1 bottom-1 hidden items-center phone:flex">
        <span className="grid size-11 place-items-center">
          <Checkbox
            aria-label={`Select ${client.full_name}`}
            checked={isSelected}
            onCheckedChange={() => tools.onSelect(client.id)}
          />
        </span>
        <ClientActions client={client} tools={tools} />
      </span>
    </Card>
  )
})
