/*
 * Lists the servings of the form and turns each action on them into a new form. A helper makes the
 * next list from the current `servings`, then `change` puts it into the form and hands that to
 * `onChange`. No state is held here, so an edit shows once the parent passes the new form down.
 */
import { Lightbulb, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { newId } from '@/lib/base/ids'
import { changeServings, type FoodForm } from '@/lib/foods/editor/foodForm'
import { addServing, changeServing, makeDefaultServing, removeServing } from '@/lib/foods/editor/servings'
import type { LibraryFood } from '@/lib/foods/records'
import { ServingSizeRow } from './ServingSizeRow'

interface ServingListProps {
  form: FoodForm
  allFoods: LibraryFood[]
  /**
   * Is handed to each row, where it locks the default button alone; adding, editing and removing
   * don't depend on it.
   */
  canSetDefault: boolean
  onChange: (form: FoodForm) => void
}

/** The household measures that a food can be counted in. */
export function ServingList({ form, allFoods, canSetDefault, onChange }: ServingListProps) {
  // The hint at the end stands for exactly one serving, and goes as soon as there is a second.
  const { servings } = form
  // The add button and the actions of the rows all pass through here, so `changeServings` gets
  // each new list before the parent does.
  const change = (next: typeof servings) => onChange(changeServings(form, next))
  return (
    <section aria-label="Serving Sizes" className="flex flex-col gap-2">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-semibold text-heading">Serving Sizes</h3>
        <Button variant="outline" size="sm" onClick={() => change(addServing(servings, newId()))}>
          <Plus />
          Add Serving
        </Button>
      </div>
      <ul className="flex flex-col gap-2">
        {servings.map((serving) => (
          <ServingSizeRow
            key={serving.id}
            serving={serving}
            foodName={form.name}
            allFoods={allFoods}
            canSetDefault={canSetDefault}
            onUpdate={(changes) => change(changeServing(servings, serving.id, changes))}
            onSetDefault={() => change(makeDefaultServing(servings, serving.id))}
            onRemove={() => change(removeServing(servings, serving.id))}
          />
        ))}
      </ul>
      {servings.length === 1 && (
        <p className="flex items-center justify-center gap-1.5 py-1 text-center text-muted-foreground text-xs">
          <Lightbulb aria-hidden className="size-3.5 shrink-0" />
          Add serving options like "1 cup", "1 medium piece" for easier logging
        </p>
      )}
    </section>
  )
}
