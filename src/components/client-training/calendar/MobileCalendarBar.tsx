/*
 * Shows the chips and the floating button of the calendar on a phone, each of which opens a bottom
 * sheet. One state names the open sheet, so two are never open together. Choices in the run,
 * "more" and "add" sheets pass through `closing`, which shuts the sheet and then calls the parent;
 * the month sheet closes itself through its `onOpenChange`. The parent owns the month and the
 * plan: this component draws what the props say and reports what was tapped.
 */
import { format } from 'date-fns'
import {
  CalendarDays,
  CalendarX,
  Check,
  Ellipsis,
  HeartPulse,
  ListOrdered,
  type LucideIcon,
  Repeat,
  Salad,
} from 'lucide-react'
import { useState } from 'react'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import type { ClientPlanRunInfo } from '@/lib/client-training/records'
import type { ProgressionBasis, RunMode } from '@/lib/program/records'
import { MonthPickerSheet } from './MonthPickerSheet'

/**
 * `Key` ties the options to the callback: `onAddActivity` receives the parent's own key type,
 * while nothing here needs to know which activities exist.
 */
interface MobileCalendarBarProps<Key extends string> {
  currentMonth: Date
  /** The client's. */
  today: IsoDay
  onSelectMonth: (date: Date) => void
  /**
   * Alone it decides on the fatigue row; the run chip and its sheet need `runInfo` as well.
   */
  hasPlan: boolean
  /** Missing until it has loaded. */
  runInfo: ClientPlanRunInfo | undefined
  /**
   * Called on each tap of a mode row, also the one already in force, so a call doesn't prove that
   * the mode has changed. The same holds for `onBasis`.
   */
  onRunMode: (mode: RunMode) => void
  onBasis: (basis: ProgressionBasis) => void
  /**
   * When false, the run sheet leaves out the "Workouts" heading along with the row.
   */
  canRotate: boolean
  onRotate: () => void
  onClear: () => void
  onFatigue: () => void
  onDiet: () => void
  /**
   * Shown in the order given. `key` is also the React key of the row, so it must not occur twice.
   */
  activityOptions: readonly { key: Key; label: string; icon: LucideIcon }[]
  onAddActivity: (key: Key) => void
}

/**
 * The state holds one of these names, or `null` when all sheets are closed.
 */
type OpenSheet = 'month' | 'run' | 'more' | 'add'

/**
 * Used as `condition && CHOSEN`, so a row that isn't chosen is handed `false` in place of the
 * tick.
 */
const CHOSEN = <Check className="size-5 text-primary" aria-label="Chosen" />

/** On a phone the month, the way the program runs and all else of the calendar are reached from here. */
export function MobileCalendarBar<Key extends string>(props: MobileCalendarBarProps<Key>) {
  const { currentMonth, today, hasPlan, runInfo, activityOptions } = props
  const [sheet, setSheet] = useState<OpenSheet | null>(null)
  // Makes the props that let the shared state control one sheet. With the state at "run",
  // `sheetProps('run').open` is true and the other three get false.
  const sheetProps = (one: OpenSheet) => ({
    open: sheet === one,
    // Also covers a sheet that closes by itself, such as by a swipe or a tap outside: unless the
    // state follows, it would stay marked as open.
    onOpenChange: (open: boolean) => setSheet(open ? one : null),
  })
  // Returns a click handler and runs nothing while rendering. The sheet is told to close before
  // `act`, so a dialog that the parent opens from `act` is asked for after this sheet has been
  // given up. `act` gets no arguments, which keeps the click event out of the parent's callbacks.
  const closing = (act: () => void) => () => {
    setSheet(null)
    act()
  }
  // Also false while `runInfo` is missing, but the chip that reads it isn't drawn then.
  const isInOrder = runInfo?.run_mode === 'in_order'

  return (
    <>
      <ChipRow
        data-testid="mobile-calendar-chip-row"
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 -mx-1 bg-background px-1 py-1"
        trailing={
          <Chip
            variant="icon"
            icon={<Ellipsis />}
            aria-label="More calendar actions"
            aria-haspopup="dialog"
            data-testid="mobile-calendar-more-chip"
            onClick={() => setSheet('more')}
          />
        }
      >
        <Chip
          variant="primary"
          icon={<CalendarDays />}
          data-testid="mobile-calendar-month-chip"
          onClick={() => setSheet('month')}
        >
          {format(currentMonth, 'MMM yyyy')}
        </Chip>
        {hasPlan && runInfo && (
          <Chip
            icon={isInOrder ? <ListOrdered /> : <CalendarDays />}
            data-testid="mobile-calendar-run-chip"
            onClick={() => setSheet('run')}
          >
            {isInOrder ? 'In order' : 'Calendar'}
          </Chip>
        )}
      </ChipRow>
      <FloatingActionButton label="Add activity" testId="mobile-calendar-add-fab" onClick={() => setSheet('add')} />

      <MonthPickerSheet
        {...sheetProps('month')}
        currentMonth={currentMonth}
        today={today}
        onSelect={props.onSelectMonth}
      />
      {hasPlan && runInfo && <RunSheet {...props} {...sheetProps('run')} runInfo={runInfo} closing={closing} />}
      <BottomSheet {...sheetProps('more')} data-testid="calendar-more-sheet" title="Calendar">
        <SheetRow
          icon={<CalendarX />}
          destructive
          label="Clear"
          sublabel="Pick the weeks, then what to clear"
          data-testid="calendar-more-clear"
          onClick={closing(props.onClear)}
        />
        {hasPlan && (
          <SheetRow
            icon={<HeartPulse />}
            label="Fatigue management"
            sublabel="Rest days and recovery weeks"
            data-testid="calendar-more-fatigue"
            onClick={closing(props.onFatigue)}
          />
        )}
        <SheetRow
          icon={<Salad />}
          label="Diet strategy"
          sublabel="Refeeds, diet breaks, off-plan days"
          data-testid="calendar-more-diet"
          onClick={closing(props.onDiet)}
        />
      </BottomSheet>
      <BottomSheet
        {...sheetProps('add')}
        data-testid="calendar-add-sheet"
        title="Add activity"
        subtitle={`From ${format(fromIsoDate(today), 'EEEE, d MMMM')}; the date can change in the form`}
      >
        {activityOptions.map(({ key, label, icon: Icon }) => (
          <SheetRow
            key={key}
            data-testid="calendar-add-row"
            icon={<Icon />}
            tone="primary"
            label={label}
            onClick={closing(() => props.onAddActivity(key))}
          />
        ))}
      </BottomSheet>
    </>
  )
}

/**
 * `string` will do for the key, as none of the picked members depends on it. `runInfo` is required
 * here, unlike in the bar: the sheet is mounted only once it has loaded, and the bar passes it
 * again after the spread to narrow its type.
 */
type RunSheetProps = Pick<MobileCalendarBarProps<string>, 'onRunMode' | 'onBasis' | 'canRotate' | 'onRotate'> & {
  open: boolean
  onOpenChange: (open: boolean) => void
  runInfo: ClientPlanRunInfo
  /**
   * The bar's own helper, handed down because the state that shuts this sheet lives there.
   */
  closing: (act: () => void) => () => void
}

/** How the program runs, and by what its progressions count. */
function RunSheet({ open, onOpenChange, runInfo, closing, ...props }: RunSheetProps) {
  // The default applies when the field is `undefined`, so "Per week" is then shown as chosen.
  const { sessions_per_week: perWeek, progression_basis: basis = 'week' } = runInfo
  const isInOrder = runInfo.run_mode === 'in_order'
  // Carries its own separator, so nothing dangles when there is no target. With 3 the subtitle
  // reads "In order · 3 a week" and the row "One after another · 3 a week"; a missing or zero
  // number gives an empty string and the row falls back to its longer text.
  const target = perWeek ? ` · ${perWeek} a week` : ''
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      data-testid="calendar-run-sheet"
      title="Runs as"
      subtitle={isInOrder ? `In order${target}` : 'Calendar'}
    >
      <SheetRow
        icon={<CalendarDays />}
        label="Calendar"
        sublabel="Workouts on fixed dates"
        selected={!isInOrder}
        trailing={!isInOrder && CHOSEN}
        data-testid="calendar-run-calendar"
        onClick={closing(() => props.onRunMode('calendar'))}
      />
      <SheetRow
        icon={<ListOrdered />}
        label="In order"
        sublabel={perWeek ? `One after another${target}` : 'One after another, whenever the client trains'}
        selected={isInOrder}
        trailing={isInOrder && CHOSEN}
        data-testid="calendar-run-in-order"
        onClick={closing(() => props.onRunMode('in_order'))}
      />
      <SheetSectionLabel>Progressions</SheetSectionLabel>
      <SheetRow
        label="Per week"
        selected={basis === 'week'}
        trailing={basis === 'week' && CHOSEN}
        data-testid="calendar-basis-week"
        onClick={closing(() => props.onBasis('week'))}
      />
      <SheetRow
        label="Per cycle"
        selected={basis === 'cycle'}
        trailing={basis === 'cycle' && CHOSEN}
        data-testid="calendar-basis-cycle"
        onClick={closing(() => props.onBasis('cycle'))}
      />
      {props.canRotate && (
        <>
          <SheetSectionLabel>Workouts</SheetSectionLabel>
          <SheetRow
            icon={<Repeat />}
            label="Rotate workouts"
            sublabel="Place the program's workouts on the weeks"
            data-testid="calendar-rotate"
            onClick={closing(props.onRotate)}
          />
        </>
      )}
    </BottomSheet>
  )
}
