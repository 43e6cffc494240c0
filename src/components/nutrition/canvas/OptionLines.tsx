/*
 * Draws an option's foods line by line, with warnings for foods that lack real values, and sums
 * them below. Each line is edited through `actions`, addressed by meal index, option key and line
 * index, while React keys and the open alternatives go by line id. Adding a food also moves the
 * focus to the new line, which needs the line in the DOM first. Where a drop would land is decided
 * by the parent and only drawn here, and a line's own drag is reported upwards.
 */
import { ChartPie, Library, Plus } from 'lucide-react'
import { Fragment, useCallback, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { Button } from '@/components/ui/Button'
import { useDialog } from '@/hooks/useDialog'
import type { IngredientLine, MealBlock, OptionLabel } from '@/lib/nutrition/editorPlan'
import { sumLines } from '@/lib/nutrition/lineMacros'
import { hasNoValues, hasPlaceholderValues } from '@/lib/nutrition/placeholderFood'
import { resolveLineFood } from '@/lib/nutrition/planLookups'
import { MealProfileDialog } from '../MealProfileDialog'
import { Alternatives } from './Alternatives'
import { IngredientLineRow } from './IngredientLineRow'
import { LineFigures, LineHeadings } from './LineFigures'
import type { CanvasTools } from './tools'

interface OptionLinesProps {
  meal: MealBlock
  mealIndex: number
  optionKey: OptionLabel
  /**
   * Passed in by `MealCard`, and empty for an option without foods: headings are then left out,
   * while the add button and the totals stay.
   */
  lines: IngredientLine[]
  tools: CanvasTools
  /** The gap between the lines where something would be dropped. */
  dropPosition: number | null
  /**
   * Receives the index of the line that is dragged, or null for none.
   */
  onDragLine: (lineIndex: number | null) => void
}

/** The foods of an option, and what they come to. */
export function OptionLines({ meal, mealIndex, optionKey, lines, tools, dropPosition, onDragLine }: OptionLinesProps) {
  // `basis` only passes through here. `LineFigures` gets the plain sum of the lines along with it,
  // so carbs must not be converted in this component as well.
  const { actions, findFood, knownFoods, createFood, onGiveValues, basis, onOpenLibrary } = tools
  // Wraps the lines alone, which keeps the search for the newest field in `addLine` within this
  // option.
  const box = useRef<HTMLDivElement>(null)
  const profile = useDialog()
  // Ids rather than indexes, so the alternatives stay open under the same food when lines are
  // added, removed or moved. `MealCard` keys this component by the option's id, so switching the
  // tab starts with all of them closed.
  const [openLines, setOpenLines] = useState<string[]>([])
  // Works from the previous list, so it needs no dependencies and keeps one identity for every
  // row. With a and b open, toggling a leaves b; toggling c then gives b, c.
  const toggleAlternatives = useCallback(
    (id: string) => setOpenLines((open) => (open.includes(id) ? open.filter((one) => one !== id) : [...open, id])),
    [],
  )

  /** The keyboard goes on in the new line. */
  const addLine = useCallback(() => {
    // React would normally render after this handler has finished. Forcing the render here puts
    // the new line in the DOM before the query below; without it the focus would land in the line
    // that was last until now.
    flushSync(() => void actions.addIngredient(mealIndex, optionKey))
    // Finds the food field by its role and by how its placeholder begins. Changing that wording in
    // the row would stop the focus from moving, with no error to show for it.
    const fields = box.current?.querySelectorAll<HTMLInputElement>(
      '[data-line] [role="combobox"][placeholder^="Search"]',
    )
    // The new line is expected at the end, so of three matching fields the one at index 2 gets the
    // focus. With none found the index is -1, which yields undefined, and nothing happens.
    fields?.[fields.length - 1]?.focus()
  }, [actions, mealIndex, optionKey])

  // With three lines, a `dropPosition` of 1 draws the bar above the second line, and 3 or more
  // draws it below the last. An empty option can show it too, since 0 already reaches the length.
  return (
    <div className="flex flex-col gap-1 px-2 pb-2">
      {lines.length > 0 && <LineHeadings />}
      <div ref={box} className="flex flex-col gap-1">
        {lines.map((line, index) => (
          <Fragment key={line.id}>
            {dropPosition === index && <DropIndicator />}
            {/* A form of its own: with every key the browser's form filling reads all fields of the form. */}
            <form
              data-line
              data-item
              onSubmit={(event) => event.preventDefault()}
              className="group/row rounded-control hover:bg-accent/30 data-dragged:opacity-40"
            >
              <IngredientLineRow
                ingredient={line}
                ingredientIndex={index}
                mealIndex={mealIndex}
                optionKey={optionKey}
                food={resolveLineFood(line, findFood)}
                actions={actions}
                knownFoods={knownFoods}
                createFood={createFood}
                basis={basis}
                onAddNext={addLine}
                showsAlternatives={openLines.includes(line.id)}
                onToggleAlternatives={toggleAlternatives}
                onDrag={onDragLine}
              />
              {hasPlaceholderValues(line, resolveLineFood(line, findFood)) && (
                <PlaceholderNote
                  name={line.foodLabelRawText}
                  onGiveValues={() => onGiveValues({ id: line.foodId!, name: line.foodLabelRawText })}
                />
              )}
              {hasNoValues(line) && (
                <p className={NOTE_CLASS}>
                  Nobody has given the values of {line.foodLabelRawText}: it counts 0 kcal. Pick its food in the line.
                </p>
              )}
              {openLines.includes(line.id) && (
                <Alternatives
                  ingredient={line}
                  ingredientIndex={index}
                  mealIndex={mealIndex}
                  optionKey={optionKey}
                  optionIngredients={lines}
                  actions={actions}
                  findFood={findFood}
                  knownFoods={knownFoods}
                  basis={basis}
                />
              )}
            </form>
          </Fragment>
        ))}
        {dropPosition !== null && dropPosition >= lines.length && <DropIndicator />}
      </div>
      <div className="flex flex-wrap gap-2 px-1">
        <Button variant="ghost" size="sm" onClick={addLine}>
          <Plus /> Add Food
        </Button>
        {onOpenLibrary && (
          <Button variant="ghost" size="sm" onClick={() => onOpenLibrary(meal.id)}>
            <Library /> Library
          </Button>
        )}
      </div>
      <div className="plan-line border-border border-t px-1 pt-2">
        <span className="font-medium text-dense">Totals</span>
        <span />
        <span />
        <LineFigures totals={sumLines(lines)} basis={basis} className="font-semibold">
          <Button
            variant="ghost"
            size="sm"
            title="View full nutritional profile"
            aria-label="View Full Nutritional Profile"
            onClick={() => profile.show()}
            className="min-w-0 px-1 text-caption"
          >
            <ChartPie className="@min-[1000px]/meals:hidden" />
            <span className="@min-[1000px]/meals:inline hidden text-wrap leading-3.5">
              View Full Nutritional Profile
            </span>
          </Button>
        </LineFigures>
        <span />
      </div>
      <MealProfileDialog
        {...profile.props}
        mealName={meal.mealName}
        optionKey={optionKey}
        ingredients={lines}
        allFoods={tools.allFoods}
      />
    </div>
  )
}

/**
 * Shared by both warnings under a line. Standing below the component is fine, as it is read during
 * rendering, after the module has been evaluated.
 */
const NOTE_CLASS = 'wrap-anywhere px-2 pb-1 text-warning text-xs'

/** A food that was typed and isn't in the library counts with values that are no one's. */
const PlaceholderNote = ({ name, onGiveValues }: { name: string; onGiveValues: () => void }) => (
  <p className={NOTE_CLASS}>
    Nobody has given the values of {name}: 100 kcal per 100 g are a placeholder.{' '}
    <button type="button" onClick={onGiveValues} className="finger-margin relative font-medium underline print:hidden">
      Enter values
    </button>
  </p>
)

/** Takes no room: under the pointer the lines must not move. */
const DropIndicator = () => (
  <div aria-hidden className="pointer-events-none relative -mb-1 h-0">
    <span className="absolute inset-x-0 -top-[3px] h-0.5 rounded-full bg-primary" />
    <span className="absolute -top-1.5 left-0 size-2 rounded-full bg-primary" />
  </div>
)
