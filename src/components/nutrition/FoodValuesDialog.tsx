import { preloadable } from '@/components/ui/preloadable'
import type { DialogState } from '@/hooks/useDialog'
import { type BuilderFood, toBuilderFood } from '@/lib/nutrition/builderFoods'

const FoodEditorDialog = preloadable(
  async () => (await import('@/components/foods/editor/FoodEditorDialog')).FoodEditorDialog,
)

export interface NamedFood {
  id: string
  name: string
}

interface FoodValuesDialogProps {
  /** Shown with the food that a plan has only by its name. */
  dialog: DialogState<NamedFood>
  /** It is a food of the library now, under an id of its own. */
  onSaved: (placeholderId: string, food: BuilderFood) => void
}

/** Asks for the values of a food that was made by typing its name. */
export const FoodValuesDialog = ({ dialog: { subject, props }, onSaved }: FoodValuesDialogProps) =>
  subject && (
    <FoodEditorDialog {...props} newName={subject.name} onSaved={(food) => onSaved(subject.id, toBuilderFood(food))} />
  )
