/*
 * Lists the active day's meals as cards in a scrolling section, or shows an empty state that
 * offers ways to begin. State comes from the plan canvas: the panel works out for each card
 * whether it is active, folded and which option it shows, and hands on the shared `tools`. Cards
 * are reordered through their grips, which end in `actions.moveMeal`. Library items dropped on a
 * day without meals are taken by the section itself; as soon as there is a meal, its card handles
 * drops.
 */
import { BookOpen, Plus, UtensilsCrossed } from 'lucide-react'
import { type DragEvent, type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { PickerPopover } from '@/components/ui/PickerPopover'
import { Spinner } from '@/components/ui/Spinner'
import { scrollAtEdges } from '@/components/workout/builder/canvasScroll'
import { useCardReorder } from '@/components/workout/builder/useCardReorder'
import type { PlanCanvas } from '@/hooks/nutrition/usePlanCanvas'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'
import type { SidebarItem } from '@/lib/nutrition/builderFoods'
import { carriesLibraryItem, readLibraryDrop, sidebarRecipe } from '@/lib/nutrition/planDrag'
import { MealCard } from './MealCard'
import { RecipeChoice } from './RecipeChoice'
import type { CanvasTools } from './tools'

interface MealListPanelProps {
  state: PlanCanvas
  tools: CanvasTools
  /**
   * Besides the tighter spacing this allows folding: `collapsedMealIds` is ignored without it.
   */
  laptopDense: boolean
  /** Stands above the meals. */
  children?: ReactNode
}

/** The meals of the active day, below each other. Its width decides how their foods are laid out. */
export function MealListPanel({ state, tools, laptopDense, children }: MealListPanelProps) {
  // The active meal and the folded ones are known by id, so both stay with their meal when the
  // order changes.
  const { activeDay, dayIndex, activeMealId, optionOfMeal, collapsedMealIds, actions, canvas } = state
  const { singleItemMode, recipes } = tools
  const meals = activeDay.mealBlocks
  // The two belong together: the ref goes on the element that directly wraps the cards, and
  // `dragControls` travels through each card to the grip in its header, where a pointer press
  // starts the move.
  const { listRef, dragControls } = useCardReorder(actions.moveMeal)
  // Called on every render with a flag, not just for empty days, because React needs hooks to run
  // in the same order each time.
  const emptyDay = useEmptyDayDrops(meals.length === 0, canvas.dropOnEmptyDay)

  return (
    <section
      // The library has its own: something in both would be dropped twice.
      ref={useTouchDragDrop()}
      aria-label="Meals"
      onDragOver={scrollAtEdges}
      className={cn(
        '@container/meals min-h-0 min-w-0 flex-1 overflow-y-auto bg-background after:block after:h-16',
        emptyDay.isOver && 'bg-primary/5 ring-2 ring-primary/30 ring-inset',
      )}
      {...emptyDay.handlers}
    >
      <div className={cn('mx-auto flex max-w-320 flex-col p-3', laptopDense ? 'gap-2' : 'gap-3 md:p-4')}>
        {children}
        {meals.length === 0 ? (
          <EmptyState
            icon={<UtensilsCrossed />}
            title={singleItemMode ? 'Start Building Your Meal' : 'Start Building Your Day'}
            description={
              <>
                Add a meal to get started, use a template
                <span className="max-md:hidden">, or drag a food from the sidebar</span> to create your first meal.
              </>
            }
          >
            <div className="flex flex-wrap justify-center gap-2">
              <Button onClick={canvas.addMeal}>
                <Plus /> Add Meal
              </Button>
              <AddFromRecipe recipes={recipes} canvas={canvas} align="center" />
            </div>
          </EmptyState>
        ) : (
          <div ref={listRef} className={cn('flex flex-col', laptopDense ? 'gap-2' : 'gap-3')}>
            {meals.map((meal, index) => (
              <MealCard
                key={meal.id}
                meal={meal}
                mealIndex={index}
                dayIndex={dayIndex}
                activeOption={optionOfMeal(meal)}
                isActiveMeal={meal.id === activeMealId}
                isDense={laptopDense}
                isCollapsed={laptopDense && collapsedMealIds.has(meal.id)}
                dragControls={dragControls}
                tools={tools}
              />
            ))}
          </div>
        )}
        {state.recipes.isWaiting && (
          <p role="status" className="flex items-center gap-2 px-2 text-muted-foreground text-sm">
            <Spinner /> Loading the recipe's foods
          </p>
        )}
        {meals.length > 0 && !singleItemMode && (
          <div className="flex flex-wrap gap-2">
            <Button variant="outline" onClick={canvas.addMeal}>
              <Plus /> Add Meal
            </Button>
            <AddFromRecipe recipes={recipes} canvas={canvas} align="start" />
          </div>
        )}
      </div>
    </section>
  )
}

/**
 * Picks a recipe and adds it as a meal of its own, unlike the import in `MealCard`, which adds to
 * an option that exists. It is used both in the empty state and below the list, differing in
 * alignment.
 */
function AddFromRecipe({
  recipes,
  canvas,
  align,
}: {
  recipes: SidebarItem[]
  canvas: PlanCanvas['canvas']
  align: 'center' | 'start'
}) {
  // Held here so that picking a recipe can close the popover.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <PickerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      title="Add from recipe"
      contentProps={{ align, className: 'w-80' }}
      trigger={
        <Button variant="outline" className="print:hidden">
          <BookOpen /> Add from Recipe
        </Button>
      }
    >
      <RecipeChoice
        recipes={recipes}
        onPick={(recipe) => {
          // Closes first, so the list is out of the way while the recipe's foods may still be
          // loading; the panel shows that wait below the meals.
          setIsOpen(false)
          canvas.addRecipeAsMeal(sidebarRecipe(recipe))
        }}
      />
    </PickerPopover>
  )
}

/** An empty day takes what is dropped anywhere in it. */
function useEmptyDayDrops(isEmpty: boolean, onDropItem: PlanCanvas['canvas']['dropOnEmptyDay']) {
  // Stands before the early return, since a hook that ran for empty days alone would break React's
  // hook order once the first meal is added.
  const [isOver, setIsOver] = useState(false)
  // With meals there are no handlers, and `isOver` is reported as false whatever the state holds,
  // so no highlight can be left behind.
  if (!isEmpty) return { isOver: false, handlers: {} }
  // Spread after the section's own `onDragOver`, so on an empty day the handler below takes the
  // place of the edge scrolling.
  return {
    isOver,
    handlers: {
      onDragOver(event: DragEvent<HTMLElement>) {
        // Only the kind of data is checked here: browsers keep the content itself hidden until the
        // drop. Other drags, such as a file, are left alone.
        if (!carriesLibraryItem(event.dataTransfer)) return
        // This makes the section a drop target; without it the browser refuses the item and
        // `onDrop` never runs.
        event.preventDefault()
        event.dataTransfer.dropEffect = 'copy'
        setIsOver(true)
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent<HTMLElement>) {
        // The event also bubbles up when the pointer passes between children. `relatedTarget` is
        // the element being entered, so the highlight stays while that is still inside. On leaving
        // the window it can be null, which counts as outside.
        if (!currentTarget.contains(relatedTarget as Node | null)) setIsOver(false)
      },
      onDrop(event: DragEvent<HTMLElement>) {
        // Comes before the data is read, so the highlight goes even when the drop turns out
        // unusable; no dragleave follows a drop.
        setIsOver(false)
        const dropped = readLibraryDrop(event.dataTransfer)
        if (!dropped) return
        // Keeps the browser from handling the item itself, for instance by opening it. This is
        // done only once the data could be read.
        event.preventDefault()
        onDropItem(dropped)
      },
    },
  }
}
