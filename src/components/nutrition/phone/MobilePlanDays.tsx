/*
 * Runs the plan editor for one day on a phone: it draws the meals as cards and owns the dialogs
 * that act on them. The plan itself belongs to the host; edits go through the day's meal actions,
 * which get the plan and the change callback. Local state covers only what is on screen, such as
 * the option shown per meal and the meal being renamed. Each dialog remembers its target by
 * position, and the meal or line is looked up again from the current plan on every render. Calls
 * that delete therefore have to mind the order in which dialogs close.
 */
import { useRef, useState } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { FloatingActionButton, LIST_FAB_BOTTOM_OFFSET } from '@/components/ui/phone/FloatingActionButton'
import { BUILDER_FAB_BOTTOM_OFFSET, BUILDER_SHEET_BOTTOM_OFFSET } from '@/components/ui/phone/MobileBuilderTopBar'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePlanDayMealActions } from '@/hooks/nutrition/usePlanDayMealActions'
import { toast } from '@/hooks/toast'
import { type DialogState, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlan, EditorPlanDay, MealBlock, OptionLabel } from '@/lib/nutrition/editorPlan'
import { dayTotals, optionTotals } from '@/lib/nutrition/lineMacros'
import type { GoalValues } from '@/lib/nutrition/macroStatus'
import { getActiveOption } from '@/lib/nutrition/mealOptions'
import { collectPlanFoods } from '@/lib/nutrition/planLookups'
import { type FoodLookup, missingIngredients, type RecipeInput } from '@/lib/nutrition/recipeInput'
import { DayGoalStatus } from '../DayGoalStatus'
import { FoodValuesDialog, type NamedFood } from '../FoodValuesDialog'
import { DaySheet } from './DaySheet'
import { FoodLineSheet } from './FoodLineSheet'
import { FoodPickerSheet } from './FoodPickerSheet'
import { MealActionsSheet, MealNoteSheet } from './MealSheets'
import { MobileMealCard } from './MobileMealCard'

interface MobilePlanDaysProps {
  plan: EditorPlan
  onPlanChange: (plan: EditorPlan) => void
  findFood: FoodLookup
  dayIndex: number
  /**
   * Called after days are added, duplicated or deleted as well as on a selection, because the
   * index shown belongs to the host.
   */
  onDayIndexChange: (index: number) => void
  /** The sheet with the days, which the host's own bar opens. */
  daySheet: DialogState<void>
  /** The client's, where there is one. */
  goal?: GoalValues | null
  tolerancePct?: number
  onSaveAsRecipe?: (mealIndex: number, optionKey: OptionLabel, dayIndex: number) => void
  /** Stands in a page that scrolls itself, above the phone's tab bar. */
  embedded?: boolean
}

/**
 * Names an option by the position of its meal, not by an id. After meals are moved or deleted, the
 * same target can mean another meal.
 */
interface OptionTarget {
  mealIndex: number
  optionKey: OptionLabel
}

/** A plan's days on a phone, one at a time: meals as cards, and sheets for everything that is done with them. */
export function MobilePlanDays({
  plan,
  onPlanChange,
  findFood,
  dayIndex,
  onDayIndexChange,
  daySheet,
  goal = null,
  tolerancePct = 0,
  onSaveAsRecipe,
  embedded = false,
}: MobilePlanDaysProps) {
  const basis = useCarbDisplayBasis()
  // Bound to the day shown, so the indexes passed to the meal actions are positions within that
  // day.
  const actions = usePlanDayMealActions(plan, onPlanChange, dayIndex, findFood)
  // The option last asked for, by meal id. Ids and not positions are used so that a choice stays
  // with its meal when meals are moved. It is view state and never written to the plan.
  const [requested, setRequested] = useState<Record<string, OptionLabel>>({})
  // One id for all cards, so at most one meal is being renamed at a time.
  const [renamedMealId, setRenamedMealId] = useState<string | null>(null)
  // The id of a meal just added whose card has not appeared yet. A ref fits because setting it
  // need not cause a render; it is read when the card's element is attached.
  const newMealId = useRef<string | null>(null)
  // The subjects of the first three dialogs are meal indexes. 0 is a valid one, so code that looks
  // for a meal falls back with ?? -1, never with a test for truth.
  const mealActions = useDialog<number>()
  const mealNote = useDialog<number>()
  const mealDeletion = useDialog<number>()
  // With lineIndex the picked food becomes an alternative of that line; without it the food is
  // added to the option as a new line.
  const picker = useDialog<OptionTarget & { lineIndex?: number }>()
  const lineSheet = useDialog<OptionTarget & { lineIndex: number }>()
  const foodValues = useDialog<NamedFood>()

  // Undefined if the plan has no day at this index. The meals are then an empty list, and the
  // empty text asks for a first meal.
  const day = plan.days[dayIndex]
  const meals = day?.mealBlocks ?? []
  // The option in fact shown: the requested key or A, passed through getActiveOption, which
  // decides by what the meal has. Cards, totals and dialogs all ask here, so they agree on the
  // option even when a requested one no longer exists.
  const optionOf = (meal: MealBlock): OptionLabel => getActiveOption(meal, requested[meal.id] ?? 'A')?.optionKey ?? 'A'
  const request = (mealId: string, key: OptionLabel) => setRequested((keys) => ({ ...keys, [mealId]: key }))
  // Handing over optionOf makes the day's total follow the options on screen, so switching a meal
  // from A to B changes the total too.
  const totalsOf = (one: EditorPlanDay | undefined) => dayTotals(one, optionOf)

  function addMeal() {
    // Without days the first one is the one that is shown.
    if (!day) onDayIndexChange(actions.addDay())
    const meal = actions.addMeal()
    // Only noted here, as the card doesn't exist yet. showNewMeal picks the id up when the card is
    // attached.
    if (meal) newMealId.current = meal.id
  }

  /** A new meal comes into view, ready to be named. */
  function showNewMeal(element: HTMLElement | null, mealId: string) {
    // The ref callback is a new function on each render, so React calls it again and again, with
    // null for the old one and the element for the new one. Comparing the id and clearing it right
    // after lets the scrolling and renaming happen once per added meal.
    if (!element || newMealId.current !== mealId) return
    newMealId.current = null
    element.scrollIntoView({ behavior: 'smooth', block: 'center' })
    setRenamedMealId(mealId)
  }

  function addOption(mealIndex: number) {
    // Returns nothing when no option was added; otherwise the card switches to the new one. meals
    // is still the list from before the call, but the meal keeps its position and id.
    const key = actions.addOption(mealIndex)
    if (key) request(meals[mealIndex]!.id, key)
  }

  function deleteOption(mealIndex: number) {
    const meal = meals[mealIndex]!
    // Both keys are the option on show, since deletion on this screen concerns no other.
    const removal = actions.deleteOption(mealIndex, optionOf(meal), optionOf(meal))
    if (!removal) return
    // Moves the request to the option that remains, so the meal's entry doesn't go on naming the
    // one just removed.
    request(meal.id, removal.activeKey)
    toast.success(`${removal.cleared ? 'Cleared' : 'Deleted'} ${removal.removedName}`)
  }

  function deleteDay(index: number) {
    // The last index after the deletion: one below the present last index, which is length - 1.
    const last = plan.days.length - 2
    // Keeps the same day on screen where possible. Of 3 days with index 2 shown, deleting 0 moves
    // the index to 1, which is the same day. Deleting 2 itself gives min(2, 1) = 1, the new last
    // day. Deleting a later day leaves the index alone. Nothing moves if the deletion didn't take
    // place.
    if (actions.deleteDay(index)) onDayIndexChange(dayIndex > index ? dayIndex - 1 : Math.min(dayIndex, last))
  }

  function openPicker(target: OptionTarget & { lineIndex?: number }) {
    // Has to run inside the tap and before the sheet opens, as phone browsers such as Safari on
    // iOS bring up the keyboard only in answer to a touch. The picker releases it shortly after it
    // mounts.
    keepKeyboardOpen()
    picker.show(target)
  }

  const picked = picker.subject
  // With no target the index is -1, which yields undefined like an index past the end.
  const pickedMeal = meals[picked?.mealIndex ?? -1]

  function pickFood(food: BuilderFood) {
    if (!picked || !pickedMeal) return
    const { mealIndex, optionKey, lineIndex } = picked
    // Compared with undefined because 0 is the first line; a test for truth would add its
    // alternative as a new food.
    if (lineIndex === undefined) {
      if (actions.addFood(mealIndex, optionKey, food)) toast.success(`Added "${food.name}" to ${pickedMeal.mealName}`)
    } else if (actions.addAlternative(mealIndex, optionKey, lineIndex, food)) {
      toast.success(`Added "${food.name}" as an alternative`)
    } else toast.error('A food can have three alternatives at most')
  }

  function pickRecipe(recipe: RecipeInput, findRecipeFood: FoodLookup) {
    if (!picked) return
    // Uses the look-up that came with the recipe, because the recipe's foods need not be known to
    // the plan's own findFood.
    const added = actions.insertRecipe(picked.mealIndex, picked.optionKey, recipe, findRecipeFood)
    toast.success(`Added "${recipe.name}" (${pluralize(added, 'ingredient')}, 1 serving)`)
    // Ingredients whose food the look-up doesn't know are named in a second message. The rest of
    // the recipe has been added by then.
    const missing = missingIngredients(recipe, findRecipeFood)
    if (missing.length > 0) toast.warning(`No longer in the library: ${missing.join(', ')}`)
  }

  const line = lineSheet.subject
  // Looked up anew on each render instead of being kept in the dialog, so an edited quantity shows
  // at once. If the meal, option or line is gone, the result is undefined and the sheet renders
  // nothing.
  const openLine = meals[line?.mealIndex ?? -1]?.options.find((option) => option.optionKey === line?.optionKey)
    ?.ingredients[line?.lineIndex ?? -1]
  const actedMeal = meals[mealActions.subject ?? -1]
  // The option on show, needed for the calories in the subtitle of the action sheet.
  const actedOption = actedMeal && getActiveOption(actedMeal, optionOf(actedMeal))
  const notedMeal = meals[mealNote.subject ?? -1]

  // Recent foods are collected from the whole plan only while the picker is open, which spares
  // that work on every other render. The picker stands outside the line sheet, and adding an
  // alternative opens it with the line's target, whose lineIndex switches it to alternative mode.
  // A note that is blank after trimming is stored as undefined, so the meal counts as having none.
  return (
    <div
      className={cn(
        'pt-3',
        !embedded &&
          'min-h-0 flex-1 overflow-y-auto overscroll-contain pr-[max(1rem,var(--safe-right))] pl-[max(1rem,var(--safe-left))]',
      )}
      style={{ paddingBottom: BUILDER_FAB_BOTTOM_OFFSET }}
    >
      <div className="flex flex-col gap-3">
        <DayGoalStatus totals={totalsOf(day)} goal={goal} tolerancePct={tolerancePct} basis={basis} />
        {meals.map((meal, mealIndex) => (
          <MobileMealCard
            key={meal.id}
            ref={(element) => showNewMeal(element, meal.id)}
            meal={meal}
            optionKey={optionOf(meal)}
            onSelectOption={(key) => request(meal.id, key)}
            onAddOption={() => addOption(mealIndex)}
            isRenaming={renamedMealId === meal.id}
            onRenamingChange={(isRenaming) => setRenamedMealId(isRenaming ? meal.id : null)}
            onRename={(mealName) => actions.updateMeal(mealIndex, { mealName })}
            onEditNote={() => mealNote.show(mealIndex)}
            onOpenActions={() => mealActions.show(mealIndex)}
            onAddFood={() => openPicker({ mealIndex, optionKey: optionOf(meal) })}
            onOpenLine={(lineIndex) => lineSheet.show({ mealIndex, optionKey: optionOf(meal), lineIndex })}
            findFood={findFood}
            basis={basis}
          />
        ))}
        {meals.length === 0 && (
          <p className="py-10 text-balance text-center text-muted-foreground text-sm">
            {day
              ? `No meals in ${day.dayName} yet. Tap + to add one.`
              : 'This plan has no days yet. Tap + to add the first meal.'}
          </p>
        )}
      </div>
      <FloatingActionButton
        label="Add meal"
        onClick={addMeal}
        bottom={embedded ? LIST_FAB_BOTTOM_OFFSET : BUILDER_SHEET_BOTTOM_OFFSET}
        testId="add-meal"
      />
      <FoodPickerSheet
        {...picker.props}
        mode={picked?.lineIndex === undefined ? 'food' : 'alternative'}
        mealName={pickedMeal?.mealName ?? ''}
        optionKey={picked?.optionKey ?? 'A'}
        recentFoods={picker.props.open ? collectPlanFoods(plan, findFood) : []}
        onPickFood={pickFood}
        onPickRecipe={pickRecipe}
      />
      {line && (
        <FoodLineSheet
          {...lineSheet.props}
          line={openLine}
          findFood={findFood}
          basis={basis}
          onChange={(change) => actions.updateIngredient(line.mealIndex, line.optionKey, line.lineIndex, change)}
          onRemove={() => {
            lineSheet.close()
            actions.deleteIngredient(line.mealIndex, line.optionKey, line.lineIndex)
          }}
          onGiveValues={() => {
            // The values dialog takes the place of the line sheet. line and openLine are constants
            // of this render, so they can still be read after closing.
            lineSheet.close()
            foodValues.show({ id: openLine!.foodId!, name: openLine!.foodLabelRawText })
          }}
          onAddAlternative={() => openPicker(line)}
          onDeleteAlternative={(index) =>
            actions.deleteAlternative(line.mealIndex, line.optionKey, line.lineIndex, index)
          }
        />
      )}
      <FoodValuesDialog dialog={foodValues} onSaved={actions.replaceFood} />
      <DaySheet
        {...daySheet.props}
        days={plan.days}
        activeIndex={dayIndex}
        caloriesOf={(one) => totalsOf(one).calories}
        onSelect={onDayIndexChange}
        onRename={actions.renameDay}
        onDuplicate={(index) => onDayIndexChange(actions.duplicateDay(index) ?? dayIndex)}
        onDelete={deleteDay}
        onAddDay={() => onDayIndexChange(actions.addDay())}
      />
      {actedMeal && (
        <MealActionsSheet
          {...mealActions.props}
          meal={actedMeal}
          mealIndex={mealActions.subject!}
          mealCount={meals.length}
          optionKey={optionOf(actedMeal)}
          calories={actedOption ? optionTotals(actedOption).calories : 0}
          onRename={() => setRenamedMealId(actedMeal.id)}
          onEditNote={() => mealNote.show(mealActions.subject!)}
          onMove={(to) => actions.moveMeal(mealActions.subject!, to)}
          onAddOption={() => addOption(mealActions.subject!)}
          canClearOption={embedded}
          onDeleteOption={() => deleteOption(mealActions.subject!)}
          onDuplicate={() => actions.duplicateMeal(mealActions.subject!) && toast.success('Meal duplicated')}
          onSaveAsRecipe={onSaveAsRecipe && (() => onSaveAsRecipe(mealActions.subject!, optionOf(actedMeal), dayIndex))}
          onDelete={() => mealDeletion.show(mealActions.subject!)}
        />
      )}
      <MealNoteSheet
        {...mealNote.props}
        title={notedMeal?.mealName || 'Meal note'}
        value={notedMeal?.notesToClient ?? ''}
        onSave={(note) => actions.updateMeal(mealNote.subject!, { notesToClient: note.trim() || undefined })}
      />
      <ConfirmDialog
        {...mealDeletion.props}
        title={`Delete "${meals[mealDeletion.subject ?? -1]?.mealName}"?`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => actions.deleteMeal(mealDeletion.subject!)}
      />
    </div>
  )
}
