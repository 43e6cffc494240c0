/*
 * Shows the check-ins still to answer and those done, each under its own tab with a search, and
 * opens one for reading. useCheckIns holds the tab, search, lists and selection, and its whole
 * result goes to the list, the open check-in and the notice of unsent replies, so all of them act
 * on one state. Where there is room, list and open check-in stand side by side; elsewhere the open
 * one replaces the whole page through an early return. Closing many at once passes through a
 * question that keeps the list it was asked about.
 */
import { ArrowLeft, ClipboardList } from 'lucide-react'
import { Link } from 'react-router'
import { CheckInList } from '@/components/forms/checkIns/CheckInList'
import { CHECK_IN_FORMS_PATH, CheckInsMoreMenu } from '@/components/forms/checkIns/CheckInsMoreMenu'
import { OpenCheckIn } from '@/components/forms/checkIns/OpenCheckIn'
import { UnsentReplies } from '@/components/forms/checkIns/UnsentReplies'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { PageHeader } from '@/components/ui/PageHeader'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { SearchField } from '@/components/ui/SearchField'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { Hint } from '@/components/ui/Tooltip'
import { useCheckIns } from '@/hooks/forms/useCheckIns'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { useIsWideScreen, usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { CheckInTab } from '@/lib/forms/checkInInbox'

/**
 * `value` is also the key into the counts and must match a CheckInTab. `label` stands on the tab,
 * `counted` follows the number in the subtitle, as in "3 to answer", and `search` is the
 * placeholder.
 */
const TABS = [
  { value: 'inbox', label: 'To answer', counted: 'to answer', search: 'Search check-ins...' },
  { value: 'reviewed', label: 'Done', counted: 'done', search: 'Search done check-ins...' },
] as const

/** How the parts of the page enter, one after another. */
const RISING = 'transition duration-300 ease-out starting:translate-y-2.5 starting:opacity-0'

/** The check-ins that clients sent: a list, and beside it, or in its place where there is less room, the open one. */
export default function CheckIns() {
  const isPhone = usePhoneLayout()
  // A phone never gets two columns, however wide its screen is.
  const isSideBySide = useIsWideScreen() && !isPhone
  const isMarking = useIsMarkingReviewed()
  const checkIns = useCheckIns()
  const { tab, counts, shown, search, selected, select, changeTab, setSearch, markAllReviewed } = checkIns
  // The `!` holds as long as TABS has an entry for each CheckInTab; a new tab without one would
  // fail here.
  const { counted, search: placeholder } = TABS.find(({ value }) => value === tab)!
  /** Those that stood there when it was asked: one that comes in meanwhile stays open. */
  const question = useDialog<typeof shown>()
  // Nobody is offered the button for an empty list or without the right to mark. On a phone the
  // menu then gets no handler at all.
  const canMarkAll = checkIns.canMark && shown.length > 0

  // One that is still loading or couldn't be opened counts as open too. On a narrow screen
  // OpenCheckIn can then take the page in those states as well, instead of leaving the reader at
  // the list.
  const isOpen = selected !== undefined || checkIns.isOpening || checkIns.failedToOpen
  // The early return stands below all the hooks, which have to run in the same order at each
  // render. Its key is the wanted id: going from one check-in to another mounts new elements, so
  // the two ref functions scroll and focus again. The focus goes to the way back, since the row
  // that was pressed is no longer there.
  if (isOpen && !isSideBySide) {
    return (
      <div key={checkIns.wantedId} ref={bringIntoView} className="flex scroll-mt-2 flex-col gap-2">
        <Button
          ref={focusQuietly}
          data-testid="checkin-back"
          variant="ghost"
          className="-ml-2 self-start"
          onClick={() => select(null)}
        >
          <ArrowLeft />
          Check-ins
        </Button>
        <Card className="flex flex-col">
          <OpenCheckIn checkIns={checkIns} />
        </Card>
      </div>
    )
  }

  // Built once for both layouts, of which one is rendered. The key gives each tab a list of its
  // own, so nothing kept inside the list carries over to the other tab.
  const list = (
    <div data-testid={tab === 'inbox' ? 'list-to-answer' : 'list-done'}>
      <CheckInList key={tab} checkIns={checkIns} />
    </div>
  )
  // Side by side, the page has a fixed height and the list scrolls within its card; otherwise the
  // page grows with the list. Until data arrives the subtitle holds a non-breaking space, so its
  // line doesn't collapse. A count of 0 is left out on chips and tabs. The question gets `shown`
  // as its subject: if it is asked about two and a third arrives, the title still says 2 and just
  // those two are marked. Before it is first asked there is no subject, hence the `?? 0`.
  return (
    <div
      className={cn(
        'flex flex-col gap-4 phone:gap-3',
        isSideBySide && 'h-[calc(100dvh-var(--page-chrome))] min-h-96 lg:-mb-14',
      )}
    >
      <PageHeader
        title="Check-ins"
        subtitle={
          <span data-testid="checkins-subtitle">
            {checkIns.list.data ? `${counts[tab]} ${counted} · newest first` : '\u00a0'}
          </span>
        }
        actions={
          !isPhone && (
            <Button asChild variant="outline">
              <Link to={CHECK_IN_FORMS_PATH}>
                <ClipboardList />
                Manage Check-in Forms
              </Link>
            </Button>
          )
        }
        className={RISING}
      />
      <UnsentReplies checkIns={checkIns} />
      {isPhone ? (
        <div data-testid="mobile-checkins" className={cn(RISING, 'flex flex-col gap-3 delay-50')}>
          <ChipRow
            data-testid="mobile-checkins-chips"
            trailing={
              <CheckInsMoreMenu count={shown.length} onMarkAll={canMarkAll ? () => question.show(shown) : undefined} />
            }
          >
            {TABS.map(({ value, label }) => (
              <Chip
                key={value}
                noChevron
                variant={value === tab ? 'primary' : 'picker'}
                data-testid="mobile-checkins-chip"
                data-tab={value}
                aria-pressed={value === tab}
                onClick={() => changeTab(value)}
              >
                {label} {counts[value] || ''}
              </Chip>
            ))}
          </ChipRow>
          <MobileSearchField
            testId="mobile-checkins-search"
            value={search}
            onChange={setSearch}
            placeholder={placeholder}
          />
          <Card className="overflow-hidden">{list}</Card>
        </div>
      ) : (
        <>
          <Tabs value={tab} onValueChange={(value) => changeTab(value as CheckInTab)} className={RISING}>
            <TabsList>
              {TABS.map(({ value, label }) => (
                <TabsTrigger key={value} value={value} data-testid={value === 'inbox' ? 'tab-to-answer' : 'tab-done'}>
                  {label}
                  {counts[value] > 0 && <Badge>{counts[value]}</Badge>}
                </TabsTrigger>
              ))}
            </TabsList>
          </Tabs>
          <div
            className={cn(
              RISING,
              'grid delay-50',
              isSideBySide && 'min-h-0 flex-1 grid-cols-[minmax(320px,2fr)_minmax(0,3.5fr)] gap-3',
              isOpen && 'print:block',
            )}
          >
            {/* Who gets a check-in on paper doesn't read there who the others are. */}
            <Card className={cn('flex min-h-0 flex-col overflow-hidden', isOpen && 'print:hidden')}>
              <div className="flex flex-wrap items-center gap-2 border-b p-3">
                <SearchField
                  value={search}
                  onChange={setSearch}
                  placeholder={placeholder}
                  className="min-w-52 flex-1"
                />
                {canMarkAll && (
                  <Hint text="Close every check-in shown as Reviewed · no reply">
                    <Button variant="outline" disabled={isMarking} onClick={() => question.show(shown)}>
                      Mark all reviewed
                    </Button>
                  </Hint>
                )}
              </div>
              <div className={cn(isSideBySide && 'min-h-0 flex-1 overflow-y-auto')}>{list}</div>
            </Card>
            {isSideBySide && (
              <Card className="flex min-h-0 flex-col overflow-hidden">
                <OpenCheckIn checkIns={checkIns} />
              </Card>
            )}
          </div>
        </>
      )}
      <ConfirmDialog
        {...question.props}
        title={`Close ${pluralize(question.subject?.length ?? 0, 'check-in')} without a reply?`}
        description="They leave this list for good. You can still reply to them under Done."
        confirmLabel="Mark reviewed"
        onConfirm={() => markAllReviewed(question.subject!)}
      />
    </div>
  )
}

// One function each for all renders: they run once, when the element appears.
const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'start' })
/**
 * An arrow written in the JSX would be a new ref at each render, and React would call it again,
 * pulling the focus back to this button while somebody writes a note. `preventScroll` leaves the
 * position to bringIntoView. React also calls a ref with null when the element goes, hence the
 * `?.`.
 */
const focusQuietly = (element: HTMLElement | null) => element?.focus({ preventScroll: true })
