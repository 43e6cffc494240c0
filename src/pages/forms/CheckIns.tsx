import { ArrowLeft, ClipboardCheck } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { CheckInDetail } from '@/components/forms/checkIns/CheckInDetail'
import { CheckInList } from '@/components/forms/checkIns/CheckInList'
import { CheckInsMoreMenu } from '@/components/forms/checkIns/CheckInsMoreMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { MobileSearchField } from '@/components/ui/MobileSearchField'
import { PageHeader } from '@/components/ui/PageHeader'
import { SearchField } from '@/components/ui/SearchField'
import { Skeleton } from '@/components/ui/Skeleton'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { Hint } from '@/components/ui/Tooltip'
import { useOrg } from '@/hooks/core/useOrg'
import { useCheckInInbox, useCheckInReviewed } from '@/hooks/forms/useCheckInInbox'
import { useCheckInSelection } from '@/hooks/forms/useCheckInSelection'
import { useIsMarkingReviewed, useMarkSubmissionReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { useIsWideScreen, usePhoneLayout } from '@/hooks/layout'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { type CheckInTab, nextAfterRemoval, searchCheckIns } from '@/lib/forms/checkInInbox'

const TABS = [
  { value: 'inbox', label: 'To answer', counted: 'to answer', search: 'Search check-ins...' },
  { value: 'reviewed', label: 'Done', counted: 'done', search: 'Search done check-ins...' },
] as const

/** How the parts of the page enter, one after another. */
const RISING = 'transition duration-300 ease-out starting:translate-y-2.5 starting:opacity-0'

/** The check-ins that clients sent: a list, and beside it, or in its place where there is less room, the open one. */
export default function CheckIns() {
  const { currentOrg, permissions } = useOrg()
  const isPhone = usePhoneLayout()
  const isSideBySide = useIsWideScreen() && !isPhone
  const inbox = useCheckInInbox(currentOrg?.id)
  const done = useCheckInReviewed(currentOrg?.id)
  const { tab, wantedId, selected, changeTab, select } = useCheckInSelection(inbox.data, done.data)
  const [search, setSearch] = useState('')

  const lists = { inbox, reviewed: done }
  const countOf = (list: CheckInTab) => lists[list].data?.length ?? 0
  const { counted, search: placeholder } = TABS.find(({ value }) => value === tab)!
  const shown = searchCheckIns(lists[tab].data ?? [], search)

  const lastOpen = useRef<string | null>(null)
  const openNow = useLatest(selected?.id)
  useEffect(() => {
    if (selected) lastOpen.current = selected.id
  }, [selected])

  const marking = useMarkSubmissionReviewed()
  const isMarking = useIsMarkingReviewed()
  function markReviewed(id: string) {
    const next = nextAfterRemoval(searchCheckIns(inbox.data ?? [], search), id)
    marking.mutate({ id }, { onSuccess: () => openNow.current === id && select(next?.id ?? null, 'inbox') })
  }
  function markAllReviewed() {
    for (const { id } of shown) marking.mutate({ id })
    select(null)
  }
  const canMark = permissions.can_respond_check_ins && tab === 'inbox'
  const canMarkAll = canMark && shown.length > 0

  const isLooking = !selected && (inbox.isPending || done.isPending)
  const hasFailed = !selected && (inbox.isLoadingError || done.isLoadingError)
  const isDetailOpen = wantedId !== null && (selected !== undefined || isLooking || hasFailed)
  const detail = selected ? (
    <CheckInDetail key={selected.id} submission={selected} onMarkReviewed={markReviewed} />
  ) : isDetailOpen && isLooking ? (
    <LoadingDetail />
  ) : isDetailOpen ? (
    <LoadFailed what="This check-in" onRetry={() => Promise.all([inbox.refetch(), done.refetch()])} />
  ) : (
    <div className="m-auto flex flex-col items-center gap-3 p-6 text-muted-foreground">
      <ClipboardCheck className="size-8 opacity-50" aria-hidden />
      {tab === 'inbox' ? 'Select a check-in to answer' : 'Select a check-in to view'}
    </div>
  )

  if (isDetailOpen && !isSideBySide) {
    return (
      <div key={wantedId} ref={bringIntoView} className="flex scroll-mt-2 flex-col gap-2">
        <Button ref={focusQuietly} variant="ghost" className="-ml-2 self-start" onClick={() => select(null)}>
          <ArrowLeft />
          Check-ins
        </Button>
        <Card className="flex flex-col">{detail}</Card>
      </div>
    )
  }

  const list = (
    <CheckInList
      key={tab}
      tab={tab}
      query={lists[tab]}
      shown={shown}
      search={search}
      onClearSearch={() => setSearch('')}
      selectedId={selected?.id ?? null}
      lastOpen={lastOpen}
      onSelect={select}
      onMarkReviewed={canMark && !isPhone ? markReviewed : undefined}
    />
  )
  return (
    <div
      className={cn('flex flex-col gap-4 phone:gap-3', isSideBySide && 'h-[calc(100dvh-var(--page-chrome))] min-h-96')}
    >
      <PageHeader
        title="Check-ins"
        subtitle={lists[tab].data ? `${countOf(tab)} ${counted} · newest first` : '\u00a0'}
        className={RISING}
      />
      {isPhone ? (
        <div className={cn(RISING, 'flex flex-col gap-3 delay-50')}>
          <ChipRow trailing={canMarkAll && <CheckInsMoreMenu count={shown.length} onMarkAll={markAllReviewed} />}>
            {TABS.map(({ value, label }) => (
              <Chip
                key={value}
                noChevron
                variant={value === tab ? 'primary' : 'picker'}
                aria-pressed={value === tab}
                onClick={() => changeTab(value)}
              >
                {label} {countOf(value) || ''}
              </Chip>
            ))}
          </ChipRow>
          <MobileSearchField value={search} onChange={setSearch} placeholder={placeholder} />
          <Card className="overflow-hidden">{list}</Card>
        </div>
      ) : (
        <>
          <Tabs value={tab} onValueChange={(value) => changeTab(value as CheckInTab)} className={RISING}>
            <TabsList>
              {TABS.map(({ value, label }) => (
                <TabsTrigger key={value} value={value}>
                  {label}
                  {countOf(value) > 0 && <Badge>{countOf(value)}</Badge>}
                </TabsTrigger>
              ))}
            </TabsList>
          </Tabs>
          <div
            className={cn(
              RISING,
              'grid delay-50',
              isSideBySide && 'min-h-0 flex-1 grid-cols-[minmax(320px,2fr)_minmax(0,3.5fr)] gap-3',
            )}
          >
            <Card className="flex min-h-0 flex-col overflow-hidden">
              <div className="flex flex-wrap items-center gap-2 border-b p-3">
                <SearchField
                  value={search}
                  onChange={setSearch}
                  placeholder={placeholder}
                  className="min-w-52 flex-1"
                />
                {canMarkAll && (
                  <Hint text="Close every check-in shown as Reviewed · no reply">
                    <Button variant="outline" disabled={isMarking} onClick={markAllReviewed}>
                      Mark all reviewed
                    </Button>
                  </Hint>
                )}
              </div>
              <div className={cn(isSideBySide && 'min-h-0 flex-1 overflow-y-auto')}>{list}</div>
            </Card>
            {isSideBySide && <Card className="flex min-h-0 flex-col overflow-hidden">{detail}</Card>}
          </div>
        </>
      )}
    </div>
  )
}

// One function each for all drawings: they run once, when the element appears.
const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'start' })
const focusQuietly = (element: HTMLElement | null) => element?.focus({ preventScroll: true })

const LoadingDetail = () => (
  <div role="status" aria-label="Loading…" className="flex flex-col gap-4 p-4">
    <Skeleton className="h-10 w-56" />
    <Skeleton className="h-64" />
  </div>
)
