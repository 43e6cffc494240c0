/*
 * Renders the plan's days as tabs with the totals of the active day below them. Selecting,
 * renaming, adding, duplicating and deleting go out through the plan state, and the new plan comes
 * back in by the same prop. Kept here are the index of the day being renamed, the index waiting
 * for a confirmed deletion, and whether the profile dialog is open. Totals are computed from the
 * active day, turned into short texts and drawn as chips, once for the selected options and once
 * for the average of all options.
 */
import { ChartPie, ChevronsDownUp, ChevronsUpDown, Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useMemo, useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { Hint } from '@/components/ui/Tooltip'
import { useLaptopLayout, useMediaQuery } from '@/hooks/layout'
import type { PlanCanvas } from '@/hooks/nutrition/usePlanCanvas'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { EditorPlanDay, MacroTotals } from '@/lib/nutrition/editorPlan'
import { dayAverageTotals, dayTotals } from '@/lib/nutrition/lineMacros'
import { isStrategyDay } from '@/lib/nutrition/planDays'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { PlanDayProfileDialog } from '../PlanDayProfileDialog'

interface DayBarProps {
  state: PlanCanvas
  basis: CarbDisplayBasis
  /**
   * Turns on the collapse button, and puts the average behind a hint where the pointer can hover.
   */
  laptopDense: boolean
  /**
   * Called with the active day on each render; its result stands below the totals.
   */
  note?: (day: EditorPlanDay) => ReactNode
}

/** The days of the plan as tabs, and what the one shown comes to. */
export function DayBar({ state, basis, laptopDense, note }: DayBarProps) {
  const { plan, dayIndex, activeDay, collapsedMealIds, canvas, optionOfMeal, allFoods } = state
  // The index of the tab that is now a text field, or null. Being a single value, it lets one day
  // at a time be renamed.
  const [renaming, setRenaming] = useState<number | null>(null)
  // The subject is a day's index, kept from the request until the coach confirms.
  const deletion = useDialog<number>()
  const profile = useDialog()
  // With no subject the index is -1, which finds nothing and gives undefined, so the dialog's
  // texts need their fallbacks. `??` matters here: index 0 is the first day and must not be taken
  // for missing.
  const dayToDelete = plan.days[deletion.subject ?? -1]
  const mealIds = activeDay.mealBlocks.map((meal) => meal.id)
  // Decides which way the button goes. With two of three meals collapsed this is false, and a
  // click collapses all three; with all three collapsed it is true, and a click expands them. For
  // a day without meals `every` gives true, but the button is then hidden.
  const areAllCollapsed = mealIds.every((id) => collapsedMealIds.has(id))

  // A day with meals goes through the dialog, since they are lost with it. An empty day has
  // nothing to lose and is deleted at once.
  function requestDeleteDay(index: number) {
    if (plan.days[index]?.mealBlocks.length) deletion.show(index)
    else canvas.deleteDay(index)
  }

  return (
    <div className="flex shrink-0 flex-col gap-1.5 border-border border-b bg-card px-3 py-2">
      <div className="flex flex-wrap items-center gap-1.5">
        {plan.days.map((day, index) =>
          renaming === index ? (
            <InlineRenameInput
              key={day.id}
              value={day.dayName}
              label="Day name"
              optional
              onCommit={(name) => {
                // The name is stored before the field closes. Cancelling only closes it, so the
                // old name stays.
                state.actions.renameDay(index, name)
                setRenaming(null)
              }}
              onCancel={() => setRenaming(null)}
              className="h-9 w-40 text-dense"
            />
          ) : (
            <DayTab
              key={day.id}
              day={day}
              isActive={index === dayIndex}
              canDelete={plan.days.length > 1}
              onSelect={() => state.setActiveDay(index)}
              onRename={() => setRenaming(index)}
              onDuplicate={() => canvas.duplicateDay(index)}
              onDelete={() => requestDeleteDay(index)}
            />
          ),
        )}
        <Button variant="ghost" size="sm" onClick={canvas.addDay}>
          <Plus /> Add Day
        </Button>
      </div>
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        <DayTotals day={activeDay} optionOfMeal={optionOfMeal} basis={basis} laptopDense={laptopDense} />
        {laptopDense && mealIds.length > 0 && (
          <Button
            variant="ghost"
            size="sm"
            className="ml-auto text-muted-foreground"
            onClick={() => canvas.collapse(mealIds, !areAllCollapsed)}
          >
            {areAllCollapsed ? <ChevronsUpDown /> : <ChevronsDownUp />}
            {areAllCollapsed ? 'Expand all' : 'Collapse all'}
          </Button>
        )}
        <Hint text="View full nutritional profile for this day (macros + micronutrients)">
          <Button variant="outline" size="sm" onClick={() => profile.show()}>
            <ChartPie /> Day Profile
          </Button>
        </Hint>
      </div>
      {note?.(activeDay)}
      <PlanDayProfileDialog
        {...profile.props}
        dayName={activeDay.dayName}
        day={activeDay}
        allFoods={allFoods}
        selectedOption={optionOfMeal}
      />
      <ConfirmDialog
        {...deletion.props}
        title={`Delete ${dayToDelete?.dayName || 'this day'}?`}
        description={`This day has ${pluralize(dayToDelete?.mealBlocks.length ?? 0, 'meal')}. They will be removed with it. This cannot be undone.`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => canvas.deleteDay(deletion.subject!)}
      />
    </div>
  )
}

interface DayTabProps {
  day: EditorPlanDay
  isActive: boolean
  /**
   * False when the plan has a single day; the menu then leaves Delete out.
   */
  canDelete: boolean
  onSelect: () => void
  onRename: () => void
  onDuplicate: () => void
  onDelete: () => void
}

/**
 * A double click is also two clicks to the browser, so `onSelect` runs before `onRename` and the
 * day being renamed is the active one. The menu's trigger is transparent until the tab is hovered,
 * holds the focus or has its menu open, except on touch screens, where it stays visible.
 */
function DayTab({ day, isActive, canDelete, onSelect, onRename, onDuplicate, onDelete }: DayTabProps) {
  // `||` rather than `??`, so that an empty name gets the fallback too. The menu's labels use the
  // same result.
  const name = day.dayName || 'Unnamed day'
  return (
    <div
      data-item
      className={cn(
        'group/day flex min-w-0 items-center rounded-control border transition-colors',
        isActive ? 'border-primary/40 bg-primary/8' : 'border-transparent hover:bg-accent/60',
      )}
    >
      <button
        type="button"
        aria-pressed={isActive}
        onClick={onSelect}
        onDoubleClick={onRename}
        className={cn(
          'wrap-anywhere flex min-h-8 items-center gap-1.5 rounded-control pl-2.5 text-left text-dense touch:min-h-11',
          isActive && 'font-medium',
        )}
      >
        {name}
        {isStrategyDay(day) && <Badge variant="info">Refeed days</Badge>}
      </button>
      <ActionsMenu
        itemName={name}
        triggerLabel={`${name} actions`}
        triggerClassName="opacity-0 focus-visible:opacity-100 group-focus-within/day:opacity-100 group-hover/day:opacity-100 data-[state=open]:opacity-100 touch:opacity-100"
        actions={[
          { label: 'Rename', icon: <Pencil />, opensField: true, onClick: onRename },
          { label: 'Duplicate', icon: <Copy />, onClick: onDuplicate },
          ...(canDelete ? [{ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: onDelete }] : []),
        ]}
      />
    </div>
  )
}

interface DayTotalsProps {
  day: EditorPlanDay
  optionOfMeal: PlanCanvas['optionOfMeal']
  basis: CarbDisplayBasis
  laptopDense: boolean
}

/**
 * Selected totals are shown in every layout; the average gives way when room is short. Its own row
 * needs a window higher than 500px, and is left out of the laptop layout when the pointer can
 * hover. A touch phone 400px wide and 800px high shows both rows with short headings; turned on
 * its side, at 400px high, it keeps only the selected one.
 */
function DayTotals({ day, optionOfMeal, basis, laptopDense }: DayTotalsProps) {
  const isLaptop = useLaptopLayout()
  const isNarrow = useMediaQuery('(max-width: 1023px)')
  const canHover = useMediaQuery('(hover: hover)')
  const isLow = useMediaQuery('(max-height: 500px)')
  // Two memos because they depend on different things: switching a meal's option changes
  // `optionOfMeal` and recomputes this one, while the average below does not use the selection and
  // is kept.
  const selected = useMemo(() => totalsText(dayTotals(day, optionOfMeal), basis), [day, optionOfMeal, basis])
  const average = useMemo(() => totalsText(dayAverageTotals(day), basis), [day, basis])
  const isShort = isNarrow || isLaptop
  // Made once because both branches below place it, with or without the hint around it.
  const chips = <Chips label="Selected totals" texts={selected} isStrong />

  return (
    <div className="flex min-w-0 flex-col gap-1">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span
          title="The option selected in each meal. Switch a meal's tab and this follows."
          className="font-medium text-caption"
        >
          {isShort ? 'Selected:' : 'Day Totals (Selected):'}
        </span>
        {laptopDense && canHover ? (
          <Hint text={`All options avg: ${average.join(' · ')}`}>
            <span>{chips}</span>
          </Hint>
        ) : (
          chips
        )}
      </div>
      {!isLow && !(isLaptop && canHover) && (
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground">
          <span className="font-medium text-caption">
            {isShort ? 'All options avg:' : 'Day Totals (All Options Avg):'}
          </span>
          <Chips label="Average totals" texts={average} />
        </div>
      )}
    </div>
  )
}

/**
 * Gives five texts in a fixed order. Rounding comes last, after the carbohydrate has been
 * converted with the unrounded fibre, so no rounding error enters the conversion. Calories of
 * 1999.6 become "2000 kcal" and protein of 150.4 becomes "150g P".
 */
const totalsText = ({ calories, protein, carbs, fats, fiber }: MacroTotals, basis: CarbDisplayBasis) => [
  `${Math.round(calories)} kcal`,
  `${Math.round(protein)}g P`,
  `${Math.round(carbsForDisplay(carbs, fiber, basis))}g C`,
  `${Math.round(fats)}g F`,
  `${Math.round(fiber)}g Fiber`,
]

/**
 * The position serves as key because the texts keep their order: a chip keeps its element while
 * the figure in it changes.
 */
const Chips = ({ label, texts, isStrong = false }: { label: string; texts: string[]; isStrong?: boolean }) => (
  <span role="group" aria-label={label} className="inline-flex flex-wrap gap-1">
    {texts.map((text, index) => (
      <span
        key={index}
        className={cn(
          'rounded-full px-2 py-0.5 text-caption tabular-nums',
          isStrong ? 'bg-muted font-medium' : 'border border-border',
        )}
      >
        {text}
      </span>
    ))}
  </span>
)
