/*
 * Draws one meal as a card: name, option buttons, notes, food rows and totals. The parent holds
 * which option is shown and whether the name is being edited, and hears of taps through callbacks.
 * From the requested key the card works out the option it shows, and the rows, the totals and the
 * preparation note follow from that option. Only the preparation note has state here, for being
 * folded or open.
 */
import { ArrowLeftRight, Ellipsis, Plus } from 'lucide-react'
import { type Ref, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import { foodEmoji } from '@/lib/nutrition/builderFoods'
import { EMPTY_MACROS, type IngredientLine, type MealBlock, type OptionLabel } from '@/lib/nutrition/editorPlan'
import { optionTotals } from '@/lib/nutrition/lineMacros'
import { getActiveOption, getEnabledOptions } from '@/lib/nutrition/mealOptions'
import { hasNoValues, hasPlaceholderValues } from '@/lib/nutrition/placeholderFood'
import { formatQuantity, resolveLineFood, unitDisplayName } from '@/lib/nutrition/planLookups'
import type { FoodLookup } from '@/lib/nutrition/recipeInput'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'

interface MobileMealCardProps {
  meal: MealBlock
  /** The option to show, if the meal has it. */
  optionKey: OptionLabel
  /**
   * Reports the tapped key only. The card changes once the parent passes it back as optionKey.
   */
  onSelectOption: (key: OptionLabel) => void
  onAddOption: () => void
  /**
   * Controlled by the parent, so a rename can also be started from outside the card, for example
   * for a meal that was just added.
   */
  isRenaming: boolean
  onRenamingChange: (isRenaming: boolean) => void
  onRename: (name: string) => void
  onEditNote: () => void
  onOpenActions: () => void
  onAddFood: () => void
  /**
   * The index is a position among the ingredients of the option shown, so it means something only
   * together with that option's key.
   */
  onOpenLine: (lineIndex: number) => void
  findFood: FoodLookup
  basis: CarbDisplayBasis
  /**
   * Taken as an ordinary prop and put on the outer card, so the parent can scroll the meal into
   * view.
   */
  ref?: Ref<HTMLDivElement>
}

/** A meal of a plan on a phone. */
export function MobileMealCard(props: MobileMealCardProps) {
  const { meal, optionKey, findFood, basis, ref } = props
  // The result can differ from the requested key, or be missing. The code below therefore reads
  // option.optionKey and not optionKey, so the highlighted button matches the foods listed.
  const option = getActiveOption(meal, optionKey)
  const lines = option?.ingredients ?? []
  // A meal without an option shows zeros and the empty text instead of failing.
  const totals = option ? optionTotals(option) : EMPTY_MACROS
  // The name given to this option, if it has one. Without it nothing is written beside the
  // buttons, as the letter is already on them.
  const optionName = option && meal.optionNames?.[option.optionKey]

  // The dashed + button is shown as long as option C is not enabled. OptionNote is keyed by the
  // option's id, so switching options mounts a new one and the next note starts folded. Carbs pass
  // through carbsForDisplay with the fiber, since the basis decides which figure is shown; the
  // other macros are only rounded.
  return (
    <Card ref={ref} className="flex flex-col p-3">
      <div className="flex items-center gap-2">
        {props.isRenaming ? (
          <InlineRenameInput
            value={meal.mealName}
            label="Meal name"
            onCommit={(name) => {
              // Committing reports the name and then leaves the rename mode. Cancelling does only
              // the latter, so the old name stays.
              props.onRename(name)
              props.onRenamingChange(false)
            }}
            onCancel={() => props.onRenamingChange(false)}
            className="min-w-0 flex-1"
          />
        ) : (
          <button
            type="button"
            onClick={() => props.onRenamingChange(true)}
            className="wrap-anywhere min-h-11 min-w-0 flex-1 text-left font-semibold text-base"
          >
            {meal.mealName || 'Unnamed meal'}
          </button>
        )}
        <span className="shrink-0 font-medium text-sm tabular-nums">{Math.round(totals.calories)} kcal</span>
        <button
          type="button"
          aria-label="Meal actions"
          aria-haspopup="dialog"
          onClick={props.onOpenActions}
          className="-mr-2 flex size-11 shrink-0 items-center justify-center rounded-control text-muted-foreground active:bg-accent"
        >
          <Ellipsis className="size-5" aria-hidden />
        </button>
      </div>
      <div className="flex flex-wrap items-center gap-x-1 gap-y-0">
        {getEnabledOptions(meal).map(({ id, optionKey: key }) => (
          <button
            key={id}
            type="button"
            aria-label={`Option ${key}`}
            aria-pressed={key === option?.optionKey}
            onClick={() => props.onSelectOption(key)}
            className="group flex size-11 items-center justify-center"
          >
            <span className="flex size-8 items-center justify-center rounded-full border border-border font-medium text-sm group-aria-pressed:border-primary group-aria-pressed:bg-primary group-aria-pressed:text-primary-foreground">
              {key}
            </span>
          </button>
        ))}
        {!meal.optionsEnabled.C && (
          <button
            type="button"
            aria-label="Add option"
            onClick={props.onAddOption}
            className="flex size-11 items-center justify-center text-muted-foreground"
          >
            <span className="flex size-8 items-center justify-center rounded-full border border-input border-dashed">
              <Plus className="size-4" aria-hidden />
            </span>
          </button>
        )}
        {optionName && <span className="wrap-anywhere min-w-0 text-muted-foreground text-sm">{optionName}</span>}
      </div>
      {meal.notesToClient && (
        <button
          type="button"
          onClick={props.onEditNote}
          className="wrap-anywhere min-h-11 whitespace-pre-line text-left text-muted-foreground text-sm italic"
        >
          {meal.notesToClient}
        </button>
      )}
      <OptionNote key={option?.id} note={option?.notesToClient?.trim()} />
      <div className="divide-y divide-border">
        {lines.map((line, index) => (
          <MobileFoodRow
            key={line.id}
            line={line}
            findFood={findFood}
            basis={basis}
            onClick={() => props.onOpenLine(index)}
          />
        ))}
      </div>
      {lines.length === 0 && (
        <p className="py-4 text-center text-muted-foreground text-sm">No food yet. Tap + Add food.</p>
      )}
      <div className="mt-1 flex items-center justify-between gap-2 border-border border-t pt-1">
        <button
          type="button"
          onClick={props.onAddFood}
          className="flex min-h-11 items-center gap-1.5 font-medium text-primary text-sm dark:text-foreground"
        >
          <Plus className="size-4" aria-hidden />
          Add food
        </button>
        <span className="text-muted-foreground text-xs tabular-nums">
          P {Math.round(totals.protein)} · C {Math.round(carbsForDisplay(totals.carbs, totals.fiber, basis))} · F{' '}
          {Math.round(totals.fats)}
        </span>
      </div>
    </Card>
  )
}

/**
 * In characters. A longer note is folded to two lines and gets the more button.
 */
const SHORT_NOTE = 90

/** How the option is prepared, two lines of it until it is opened. */
function OptionNote({ note }: { note: string | undefined }) {
  const [isOpen, setIsOpen] = useState(false)
  // Stands after useState because hooks have to run in the same order on every render, with or
  // without a note.
  if (!note) return null
  // A line break counts as long whatever the length, because the paragraph keeps its breaks.
  // "Boil\nDrain\nServe" has 16 characters, far below 90, and still takes three lines. The length
  // is only an estimate of the wrapping: a note of 80 characters without a break is shown whole,
  // however many lines it fills.
  const isLong = note.length > SHORT_NOTE || note.includes('\n')
  return (
    <div className="pb-1 text-muted-foreground text-sm">
      <p className={cn('wrap-anywhere whitespace-pre-line', isLong && !isOpen && 'line-clamp-2')}>{note}</p>
      {isLong && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="finger-margin relative font-medium text-foreground text-xs"
        >
          {isOpen ? 'less' : 'more'}
        </button>
      )}
    </div>
  )
}

/**
 * What a row needs to show its line. It gets no index, as the card has already bound that into
 * onClick.
 */
interface MobileFoodRowProps {
  line: IngredientLine
  findFood: FoodLookup
  basis: CarbDisplayBasis
  onClick: () => void
}

function MobileFoodRow({ line, findFood, basis, onClick }: MobileFoodRowProps) {
  // Needed for the emoji, the unit's name and the fallback name. While it is undefined the row
  // still works: a box stands in for the emoji, and the label comes from the line.
  const food = resolveLineFood(line, findFood)
  // Read from the line and not computed from the food, so the figures are there even when the food
  // is not resolved.
  const { calories, protein, carbs, fats, fiber } = line.computedTotals
  // Counts the alternatives for the small badge, which is left out at 0.
  const swaps = line.alternatives.length
  // The whole row is one button that opens the line. Its content is made of spans, since a button
  // may hold only inline content in HTML, and classes turn some of them into blocks. The small
  // figures stand for protein, carbs and fats in that order, the same as in the card's footer.
  return (
    <button type="button" onClick={onClick} className="flex min-h-13 w-full items-center gap-3 py-1.5 text-left">
      <span aria-hidden className="shrink-0 text-lg">
        {foodEmoji(food) || '📦'}
      </span>
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block text-roomy leading-5">
          {line.foodLabelRawText || food?.name || 'Food'}
        </span>
        <span className="flex items-center gap-1.5 text-muted-foreground text-xs">
          {formatQuantity(line.quantity)} {unitDisplayName(food, line.unitId)}
          {hasPlaceholderValues(line, food) && <span className="text-warning">· placeholder values</span>}
          {hasNoValues(line) && <span className="text-warning">· no values</span>}
          {swaps > 0 && (
            <span
              role="img"
              aria-label={pluralize(swaps, 'alternative')}
              className="inline-flex items-center gap-0.5 rounded-full bg-muted px-1.5 py-0.5"
            >
              <ArrowLeftRight className="size-3" aria-hidden />
              {swaps}
            </span>
          )}
        </span>
      </span>
      <span className="shrink-0 text-right tabular-nums">
        <span className="block font-medium text-sm">{Math.round(calories)}</span>
        <span className="block text-caption text-muted-foreground">
          {Math.round(protein)}·{Math.round(carbsForDisplay(carbs, fiber, basis))}·{Math.round(fats)}
        </span>
      </span>
    </button>
  )
}
