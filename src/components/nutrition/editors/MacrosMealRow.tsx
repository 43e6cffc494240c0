/*
 * Shows one meal as a sortable list item with its name, macro inputs, notes and a delete button.
 * The meal itself belongs to the parent: each edit goes up through `onUpdate` as a partial change,
 * and the row redraws from the `meal` it is handed back. Only two things are kept here, whether
 * the name is being edited and whether the notes are unfolded, so neither is part of the plan.
 */
import { NotebookPen, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import type { MacrosPlanMeal } from '@/lib/nutrition/planContent'
import { MacroFields } from './MacroFields'

interface MacrosMealRowProps {
  meal: MacrosPlanMeal
  /**
   * Gets only the fields that changed, so the parent must merge them over the meal rather than
   * replace it.
   */
  onUpdate: (changes: Partial<MacrosPlanMeal>) => void
  onRemove: () => void
}

const PLACEHOLDERS = { calories: 'kcal', protein: 'P', carbs: 'C', fats: 'F', fiber: 'Fiber' }
/**
 * Shown under the inputs and hidden from screen readers, since each input already carries its
 * macro and the meal's name as its label.
 */
const CAPTIONS = { calories: 'kcal', protein: 'protein', carbs: 'carbs', fats: 'fats', fiber: 'fiber' }

/** One meal of a macros plan: its numbers, and a note that can be folded away. */
export function MacrosMealRow({ meal, onUpdate, onRemove }: MacrosMealRowProps) {
  // `row` goes on the list item and `handle` on the drag grip alone, so the inputs and buttons in
  // the row are not given the drag props.
  const { row, handle, isDragging } = useSortableRow(meal.id)
  const [isRenaming, setIsRenaming] = useState(false)
  // Read once, when the row mounts: a meal with notes starts unfolded, one with empty or no notes
  // starts folded. Clearing the text later does not fold the area under the typist, and folding it
  // leaves the notes in the plan.
  const [showsNotes, setShowsNotes] = useState(Boolean(meal.notes))
  return (
    <li
      {...row}
      className={cn(
        'flex flex-col gap-2 rounded-card border border-border bg-card p-2',
        isDragging && 'relative z-10 shadow-float',
      )}
    >
      <div className="flex flex-wrap items-start gap-x-2 gap-y-1.5">
        <DragHandle {...handle} aria-label={`Drag ${meal.mealName} to reorder`} />
        {isRenaming ? (
          <InlineRenameInput
            value={meal.mealName}
            label="Meal name"
            className="min-w-0 flex-1 basis-32"
            onCommit={(mealName) => {
              // A commit sends the name up and then closes the input; a cancel only closes it, so
              // the old name stays.
              onUpdate({ mealName })
              setIsRenaming(false)
            }}
            onCancel={() => setIsRenaming(false)}
          />
        ) : (
          <button
            type="button"
            title="Rename"
            onClick={() => setIsRenaming(true)}
            className="wrap-anywhere min-h-9 min-w-0 flex-1 basis-32 rounded-control px-2 text-left font-medium text-sm hover:bg-accent/60 touch:min-h-11"
          >
            {meal.mealName || 'Unnamed meal'}
          </button>
        )}
        <div className="flex shrink-0 gap-1 phone:order-none md:order-last">
          <Button
            variant={showsNotes ? 'secondary' : 'ghost'}
            size="sm"
            aria-expanded={showsNotes}
            onClick={() => setShowsNotes(!showsNotes)}
            className="h-9"
          >
            <NotebookPen />
            <span className="max-md:sr-only">Notes</span>
          </Button>
          <Button variant="ghost" size="icon" aria-label={`Delete ${meal.mealName}`} onClick={onRemove}>
            <Trash2 />
          </Button>
        </div>
        <div className="grid grid-cols-5 gap-1.5 phone:w-full md:w-88">
          <MacroFields values={meal} onChange={onUpdate} of={meal.mealName} placeholders={PLACEHOLDERS}>
            {(macro, field) => (
              <div key={macro} className="min-w-0">
                {field}
                <p aria-hidden className="mt-0.5 text-center text-caption text-muted-foreground">
                  {CAPTIONS[macro]}
                </p>
              </div>
            )}
          </MacroFields>
        </div>
      </div>
      {showsNotes && (
        <Textarea
          value={meal.notes ?? ''}
          onChange={(event) => onUpdate({ notes: event.target.value })}
          placeholder="Add notes for this meal..."
          aria-label={`Notes for ${meal.mealName}`}
          rows={2}
          className="min-h-16"
        />
      )}
    </li>
  )
}
