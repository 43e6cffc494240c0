/*
 * Lists the clients who need the coach today, with counters that narrow the list by category and a
 * large view with everything. Two choices are kept apart: `filter` belongs to the small list,
 * while `opening` says what the large view starts with. A click on a client carries the small
 * filter over together with that client, and "See all" starts without either. `Body` draws the
 * small list and holds no state of its own.
 */
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDashboardNeedsYou } from '@/hooks/home/useDashboardData'
import {
  categoryOf,
  entriesInCategory,
  type NeedsYouCategory,
  type NeedsYouData,
  startHereEntries,
  visibleByScore,
} from '@/lib/home/needsYou'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { AllClearNote, NotLoadedNote } from '../kit/notes'
import { SectionLabel } from '../kit/SectionLabel'
import { TextAction, WidgetFooter } from '../kit/WidgetFooter'
import { NeedsYouCounters } from '../needsYou/NeedsYouCounters'
import { NeedsYouRow } from '../needsYou/NeedsYouRow'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

const NeedsYouList = preloadable(async () => (await import('../needsYou/NeedsYouList')).NeedsYouList)

/** What the large view opens with. */
interface Opening {
  /**
   * Null stands for all categories.
   */
  filter: NeedsYouCategory | null
  /**
   * The client whose row was clicked, or null when no one in particular was meant.
   */
  clientId: string | null
}

export function WhoNeedsYouWidget({ chrome, size, onMessage, onProfile }: DashboardWidgetProps) {
  const figures = useDashboardNeedsYou()
  const { data } = figures
  const [filter, setFilter] = useState<NeedsYouCategory | null>(null)
  const [isLarge, setIsLarge] = useState(false)
  const [opening, setOpening] = useState<Opening>({ filter: null, clientId: null })

  // The way in from the widget's own rows and footer. It sets the whole opening each time, so
  // nothing from an earlier visit is left in it.
  const open = (next: Opening) => {
    setOpening(next)
    setIsLarge(true)
  }
  const handleLargeChange = (isOpen: boolean) => {
    setIsLarge(isOpen)
    // Runs when the frame itself opens or closes the large view. The client is dropped, so that
    // one clicked earlier does not come up again, while the filter stays. `open` does not pass
    // through here, which is why its client survives.
    setOpening((last) => ({ ...last, clientId: null }))
  }

  // For the count in the subtitle: 8 visible entries among 40 clients read "8 of 40 clients
  // today". `Body` works this list out again from the same items, so the count and the rows agree.
  // The large view gets the unfiltered items plus the hidden count.
  const visible = data ? visibleByScore(data.items) : []
  const meta = data && `${data.for_date} · out of ${data.total_clients} clients`
  const missing = figures.isPending ? (
    <Loading />
  ) : (
    <NotLoadedNote query={figures}>Could not load the list right now.</NotLoadedNote>
  )

  return (
    <DashboardWidgetFrame
      type="who"
      title="Who needs you today"
      icon={WIDGET_ICONS.who}
      subtitle={data && `${visible.length} of ${data.total_clients} clients today`}
      badge={data?.ai_wording && <Badge variant="outline">AI wording</Badge>}
      goTo={{ to: '/clients', label: 'Go to Clients' }}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={handleLargeChange}
      maximizedMeta={meta}
      maximizedClassName="max-w-4xl"
      preloadMaximized={NeedsYouList.preload}
      maximizedContent={
        data ? (
          <NeedsYouList
            items={data.items}
            hiddenCount={data.hidden_count}
            headline={data.headline}
            forDate={data.for_date}
            total={data.total_clients}
            initialFilter={opening.filter}
            initialClient={opening.clientId}
            onMessage={onMessage}
            onProfile={onProfile}
          />
        ) : (
          missing
        )
      }
    >
      {data ? (
        <Body
          data={data}
          filter={filter}
          compact={size === 'S'}
          onFilter={setFilter}
          onOpen={(clientId) => open({ filter, clientId })}
          onSeeAll={() => open({ filter: null, clientId: null })}
        />
      ) : (
        missing
      )}
    </DashboardWidgetFrame>
  )
}

interface BodyProps {
  data: NeedsYouData
  /**
   * The picked category, or null for the "Start here" selection.
   */
  filter: NeedsYouCategory | null
  /**
   * Set for the widget size 'S': tighter counters and stacked rows.
   */
  compact: boolean
  onFilter: (filter: NeedsYouCategory | null) => void
  onOpen: (clientId: string) => void
  onSeeAll: () => void
}

/**
 * The counters get all visible entries, not the filtered rows, so their numbers stay put while a
 * category is picked. Picking the active category again sends null and leads back to "Start here",
 * just like the text action beside the heading.
 */
function Body({ data, filter, compact, onFilter, onOpen, onSeeAll }: BodyProps) {
  const visible = visibleByScore(data.items)
  // Both branches start from the visible entries, so neither can bring back one that
  // `visibleByScore` left out. An empty result is normal and gets a note, worded differently for a
  // category and for the whole day.
  const rows = filter ? entriesInCategory(visible, filter) : startHereEntries(visible)
  return (
    <>
      <NeedsYouCounters
        items={visible}
        active={filter}
        onPick={(category) => onFilter(category === filter ? null : category)}
        compact={compact}
      />
      <div>
        {filter ? (
          <SectionLabel
            count={rows.length}
            action={<TextAction onClick={() => onFilter(null)}>Show start here</TextAction>}
          >
            {categoryOf(filter)?.label}
          </SectionLabel>
        ) : (
          <SectionLabel>Start here</SectionLabel>
        )}
        <div className="-mx-2 mt-1 max-h-64 overflow-y-auto">
          {rows.map((item) => (
            <NeedsYouRow
              key={item.client_id}
              item={item}
              category={filter}
              stacked={compact}
              onOpen={() => onOpen(item.client_id)}
            />
          ))}
          {rows.length === 0 && (
            <AllClearNote className="block px-2 py-2">
              {filter ? 'Nobody here today' : 'Nothing needs you today'}
            </AllClearNote>
          )}
        </div>
      </div>
      <WidgetFooter action="See all" onAction={onSeeAll} />
    </>
  )
}

/** As high as the list with its three clients, so that nothing below moves. */
const Loading = () => (
  <div className="@container/counters pb-21 phone:pb-39" aria-busy="true">
    <div className="@min-[576px]/counters:grid-cols-4 grid grid-cols-2 gap-2">
      {[1, 2, 3, 4].map((tile) => (
        <Skeleton key={tile} className="h-[62px] rounded-card" />
      ))}
    </div>
    <Skeleton className="mt-10 h-10" />
    <Skeleton className="mt-2 h-10" />
  </div>
)
