/*
 * Gives the roadmap its controls on a phone: a sticky row of chips, a floating button for a new
 * phase, and bottom sheets for order, period, columns and further actions. The chosen values
 * belong to the caller and come in as props, while the only state held here is which sheet is
 * open, one useDialog for each of four. A chip opens its sheet, a row in the sheet reports the
 * choice through a callback, and the new value returns as a prop to update the chip and the check
 * mark.
 */
import { ArrowUpDown, CalendarRange, Check, Columns3, Ellipsis, Flag } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Switch } from '@/components/ui/Switch'
import type { PhaseOrder } from '@/hooks/goals/useRoadmap'
import type { RoadmapColumns } from '@/hooks/goals/useRoadmapSettings'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { ROADMAP_COLUMNS, ROADMAP_STANDARD_COLUMNS } from '@/lib/goals/roadmap/columns'
import { type CustomMonths, ROADMAP_RANGE_OPTIONS, type RoadmapRange } from '@/lib/goals/roadmap/ranges'
import { ColumnChoices } from './RoadmapColumnsPicker'
import { MonthFields } from './timeline/TimelineHeader'

interface MobileRoadmapBarProps {
  sort: PhaseOrder
  onSort: (order: PhaseOrder) => void
  range: RoadmapRange
  onRange: (range: RoadmapRange) => void
  /**
   * Together with to, these are the days the period sheet names in its subtitle, whichever range
   * is chosen.
   */
  from: IsoDay
  to: IsoDay
  /**
   * The months for the Custom range. They are passed to MonthFields, which shows customError next
   * to them, and are edited just while range is 'Custom'.
   */
  custom: CustomMonths
  onCustom: (months: CustomMonths) => void
  customError: string | null
  showWeight: boolean
  onShowWeight: (showWeight: boolean) => void
  columns: RoadmapColumns
  onMilestone: () => void
  onNewPhase: () => void
}

/**
 * The details describe the resulting order to the coach; the sorting itself isn't done here, so
 * they have to be kept in step with what each PhaseOrder does.
 */
const ROADMAP_ORDER_OPTIONS: { value: PhaseOrder; label: string; detail: string }[] = [
  { value: 'current', label: 'Current first', detail: 'Active, then planned, then past' },
  { value: 'oldest', label: 'Oldest first', detail: 'In the order they started' },
]

/**
 * One element shared by the sort and period sheets, so that the mark of the chosen row looks the
 * same in both.
 */
const CHOSEN = <Check aria-hidden className="size-4 text-primary" />

/** The roadmap's controls on a phone: chips that open sheets. */
export function MobileRoadmapBar(props: MobileRoadmapBarProps) {
  const { sort, onSort, range, columns, onMilestone, onNewPhase } = props
  // Four independent open states. Nothing ties them together, so a row that leads from one sheet
  // to another has to close its own sheet first.
  const sorting = useDialog()
  const period = useDialog()
  const more = useDialog()
  const choosing = useDialog()
  // Serves as both the chip's text and the sheet's subtitle. A sort value without an option falls
  // back to the label of the 'current' order.
  const order = ROADMAP_ORDER_OPTIONS.find(({ value }) => value === sort)?.label ?? 'Current first'

  // The chip row sticks just below the client bar, whose height it reads from --client-bar-h, with
  // 3.3rem if that isn't set. PeriodSheet gets all props of the bar, then the dialog's own, which
  // win where names meet. The Columns row counts the shown columns against all there are, so 5
  // chosen out of 9 reads "5 of 9", and stays disabled until the settings are ready. Reset saves
  // the standard columns at once and leaves the sheet open.
  return (
    <>
      <ChipRow
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 bg-background py-1"
        trailing={
          <Chip variant="icon" icon={<Ellipsis />} aria-label="More roadmap actions" onClick={() => more.show()} />
        }
      >
        <Chip variant="primary" icon={<ArrowUpDown />} onClick={() => sorting.show()}>
          {order}
        </Chip>
        <Chip icon={<CalendarRange />} onClick={() => period.show()}>
          {range}
        </Chip>
      </ChipRow>
      <FloatingActionButton label="New phase" onClick={onNewPhase} />

      <BottomSheet {...sorting.props} title="Sort phases" subtitle={order}>
        {ROADMAP_ORDER_OPTIONS.map(({ value, label, detail }) => (
          <SheetRow
            key={value}
            label={label}
            sublabel={detail}
            selected={value === sort}
            trailing={value === sort && CHOSEN}
            onClick={() => {
              sorting.close()
              onSort(value)
            }}
          />
        ))}
      </BottomSheet>
      <PeriodSheet {...props} {...period.props} />
      <BottomSheet {...more.props} title="Roadmap">
        <SheetRow
          icon={<Columns3 />}
          label="Columns"
          sublabel={`${columns.columns.length} of ${ROADMAP_COLUMNS.length} in the week tables`}
          disabled={!columns.isReady}
          onClick={() => {
            // The menu sheet closes before the column sheet opens, so that the two don't lie on
            // top of each other.
            more.close()
            choosing.show()
          }}
        />
        <SheetRow
          icon={<Flag />}
          tone="primary"
          label="Add milestone"
          sublabel="A date to aim for, flagged on the timeline"
          onClick={() => {
            // Closed first, so that whatever onMilestone brings up isn't covered by this sheet.
            more.close()
            onMilestone()
          }}
        />
      </BottomSheet>
      <BottomSheet
        {...choosing.props}
        title="Columns"
        subtitle="Shown in the week tables of the phases"
        footer={
          <Button variant="outline" className="w-full" onClick={() => columns.saveColumns(ROADMAP_STANDARD_COLUMNS)}>
            Reset to default
          </Button>
        }
      >
        <div className="flex flex-col gap-3 px-2">
          <ColumnChoices columns={columns} />
        </div>
      </BottomSheet>
    </>
  )
}

/**
 * Takes the bar's props and the open state of its dialog as one object. The sheet also holds the
 * switch for the weight line, which belongs to the chart and takes effect without closing the
 * sheet.
 */
function PeriodSheet(props: MobileRoadmapBarProps & DialogProps) {
  const { open, onOpenChange, range, onRange, from, to, custom, onCustom, customError, showWeight, onShowWeight } =
    props
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title="Period"
      subtitle={`${formatDayMonthYear(from)} to ${formatDayMonthYear(to)}`}
    >
      {ROADMAP_RANGE_OPTIONS.map(({ value, label, detail }) => (
        <SheetRow
          key={value}
          label={label}
          sublabel={detail}
          selected={value === range}
          trailing={value === range && CHOSEN}
          onClick={() => {
            onRange(value)
            // A preset is complete with one tap, so the sheet closes. Custom still needs its
            // months: the sheet stays open, and the month fields appear once the new range comes
            // back as a prop.
            if (value !== 'Custom') onOpenChange(false)
          }}
        />
      ))}
      {range === 'Custom' && (
        <div className="px-2 py-2">
          <MonthFields custom={custom} onCustom={onCustom} error={customError} />
        </div>
      )}
      <SheetSectionLabel>Chart</SheetSectionLabel>
      <div className="px-2">
        <SheetFieldRow label="Weight line" hint="Average weight on its own axis, over the calories">
          <Switch aria-label="Weight line" checked={showWeight} onCheckedChange={onShowWeight} />
        </SheetFieldRow>
      </div>
    </BottomSheet>
  )
}
