/*
 * Lays out the phone calendar: a compact month whose day buttons choose what the agenda below
 * lists. Month, activities and filters live in the `calendar` state passed in; the tapped day and
 * the open filter sheet are local. The chosen day is derived on each render from the tap, the
 * month and the activities. Filters set in the sheet go straight to the shared state, and so
 * change dots and agenda alike.
 */
import { format } from 'date-fns'
import { CalendarDays, ChevronLeft, ChevronRight, UsersRound } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { Card } from '@/components/ui/Card'
import { Chip } from '@/components/ui/Chip'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceRow } from '@/components/ui/phone/ChoiceSheet'
import { FiltersChip, FiltersSheet } from '@/components/ui/phone/FiltersSheet'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import type { CoachCalendarState } from '@/hooks/home/useCoachCalendar'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import { initialsOf } from '@/lib/base/names'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { clientPath } from '@/lib/client/links'
import type { OrgActivity } from '@/lib/client-training/activities/records'
import { ALL_FILTER, MAX_DAY_CHIPS, monthOf, openingDay } from '@/lib/home/coachCalendar'
import { ActivityLine } from './ActivityLine'
import { activityTypeStyle, CALENDAR_ACTIVITY_TYPES } from './activityStyles'

const activityCount = (count: number) => pluralize(count, 'activity', 'activities')

/** A small month of dots above the list of one day. */
export function MobileCoachCalendar({ calendar }: { calendar: CoachCalendarState }) {
  const { month, days, byDay, isLoading, failure, filters } = calendar
  // Marks a tap as belonging to this month and, as a prefix of the ISO days, tells which cells lie
  // outside it.
  const monthKey = monthOf(month)
  const today = toIsoDate(new Date())
  /** Holds for its month only, also after leaving that month and coming back. */
  const [tapped, setTapped] = useState<{ day: IsoDay; month: string } | null>(null)
  const [showsFilters, setShowsFilters] = useState(false)
  // Say the 12th is tapped in March. In April the months differ, so `openingDay` chooses; back in
  // March the tap matches again and the 12th returns. A tap on a neighboring month's day is stored
  // under the month on screen, so it stays selected there.
  const selected = tapped?.month === monthKey ? tapped.day : openingDay(monthKey, today, byDay)
  // Counts the filters that narrow something: a chosen client with all types gives 1.
  const filterCount = Object.values(filters).filter((value) => value !== ALL_FILTER).length

  // No day is marked while loading, because `openingDay` is given the activities and its choice
  // may change when they arrive. A failure replaces only the agenda; the month stays usable.
  return (
    <div className="flex flex-col gap-3">
      <h1 className="sr-only">Coach Calendar</h1>
      <div className="sticky -top-2 z-10 -mx-4 flex items-center gap-1 bg-background px-4 py-2">
        <MonthButton label="Previous month" onClick={calendar.showPrevious}>
          <ChevronLeft className="size-5" />
        </MonthButton>
        <Chip
          variant="primary"
          noChevron
          icon={<CalendarDays />}
          title="Go to today"
          aria-label={`${format(month, 'MMMM yyyy')}. Go to today`}
          onClick={() => {
            // Without this, a day tapped earlier in the current month would stay selected, since
            // going to today wouldn't change the month.
            setTapped(null)
            calendar.showToday()
          }}
        >
          {format(month, 'MMM yyyy')}
        </Chip>
        <MonthButton label="Next month" onClick={calendar.showNext}>
          <ChevronRight className="size-5" />
        </MonthButton>
        <span className="ml-auto">
          <FiltersChip count={filterCount} onClick={() => setShowsFilters(true)} />
        </span>
      </div>

      <Card className="grid grid-cols-7 gap-y-0.5 p-2">
        {WEEKDAY_NAMES.map((name) => (
          <span key={name} className="py-1 text-center font-medium text-caption text-muted-foreground">
            {name.slice(0, 3)}
          </span>
        ))}
        {days.map((day) => (
          <DayButton
            key={day}
            day={day}
            activities={byDay.get(day)}
            isLoading={isLoading}
            isToday={day === today}
            isSelected={!isLoading && day === selected}
            isOutside={!day.startsWith(monthKey)}
            onSelect={() => setTapped({ day, month: monthKey })}
          />
        ))}
      </Card>

      {failure ? (
        <LoadFailed what="The calendar" error={failure.error} onRetry={failure.refetch} busy={failure.isFetching} />
      ) : (
        <Agenda day={selected} activities={byDay.get(selected)} isLoading={isLoading} />
      )}
      <CalendarFiltersSheet
        open={showsFilters}
        onOpenChange={setShowsFilters}
        count={filterCount}
        calendar={calendar}
      />
    </div>
  )
}

/**
 * The children are icons, so the label is the button's only name. They reach the button through
 * the spread props, together with the click handler.
 */
function MonthButton({ label, ...props }: { label: string; onClick: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      aria-label={label}
      className="grid size-11 place-items-center rounded-full text-muted-foreground active:bg-accent"
      {...props}
    />
  )
}

interface DayButtonProps {
  day: IsoDay
  activities?: OrgActivity[]
  isLoading: boolean
  isToday: boolean
  /**
   * Held back by the parent until loading is over.
   */
  isSelected: boolean
  isOutside: boolean
  onSelect: () => void
}

/**
 * A day shows one dot for each type it has, or the plain number of activities once there are more
 * than `MAX_DAY_CHIPS`. Dots and numbers are too little for a screen reader, so the button's name
 * holds the full date and the count.
 */
function DayButton(props: DayButtonProps) {
  const { day, activities = [], isLoading, isToday, isSelected, isOutside, onSelect } = props
  // Replaced by "loading" in the button's name until the response is there, so that an unknown day
  // isn't read out as empty.
  const known = activities.length > 0 ? activityCount(activities.length) : 'nothing scheduled'
  // The set drops repeats and keeps the order of first appearance: workout, workout, cardio gives
  // two dots, workout first.
  const types = [...new Set(activities.map((activity) => activity.activity_type))].slice(0, MAX_DAY_CHIPS)
  return (
    <button
      type="button"
      aria-label={`${format(fromIsoDate(day), 'EEEE d MMMM')}, ${isLoading ? 'loading' : known}`}
      aria-pressed={isSelected}
      onClick={onSelect}
      className={cn(
        'flex h-11 flex-col items-center gap-0.5 rounded-control pt-1',
        isSelected && 'bg-primary/5 ring-2 ring-primary ring-inset',
      )}
    >
      <span
        className={cn(
          'grid size-6 place-items-center rounded-full text-dense tabular-nums',
          isOutside && 'text-muted-foreground',
          isToday && 'bg-primary font-semibold text-primary-foreground',
        )}
      >
        {Number(day.slice(8))}
      </span>
      <span className="flex h-2 items-center gap-0.5 text-micro text-muted-foreground leading-none tabular-nums">
        {isLoading && (
          <span className="transition-opacity delay-200 duration-200 starting:opacity-0">
            <Skeleton className="h-1.5 w-4" />
          </span>
        )}
        {activities.length > MAX_DAY_CHIPS
          ? activities.length
          : types.map((type) => (
              <span
                key={type}
                className={cn('size-1.5 rounded-full', activityTypeStyle(type).dot, isOutside && 'opacity-50')}
              />
            ))}
      </span>
    </button>
  )
}

interface AgendaProps {
  day: IsoDay
  activities?: OrgActivity[]
  isLoading: boolean
}

/**
 * Placeholders and real rows share this minimum height, which limits the jump when the activities
 * arrive.
 */
const AGENDA_ROW_CLASS = 'flex min-h-14 items-center gap-3 px-3.5 py-2'

/**
 * Lists the selected day. "Nothing scheduled" waits for the end of loading; until then three
 * placeholder rows stand in. A row links to the client's calendar only if the activity has a
 * client id, and the arrow appears only on those rows.
 */
function Agenda({ day, activities = [], isLoading }: AgendaProps) {
  return (
    <section aria-label="Agenda" className="flex flex-col gap-2">
      <h2 className="font-semibold text-roomy">
        {format(fromIsoDate(day), 'EEEE, MMM d')}
        {activities.length > 0 && (
          <span className="font-normal text-muted-foreground"> · {activityCount(activities.length)}</span>
        )}
      </h2>
      <Card className="divide-y divide-border overflow-hidden">
        {isLoading &&
          [1, 2, 3].map((row) => (
            <div key={row} className={AGENDA_ROW_CLASS}>
              <Skeleton className="size-9 rounded-full" />
              <Skeleton className="h-3.5 w-40" />
            </div>
          ))}
        {!isLoading && activities.length === 0 && (
          <p className="px-4 py-8 text-center text-muted-foreground text-sm">Nothing scheduled</p>
        )}
        {activities.map((activity) =>
          activity.client_id ? (
            <Link
              key={activity.id}
              to={clientPath(activity.client_id, 'calendar')}
              className={cn(AGENDA_ROW_CLASS, 'active:bg-accent')}
            >
              <ActivityLine activity={activity} size="lg" />
              <ChevronRight className="-ml-1 size-4 shrink-0 text-muted-foreground" aria-hidden />
            </Link>
          ) : (
            <div key={activity.id} className={AGENDA_ROW_CLASS}>
              <ActivityLine activity={activity} size="lg" />
            </div>
          ),
        )}
      </Card>
    </section>
  )
}

interface CalendarFiltersSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * How many filters are on, worked out by the parent and handed on with the open state.
   */
  count: number
  calendar: CoachCalendarState
}

/**
 * Open state, its handler and the count pass through to `FiltersSheet` untouched. A choice takes
 * effect at once and leaves the sheet open, as nothing here closes it.
 */
function CalendarFiltersSheet({ calendar, ...sheet }: CalendarFiltersSheetProps) {
  const { filters, setFilter } = calendar
  return (
    <FiltersSheet
      {...sheet}
      onClearAll={() => {
        // Filters are reset one by one. A further filter would need its own line here, or it would
        // stay on and still be counted after clearing.
        setFilter('client', ALL_FILTER)
        setFilter('type', ALL_FILTER)
      }}
    >
      <SheetSectionLabel>Client</SheetSectionLabel>
      <ClientChoice names={calendar.names} value={filters.client} onChange={(name) => setFilter('client', name)} />
      <SheetSectionLabel>Type</SheetSectionLabel>
      <div role="radiogroup" aria-label="Type">
        {[ALL_FILTER, ...CALENDAR_ACTIVITY_TYPES].map((type) => {
          // "All" is no activity type and has no style of its own. Passed to `activityTypeStyle`,
          // it would end up with the default label "Activity".
          const { label, chip, Icon } =
            type === ALL_FILTER ? { label: 'All types', chip: undefined, Icon: CalendarDays } : activityTypeStyle(type)
          return (
            <ChoiceRow
              key={type}
              item={{ value: type, label, icon: <Icon />, iconClassName: chip }}
              checked={filters.type === type}
              onClick={() => setFilter('type', type)}
            />
          )
        })}
      </div>
    </FiltersSheet>
  )
}

/** More names than this get a search, and scroll by themselves: what follows them stays in reach. */
const MOST_NAMES_SHOWN = 8

interface ClientChoiceProps {
  names: string[]
  /**
   * A client's name, or `ALL_FILTER` when none is chosen.
   */
  value: string
  onChange: (name: string) => void
}

/**
 * Offers the clients as radio rows, with the search text kept locally so that typing doesn't touch
 * the filter. "All clients" is shown only while the search is blank, as it is no match for a name.
 */
function ClientChoice({ names, value, onChange }: ClientChoiceProps) {
  const [search, setSearch] = useState('')
  // Measures all names and not the ones found, or the search field would vanish as soon as typing
  // narrowed the list. Eight names show in full; nine bring the search and the scrolling.
  const isLong = names.length > MOST_NAMES_SHOWN
  // A chosen client that doesn't match drops out of sight but stays chosen.
  const found = names.filter((name) => matchesSearch(search, name))
  return (
    <>
      {isLong && <MobileSearchField value={search} onChange={setSearch} placeholder="Search clients..." />}
      <div
        role="radiogroup"
        aria-label="Client"
        className={cn(isLong && 'mt-1 max-h-75 overflow-y-auto overscroll-contain')}
      >
        {search.trim() === '' && (
          <ChoiceRow
            item={{ value: ALL_FILTER, label: 'All clients', icon: <UsersRound /> }}
            checked={value === ALL_FILTER}
            onClick={() => onChange(ALL_FILTER)}
          />
        )}
        {found.map((name) => (
          <ChoiceRow
            key={name}
            item={{
              value: name,
              label: name,
              icon: <span className="font-semibold text-xs">{initialsOf(name, '?')}</span>,
            }}
            checked={value === name}
            onClick={() => onChange(name)}
          />
        ))}
        {found.length === 0 && <p className="px-2 py-3 text-muted-foreground text-sm">No clients found</p>}
      </div>
    </>
  )
}
