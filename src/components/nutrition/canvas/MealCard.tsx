/*
 * Draws one meal as a card: a header, the notes that are open, and the food lines of the option
 * that is shown. The meal, its active option and its folded state come in as props; edits go out
 * through `actions` and `canvas` in `tools`, addressed by the meal's index or its id, and the
 * result returns as new props. The card itself keeps short-lived state: the tab being dragged, the
 * notes that are open and the option that an import was started for. `useMealDrops` joins the card
 * to its lines, since the card listens for drops and `OptionLines` draws where they would land.
 */
import { Plus } from 'lucide-react'
import { memo, type PointerEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { MacroTotals, MealBlock, OptionLabel } from '@/lib/nutrition/editorPlan'
import { optionTotals } from '@/lib/nutrition/lineMacros'
import { getEnabledOptions, nextOptionKey, optionNameOf } from '@/lib/nutrition/mealOptions'
import { sidebarRecipe } from '@/lib/nutrition/planDrag'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { MealHeader } from './MealHeader'
import { NotesField } from './NotesField'
import { OptionLines } from './OptionLines'
import { OptionTab } from './OptionTab'
import { RecipeChoice } from './RecipeChoice'
import type { CanvasTools } from './tools'
import { useMealDrops } from './useMealDrops'
import { useOpenNotes } from './useOpenNotes'

interface MealCardProps {
  meal: MealBlock
  /**
   * Position in the day, which the editing calls take. It shifts when meals move, so what has to
   * outlast a move (selection, folding, open notes) goes by `meal.id` instead.
   */
  mealIndex: number
  dayIndex: number
  /**
   * Chosen outside the card: a click on a tab calls `canvas.selectOption`, and the new key comes
   * back through this prop.
   */
  activeOption: OptionLabel
  /** Takes what the library adds. */
  isActiveMeal: boolean
  /** The laptop's layout, in which meals fold. */
  isDense: boolean
  /**
   * `MealListPanel` sets this in the dense layout alone, so a meal that was folded there shows in
   * full in the wide layout.
   */
  isCollapsed: boolean
  dragControls: (event: PointerEvent) => void
  tools: CanvasTools
}

/** One meal of the day: its options as tabs, and the foods of the one that is shown. */
export const MealCard = memo(function MealCard({
  meal,
  mealIndex,
  dayIndex,
  activeOption,
  isActiveMeal,
  isDense,
  isCollapsed,
  dragControls,
  tools,
}: MealCardProps) {
  const { actions, canvas, basis, singleItemMode, recipeMode } = tools
  const options = getEnabledOptions(meal)
  // Looked up among all options, not just the enabled ones. Without a match the card still
  // renders: `lines` is empty, and the option's notes have neither a menu entry nor a field.
  const active = meal.options.find((option) => option.optionKey === activeOption)
  const lines = active?.ingredients ?? []
  // `drops.handlers` goes on the whole card, `drops.position` tells the lines where to draw the
  // gap, and the lines report their own drags back through `drops.setDraggedLine`.
  const drops = useMealDrops({ mealIndex, mealId: meal.id, option: activeOption, isCollapsed, tools })
  // The subject is the key of the option whose menu opened the dialog, so that the picked recipe
  // goes to that option.
  const importing = useDialog<OptionLabel>()
  const [draggedKey, setDraggedKey] = useState<OptionLabel | null>(null)
  // The meal and its options share one map from id to note text, so a single hook answers `isOpen`
  // for both. This relies on the ids being distinct: an option with the meal's id would overwrite
  // the meal's entry.
  const notes = useOpenNotes({
    [meal.id]: meal.notesToClient,
    ...Object.fromEntries(meal.options.map((option) => [option.id, option.notesToClient])),
  })
  // The report matches by day, position and name together, so the badge goes away once the meal is
  // renamed or moved to another index: one for "Lunch" at index 1 no longer matches at index 2.
  // Just option A's entry counts, and its badge stays whichever tab is shown.
  const deviation = tools.deviations?.find(
    (one) =>
      one.dayIndex === dayIndex &&
      one.mealIndex === mealIndex &&
      one.mealName === meal.mealName &&
      one.optionKey === 'A',
  )

  /** In a folded meal it opens the meal too. */
  function toggleNotes(id: string | undefined) {
    // Open notes are remembered by id, so without one there is nothing to toggle.
    if (!id) return
    // Notes may still count as open while the fold hides them. A plain toggle would then close
    // them just when the user asks to see them, so a folded meal always sets them open.
    notes.setOpen(id, isCollapsed || !notes.isOpen(id))
    if (isCollapsed) canvas.collapse([meal.id], false)
  }

  // Built once and placed by layout: inside the header line when dense, in a row below it
  // otherwise. A folded meal shows its summary instead, and single item mode shows no tabs.
  const tabs = (
    <div className="flex min-w-0 flex-wrap items-center gap-1.5">
      {options.map((option, index) => {
        const key = option.optionKey
        return (
          <OptionTab
            key={option.id}
            optionKey={key}
            displayName={optionNameOf(meal, key)}
            isActive={key === activeOption}
            hasNotes={Boolean(option.notesToClient)}
            macros={forDisplay(optionTotals(option), basis)}
            deleteLabel={options.length > 1 ? 'Delete Option' : 'Clear Option'}
            tabIndex={index}
            draggedKey={draggedKey}
            onDrag={setDraggedKey}
            onReorderOption={
              options.length > 1 ? (moved, slot) => canvas.moveOption(mealIndex, moved, slot) : undefined
            }
            onClick={() => canvas.selectOption(meal.id, key)}
            onRename={(name) => actions.renameOption(mealIndex, key, name)}
            onToggleNotes={() => {
              // The notes field is drawn for the active option alone, so the option has to be
              // selected too, or notes opened from another tab's menu would stay out of sight.
              canvas.selectOption(meal.id, key)
              toggleNotes(option.id)
            }}
            onImportTemplate={() => {
              // Selecting the option first means that the added ingredients show up in the lines
              // on screen once a recipe is picked.
              canvas.selectOption(meal.id, key)
              importing.show(key)
            }}
            onSaveAsRecipe={tools.onSaveAsRecipe && (() => tools.onSaveAsRecipe?.(mealIndex, key))}
            onDeleteOption={() => {
              canvas.deleteOption(mealIndex, key)
              // The meal's last option stays, emptied of its notes too.
              notes.setOpen(option.id, false)
            }}
          />
        )
      })}
      {nextOptionKey(meal) && (
        <Button
          variant="ghost"
          size={isDense ? 'icon' : 'sm'}
          title="Add option"
          aria-label="Add option"
          onClick={() => canvas.addOption(mealIndex)}
        >
          <Plus />
          {!isDense && 'Option'}
        </Button>
      )}
    </div>
  )

  // Counts enabled options. With one option the header offers no entry for its notes, which are
  // then reached from the tab's own menu.
  const hasSeveral = options.length > 1 && !singleItemMode
  return (
    // A click anywhere makes this the meal that the library fills; with the keyboard, its buttons do.
    <Card
      data-item
      data-meal={meal.id}
      onClickCapture={() => !isActiveMeal && canvas.activateMeal(meal.id)}
      {...drops.handlers}
      className={cn(
        isActiveMeal && 'border-foreground/30',
        drops.position !== null && 'border-primary bg-primary/5 ring-2 ring-primary/30',
      )}
    >
      <MealHeader
        name={meal.mealName}
        onRename={(mealName) => actions.updateMeal(mealIndex, { mealName })}
        deviation={deviation}
        notes={[
          // A recipe has its instructions instead, and would lose them.
          ...(recipeMode ? [] : [{ label: 'Meal notes (every option)', onOpen: () => toggleNotes(meal.id) }]),
          ...(hasSeveral && active
            ? [{ label: `Notes for ${optionNameOf(meal, activeOption)}`, onOpen: () => toggleNotes(active.id) }]
            : []),
        ]}
        onDelete={() => canvas.deleteMeal(mealIndex)}
        dragControls={dragControls}
        onMove={(step) => actions.moveMeal(mealIndex, mealIndex + step)}
        isDense={isDense}
        isCollapsed={isCollapsed}
        onCollapsedChange={isDense ? (collapsed) => canvas.collapse([meal.id], collapsed) : undefined}
      >
        {isCollapsed ? (
          <button
            type="button"
            title="Expand meal"
            onClick={() => canvas.collapse([meal.id], false)}
            className="rounded-control px-1.5 py-1 text-caption text-muted-foreground tabular-nums hover:bg-accent"
          >
            {summaryOf(forDisplay(optionTotals({ ingredients: lines }), basis), options.length)}
          </button>
        ) : (
          isDense && !singleItemMode && tabs
        )}
      </MealHeader>
      {!isCollapsed && (
        <>
          {notes.isOpen(meal.id) && (
            <NotesField
              label={hasSeveral ? 'Meal Notes (shown with every option)' : 'Meal Notes (general instructions)'}
              placeholder="E.g., Consume within 30 min of waking up..."
              value={meal.notesToClient}
              onChange={(notesToClient) => actions.updateMeal(mealIndex, { notesToClient })}
              onClose={() => notes.setOpen(meal.id, false)}
            />
          )}
          {!isDense && !singleItemMode && <div className="px-3 pb-2">{tabs}</div>}
          {active && !singleItemMode && notes.isOpen(active.id) && (
            <NotesField
              key={`notes-${active.id}`}
              label={`Notes for ${optionNameOf(meal, activeOption)}`}
              placeholder="Recipe instructions, tips, or notes for this option..."
              value={active.notesToClient}
              onChange={(text) => actions.setOptionNotes(mealIndex, activeOption, text)}
              onClose={() => notes.setOpen(active.id, false)}
            />
          )}
          <OptionLines
            key={`lines-${active?.id}`}
            meal={meal}
            mealIndex={mealIndex}
            optionKey={activeOption}
            lines={lines}
            tools={tools}
            dropPosition={drops.position}
            onDragLine={drops.setDraggedLine}
          />
        </>
      )}
      <Dialog {...importing.props}>
        <DialogContent className="gap-3">
          <DialogHeader>
            <DialogTitle>Import Recipe</DialogTitle>
            <DialogDescription>
              Adds the recipe's ingredients for one serving to the selected option. An empty option takes the recipe's
              name, and the instructions go to its notes.
            </DialogDescription>
          </DialogHeader>
          <div className="overflow-hidden rounded-control border border-border">
            <RecipeChoice
              recipes={tools.recipes}
              perServing
              onPick={(recipe) => {
                importing.close()
                // Aims at the option that the dialog was opened for; the active one stands in when
                // no subject is set.
                canvas.addRecipe(sidebarRecipe(recipe), { mealId: meal.id, option: importing.subject ?? activeOption })
              }}
            />
          </div>
        </DialogContent>
      </Dialog>
    </Card>
  )
})

/**
 * Replaces carbs alone and returns a copy; calories and the other macros stay as they were summed.
 * Tabs and the folded summary both pass through here, so they show carbs on the same basis.
 */
const forDisplay = (totals: MacroTotals, basis: CarbDisplayBasis): MacroTotals => ({
  ...totals,
  carbs: carbsForDisplay(totals.carbs, totals.fiber, basis),
})

/** "512 kcal · 30P · 40C · 20F · 2 options" */
const summaryOf = ({ calories, protein, carbs, fats }: MacroTotals, options: number) =>
  [
    `${Math.round(calories)} kcal`,
    `${Math.round(protein)}P`,
    `${Math.round(carbs)}C`,
    `${Math.round(fats)}F`,
    pluralize(options, 'option'),
  ].join(' · ')
