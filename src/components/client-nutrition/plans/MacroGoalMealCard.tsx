/*
 * Draws one meal of a macro-goal day as a draggable list item with its name, targets and notes.
 * The card holds no copy of the meal: each edit builds a whole new meal and hands it to onChange,
 * and the fields show it once the parent passes it back. TargetFields gets the meal itself as its
 * values and reports through that same onChange.
 */
import { Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import type { MacroGoalMeal } from '@/lib/nutrition/planContent'
import { TargetFields } from './TargetFields'

interface MacroGoalMealCardProps {
  meal: MacroGoalMeal
  level: TrackingLevel
  /**
   * Receives the complete meal with the edit already in it, so the spread of the current meal must
   * stay or the id and the other fields would be lost.
   */
  onChange: (meal: MacroGoalMeal) => void
  onRemove: () => void
}

/** What one meal of a macro-goal day is to have. */
export function MacroGoalMealCard({ meal, level, onChange, onRemove }: MacroGoalMealCardProps) {
  const { row, handle, isDragging } = useSortableRow(meal.id)
  // Used in labels alone. A meal without a name is announced as "Remove meal" and "Notes for
  // meal", while its name input stays empty.
  const name = meal.name || 'meal'
  return (
    <li
      {...row}
      className={cn(
        'flex flex-col gap-3 rounded-card border border-border bg-card p-3',
        isDragging && 'relative z-10 shadow-float',
      )}
    >
      <div className="flex items-center gap-2">
        <DragHandle {...handle} aria-label={`Drag ${name} to reorder`} />
        <Input
          value={meal.name}
          onChange={(event) => onChange({ ...meal, name: event.target.value })}
          placeholder="Meal name"
          aria-label="Meal name"
          maxLength={255}
        />
        <Button variant="ghost" size="icon" aria-label={`Remove ${name}`} onClick={onRemove}>
          <Trash2 />
        </Button>
      </div>
      <TargetFields values={meal} level={level} of={name} onChange={onChange} />
      <Textarea
        value={meal.notes ?? ''}
        onChange={(event) => onChange({ ...meal, notes: event.target.value })}
        placeholder="Notes for this meal..."
        aria-label={`Notes for ${name}`}
        rows={2}
        className="min-h-16"
      />
    </li>
  )
}
