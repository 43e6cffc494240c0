import { type ReactNode, useCallback, useMemo } from 'react'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useLaptopLayout, usePhoneLayout } from '@/hooks/layout'
import { usePlanCanvas } from '@/hooks/nutrition/usePlanCanvas'
import { useDialog } from '@/hooks/useDialog'
import { useLastGiven } from '@/hooks/useLastGiven'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import type { EditorPlan, EditorPlanDay, IngredientLine, OptionLabel } from '@/lib/nutrition/editorPlan'
import { FoodValuesDialog, type NamedFood } from '../FoodValuesDialog'
import { AddRecipeDialog } from '../recipes/AddRecipeDialog'
import { RecipeMetadataPanel } from '../recipes/RecipeMetadataPanel'
import { CanvasHeader } from './CanvasHeader'
import { CanvasLibrary, LibrarySheet } from './CanvasLibrary'
import { DayBar } from './DayBar'
import { MealListPanel } from './MealListPanel'
import type { CanvasTools } from './tools'

const NO_LINES: IngredientLine[] = []

export interface StructuredPlanEditorProps {
  plan: EditorPlan
  /** Gets each new version of the plan. */
  onPlanChange: (plan: EditorPlan) => void
  onSave: () => void
  isSaving?: boolean
  /** "Save as Recipe" of an option. The meal is that of the day in the plan at `dayIndex`. */
  onSaveOptionAsRecipe?: (mealIndex: number, optionKey: OptionLabel, dayIndex: number) => void
  /** The same, for hosts that don't give the former. */
  onSaveAsTemplate?: (mealIndex: number, optionKey: OptionLabel, dayIndex: number) => void
  onDuplicate?: () => void
  onAssign?: () => void
  /** One meal is edited: no days and no options. */
  singleItemMode?: boolean
  /** With `singleItemMode`: that meal is a recipe, whose own fields stand above its foods. */
  recipeMode?: boolean
  /** Without the header, for a host that has its own. */
  embedded?: boolean
  /** Under which this browser remembers the folded meals; the plan's id when left out. */
  persistKey?: string
  /** The day that is shown first, in place of the plan's first. */
  firstDayId?: string | null
  /** What the host knows of a day, beside what its meals come to. */
  dayNote?: (day: EditorPlanDay) => ReactNode
  className?: string
}

/**
 * The desk editor of a plan of days, meals, options and foods, beside the library of foods and recipes. Its host owns the
 * plan and saves it.
 */
export function StructuredPlanEditor({
  plan,
  onPlanChange,
  onSave,
  isSaving = false,
  onSaveOptionAsRecipe,
  onSaveAsTemplate,
  onDuplicate,
  onAssign,
  singleItemMode = false,
  recipeMode = false,
  embedded = false,
  persistKey,
  firstDayId,
  dayNote,
  className,
}: StructuredPlanEditorProps) {
  const isPhone = usePhoneLayout()
  const laptopDense = useLaptopLayout() && !singleItemMode && !recipeMode
  const basis = useCarbDisplayBasis()
  const librarySheet = useDialog()
  const foodEditor = useDialog<NamedFood>()
  const state = usePlanCanvas({ plan, onPlanChange, singleItemMode, persistKey, firstDayId })
  const { actions, canvas, allFoods, findFood, createFood, forgetFood, library, recipes } = state
  const question = useLastGiven(recipes.question)

  const saveAsRecipe = onSaveOptionAsRecipe ?? onSaveAsTemplate
  const latest = useLatest({ allFoods, saveAsRecipe, dayIndex: state.dayIndex })
  const knownFoods = useCallback(() => latest.current.allFoods, [latest])
  const canSaveRecipes = Boolean(saveAsRecipe)
  const deviations = plan.metadata?.generationDeviations
  const { show: showLibrary } = librarySheet
  const { show: showFoodEditor } = foodEditor

  const tools = useMemo<CanvasTools>(
    () => ({
      actions,
      canvas,
      findFood,
      allFoods,
      knownFoods,
      createFood,
      onGiveValues: showFoodEditor,
      basis,
      recipes: library.sidebarItems,
      deviations,
      singleItemMode,
      recipeMode,
      onSaveAsRecipe: canSaveRecipes
        ? (mealIndex, key) => latest.current.saveAsRecipe?.(mealIndex, key, latest.current.dayIndex)
        : undefined,
      onOpenLibrary: isPhone
        ? (mealId) => {
            canvas.activateMeal(mealId)
            showLibrary()
          }
        : undefined,
    }),
    [
      actions,
      canvas,
      findFood,
      allFoods,
      knownFoods,
      createFood,
      showFoodEditor,
      basis,
      library.sidebarItems,
      deviations,
      singleItemMode,
      recipeMode,
      canSaveRecipes,
      isPhone,
      showLibrary,
      latest,
    ],
  )

  return (
    <div className={cn('flex h-full min-h-0 flex-col bg-background', className)}>
      {!embedded && (
        <CanvasHeader
          plan={state.plan}
          onRename={actions.renamePlan}
          onSave={onSave}
          isSaving={isSaving}
          onDuplicate={onDuplicate}
          onAssign={onAssign}
          singleItemMode={singleItemMode}
          recipeMode={recipeMode}
        />
      )}
      {!embedded && <ViewOnlyNote right="can_edit_nutrition" className="mx-4 mt-3" />}
      {!singleItemMode && <DayBar state={state} basis={basis} laptopDense={laptopDense} note={dayNote} />}
      <div className="flex min-h-0 flex-1">
        <MealListPanel state={state} tools={tools} laptopDense={laptopDense}>
          {recipeMode && (
            <RecipeMetadataPanel
              metadata={state.plan.metadata}
              onUpdateMetadata={actions.updateMetadata}
              ingredients={state.activeDay.mealBlocks[0]?.options[0]?.ingredients ?? NO_LINES}
              allFoods={allFoods}
            />
          )}
        </MealListPanel>
        {!isPhone && <CanvasLibrary state={state} resizable />}
      </div>
      {isPhone && <LibrarySheet state={state} {...librarySheet.props} />}
      <FoodValuesDialog
        dialog={foodEditor}
        onSaved={(placeholderId, food) => {
          actions.replaceFood(placeholderId, food)
          forgetFood(placeholderId)
        }}
      />
      {question && (
        <AddRecipeDialog
          {...question}
          open={recipes.question !== null}
          onOpenChange={(open) => !open && recipes.cancel()}
          onConfirm={({ quantities, dontAskAgain }) => recipes.answer(quantities, dontAskAgain)}
        />
      )}
    </div>
  )
}
