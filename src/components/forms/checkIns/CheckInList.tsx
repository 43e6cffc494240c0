/*
 * Draws the rows of one check-in tab, or a substitute when there are none to draw. Everything
 * comes from a single checkIns state object, and clicks go back through its select and
 * markReviewed. The checks run in a fixed order: pending, failed load, nothing shown, and only
 * then the virtual list.
 */
import { CheckCheck, Inbox, SearchX } from 'lucide-react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useFirstInView } from '@/components/ui/lists/useFirstInView'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Skeleton } from '@/components/ui/Skeleton'
import type { CheckInsState } from '@/hooks/forms/useCheckIns'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { usePhoneLayout } from '@/hooks/layout'
import { CheckInRow } from './CheckInRow'

/** The check-ins of the open tab that the search finds. */
export function CheckInList({ checkIns }: { checkIns: CheckInsState }) {
  const { tab, list: query, shown, wantedId, lastOpenId, select, canMark, markReviewed } = checkIns
  const isPhone = usePhoneLayout()
  const isMarking = useIsMarkingReviewed()
  // The search goes by id through the rows now shown, so it gives -1 when the check-in last open
  // is in the other tab or left out by the search. The ready flag stays false until the query is
  // no longer pending.
  const list = useFirstInView(() => shown.findIndex((one) => one.id === lastOpenId), { ready: !query.isPending })

  // This test comes before the one on length, as an empty list during loading would otherwise read
  // as "All caught up!".
  if (query.isPending) return <LoadingRows />
  if (query.isLoadingError) {
    return <LoadFailed what="Check-ins" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
  }
  if (shown.length === 0) return <NoCheckIns checkIns={checkIns} />
  // A row gets onMarkReviewed only off the phone and with canMark; left undefined, it draws no
  // button. The highlight follows wantedId.
  return (
    <VirtualList
      handle={list}
      items={shown}
      rowHeight={isPhone ? 64 : 58}
      getKey={(checkIn) => checkIn.id}
      label={tab === 'inbox' ? 'Check-ins to answer' : 'Check-ins done'}
      renderItem={(checkIn) => (
        <CheckInRow
          checkIn={checkIn}
          isSelected={checkIn.id === wantedId}
          isPhone={isPhone}
          onSelect={() => select(checkIn.id)}
          onMarkReviewed={canMark && !isPhone ? () => markReviewed(checkIn.id) : undefined}
          isMarking={isMarking}
        />
      )}
    />
  )
}

function NoCheckIns({ checkIns: { tab, counts, search, setSearch } }: { checkIns: CheckInsState }) {
  const isInbox = tab === 'inbox'
  // Getting here means that no row is shown, so a count above zero is put down to the search. With
  // 5 in the inbox and no match, the text is "5 still waiting for an answer" and clearing the
  // search is offered.
  const count = counts[tab]
  if (count > 0) {
    return (
      <EmptyState
        icon={<SearchX />}
        title={`No check-ins match "${search.trim()}"`}
        description={isInbox ? `${count} still waiting for an answer` : `${count} done in all`}
        hasActiveFilters
        onClearFilters={() => setSearch('')}
      />
    )
  }
  return isInbox ? (
    <EmptyState icon={<CheckCheck />} title="All caught up!" description="No check-ins waiting for an answer" />
  ) : (
    <EmptyState
      icon={<Inbox />}
      title="Nothing done yet"
      description="Answered and reviewed check-ins will appear here"
    />
  )
}

const LoadingRows = () => (
  <div role="status" aria-label="Loading…">
    {[1, 2, 3, 4].map((row) => (
      <div key={row} className="flex items-center gap-3 px-3 py-2.5">
        <Skeleton className="size-8 rounded-full phone:size-10" />
        <div className="flex-1">
          <Skeleton className="h-4 w-32" />
          <Skeleton className="mt-1.5 h-3 w-48" />
        </div>
      </div>
    ))}
  </div>
)
