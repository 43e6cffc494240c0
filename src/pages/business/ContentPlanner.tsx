/*
 * Shows planned posts in a week or month calendar and opens an editor to add or change one. Two
 * pieces of state decide what is visible: the view and an anchor date lying within the period
 * shown. The period controls, a bar on desktop and chips on a phone, receive both values with
 * their setters and hold no state themselves. Presses in the calendar come back to the page, which
 * either opens the editor or moves from month to week. Slots, pillars and ideas are read from the
 * marketing store through one hook.
 */
import { CalendarDays, ChevronLeft, ChevronRight, Plus } from 'lucide-react'
import { useState } from 'react'
import { ChoiceChip } from '@/components/business/ChoiceChip'
import { PlannerCalendar } from '@/components/business/planner/PlannerCalendar'
import { PostSlotDialog } from '@/components/business/planner/PostSlotDialog'
import { StoredHereNote } from '@/components/business/StoredHereNote'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { PageHeader } from '@/components/ui/PageHeader'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { isPhoneLayout, usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { type IsoDay, toIsoDate } from '@/lib/base/dates'
import type { PostSlot } from '@/lib/business/marketing'
import { getIdeas, getPillars, getPostSlots } from '@/lib/business/marketingDataStore'
import { moveAnchor, type PlannerView, periodLabel } from '@/lib/business/planner'

/** The coach's calendar of planned posts. */
export default function ContentPlanner() {
  const isPhone = usePhoneLayout()
  // The hook is given the reader function itself, not its result. Slots feed the calendar; pillars
  // and ideas are passed on to the editor.
  const slots = useStoredRecords(getPostSlots)
  const pillars = useStoredRecords(getPillars)
  const ideas = useStoredRecords(getIdeas)
  const [view, setView] = useState<PlannerView>('week')
  // The anchor is any date inside the period, not necessarily its first day. It starts as the
  // moment the page is mounted.
  const [anchor, setAnchor] = useState(() => new Date())
  // The subject tells the editor how it was opened: a slot to edit an existing post, a day to
  // start a new one on that date, or an empty object from the New Post Slot button, which leaves
  // both undefined.
  const editor = useDialog<{ slot?: PostSlot; day?: IsoDay }>()

  // Asks for the layout at the moment of the press, through isPhoneLayout, instead of using the
  // value from the last render. In the week view, or on desktop, a press opens the editor with
  // that day filled in.
  function handleDay(day: Date) {
    // On a phone the month is too small to read: it leads to the week.
    if (view === 'month' && isPhoneLayout()) {
      // The anchor has to move along with the view. With the anchor on the 20th and a press on the
      // 3rd, changing the view alone would show the week of the 20th.
      setAnchor(day)
      setView('week')
    } else editor.show({ day: toIsoDate(day) })
  }

  // One object for both period controls, so the bar and the chips cannot drift apart in what they
  // read or change.
  const controls = { view, anchor, onViewChange: setView, onAnchorChange: setAnchor }
  const calendar = (
    <PlannerCalendar
      view={view}
      anchor={anchor}
      slots={slots}
      onDay={handleDay}
      onSlot={(slot) => editor.show({ slot })}
    />
  )
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Content Planner"
        subtitle="Schedule and manage your social media content"
        actions={
          !isPhone && (
            <Button onClick={() => editor.show({})}>
              <Plus />
              New Post Slot
            </Button>
          )
        }
      />
      <StoredHereNote />
      {isPhone && <PeriodChips {...controls} />}
      <Card className="flex flex-col gap-3 p-4 phone:p-2">
        {!isPhone && <PeriodBar {...controls} />}
        {calendar}
      </Card>
      {isPhone && (
        <FloatingActionButton label="New post slot" testId="mobile-page-fab" onClick={() => editor.show({})} />
      )}
      <PostSlotDialog
        {...editor.props}
        slot={editor.subject?.slot}
        day={editor.subject?.day}
        pillars={pillars}
        ideas={ideas}
      />
    </div>
  )
}

/**
 * The controls are fully driven by their parent: they show view and anchor and report the wanted
 * new value, which appears after the page renders again.
 */
interface PeriodProps {
  view: PlannerView
  anchor: Date
  onViewChange: (view: PlannerView) => void
  onAnchorChange: (anchor: Date) => void
}

/**
 * The arrows move by one unit of the current view, so the same button goes back a week or a month,
 * and its label says which. The heading is a polite live region, so a screen reader announces the
 * new period after a move.
 */
function PeriodBar({ view, anchor, onViewChange, onAnchorChange }: PeriodProps) {
  return (
    <div className="flex items-center gap-2">
      <Button
        variant="outline"
        size="icon"
        aria-label={`Previous ${view}`}
        onClick={() => onAnchorChange(moveAnchor(view, anchor, -1))}
      >
        <ChevronLeft />
      </Button>
      <Button
        variant="outline"
        size="icon"
        aria-label={`Next ${view}`}
        onClick={() => onAnchorChange(moveAnchor(view, anchor, 1))}
      >
        <ChevronRight />
      </Button>
      <h2 className="mr-auto ml-1 font-semibold text-subtitle" aria-live="polite">
        {periodLabel(view, anchor, false)}
      </h2>
      <SegmentedChoice
        aria-label="View"
        value={view}
        options={[
          { value: 'week', label: 'Week' },
          { value: 'month', label: 'Month' },
        ]}
        onChange={onViewChange}
      />
    </div>
  )
}

/**
 * The values must stay within PlannerView: the chip's handler casts the chosen string to that type
 * without checking it.
 */
const VIEW_OPTIONS = [
  { value: 'week', label: 'Week', sublabel: 'The week as a list of days' },
  { value: 'month', label: 'Month', sublabel: 'The month at a glance' },
]

/**
 * The phone counterpart of PeriodBar. The period label is itself a button here: it sets the anchor
 * to the current date and leaves the view alone, so from a distant month it returns to this month
 * and not to this week.
 */
function PeriodChips({ view, anchor, onViewChange, onAnchorChange }: PeriodProps) {
  // Used twice below: as the visible text and, followed by the action, as the accessible name,
  // since the period alone would not tell a screen reader user what pressing does.
  const label = periodLabel(view, anchor, true)
  return (
    <ChipRow
      data-testid="mobile-planner-chips"
      className="sticky top-0 z-20 -mx-1 bg-background px-1 py-1"
      trailing={
        <ChoiceChip
          title="View"
          options={VIEW_OPTIONS}
          value={view}
          icon={<CalendarDays />}
          onChange={(next) => onViewChange(next as PlannerView)}
          testId="mobile-planner-view"
        />
      }
    >
      <Chip
        variant="icon"
        icon={<ChevronLeft />}
        aria-label={`Previous ${view}`}
        onClick={() => onAnchorChange(moveAnchor(view, anchor, -1))}
      />
      <Chip
        noChevron
        aria-label={`${label}. Go to today`}
        data-testid="mobile-planner-period-chip"
        onClick={() => onAnchorChange(new Date())}
      >
        {label}
      </Chip>
      <Chip
        variant="icon"
        icon={<ChevronRight />}
        aria-label={`Next ${view}`}
        onClick={() => onAnchorChange(moveAnchor(view, anchor, 1))}
      />
    </ChipRow>
  )
}
