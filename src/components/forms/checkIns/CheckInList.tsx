import { CheckCheck, Inbox, SearchX } from 'lucide-react'
import type { RefObject } from 'react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useFirstInView } from '@/components/ui/useFirstInView'
import { VirtualList } from '@/components/ui/VirtualList'
import type { useCheckInInbox } from '@/hooks/forms/useCheckInInbox'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { usePhoneLayout } from '@/hooks/layout'
import type { CheckInTab } from '@/lib/forms/checkInInbox'
import type { FormSubmission } from '@/lib/forms/records'
import { CheckInRow } from './CheckInRow'

interface CheckInListProps {
  tab: CheckInTab
  query: ReturnType<typeof useCheckInInbox>
  /** Those that the search finds. */
  shown: FormSubmission[]
  search: string
  onClearSearch: () => void
  selectedId: string | null
  /** The check-in that was open last: coming back from it, the list stands there again. */
  lastOpen: RefObject<string | null>
  onSelect: (id: string) => void
  onMarkReviewed?: (id: string) => void
}

export function CheckInList(props: CheckInListProps) {
  const { tab, query, shown, search, selectedId, lastOpen, onSelect, onMarkReviewed } = props
  const isPhone = usePhoneLayout()
  const isMarking = useIsMarkingReviewed()
  const list = useFirstInView(() => shown.findIndex((one) => one.id === lastOpen.current), { ready: !query.isPending })

  if (query.isPending) return <LoadingRows />
  if (query.isLoadingError) {
    return <LoadFailed what="Check-ins" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
  }
  if (shown.length === 0) return <NoCheckIns {...props} count={query.data?.length ?? 0} search={search.trim()} />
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
          isSelected={checkIn.id === selectedId}
          isPhone={isPhone}
          onSelect={() => onSelect(checkIn.id)}
          onMarkReviewed={onMarkReviewed && (() => onMarkReviewed(checkIn.id))}
          isMarking={isMarking}
        />
      )}
    />
  )
}

function NoCheckIns({
  tab,
  count,
  search,
  onClearSearch,
}: Pick<CheckInListProps, 'tab' | 'search' | 'onClearSearch'> & { count: number }) {
  const isInbox = tab === 'inbox'
  if (count > 0) {
    return (
      <EmptyState
        icon={<SearchX />}
        title={`No check-ins match "${search}"`}
        description={isInbox ? `${count} still waiting for an answer` : `${count} done in all`}
        hasActiveFilters
        onClearFilters={onClearSearch}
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
