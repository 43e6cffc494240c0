/*
 * Provides two sheets for a meal: a list of actions, and an editor for the note to the client. The
 * action list is rebuilt from the meal on each render, and its rows call back to the parent, which
 * does the work. The note editor keeps a draft of its own and reports it once, on closing, if it
 * differs from the stored note.
 */
import { ArrowDown, ArrowUp, ChefHat, Copy, NotebookPen, Pencil, Plus, Trash2 } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import type { DialogProps } from '@/hooks/useDialog'
import { formatInt } from '@/lib/base/formats'
import type { MealBlock, OptionLabel } from '@/lib/nutrition/editorPlan'
import { getEnabledOptions, nextOptionKey, optionNameOf } from '@/lib/nutrition/mealOptions'

interface MealActionsSheetProps extends DialogProps {
  meal: MealBlock | undefined
  mealIndex: number
  mealCount: number
  optionKey: OptionLabel
  /** Of the option that is shown. */
  calories: number
  onRename: () => void
  onEditNote: () => void
  /**
   * Gets the index the meal should move to, not a direction.
   */
  onMove: (to: number) => void
  onAddOption: () => void
  /** In a client's plan this also empties the only option. */
  canClearOption: boolean
  onDeleteOption: () => void
  onDuplicate: () => void
  /** For hosts that keep recipes. */
  onSaveAsRecipe?: () => void
  onDelete: () => void
}

/** Everything that can be done with a meal besides its foods. */
export function MealActionsSheet({ meal, mealIndex, mealCount, optionKey, calories, ...props }: MealActionsSheetProps) {
  if (!meal) return null
  const optionName = optionNameOf(meal, optionKey)
  // Without a next key the Add option row is left out; otherwise the key appears in its sublabel.
  const nextKey = nextOptionKey(meal)
  // Decides whether the delete row removes one option among several or concerns the last one,
  // which is offered only with canClearOption.
  const hasOthers = getEnabledOptions(meal).length > 1
  // A condition that fails leaves false or null in its place, and the filter at the end drops
  // those entries before the sheet gets the list. The order here is the order on screen.
  const actions: (ItemAction | false | null)[] = [
    { label: 'Rename', icon: <Pencil />, opensField: true, onClick: props.onRename },
    {
      label: meal.notesToClient ? 'Edit note' : 'Add note',
      sublabel: 'Shown to the client under the meal name',
      icon: <NotebookPen />,
      onClick: props.onEditNote,
    },
    { label: 'Move up', icon: <ArrowUp />, disabled: mealIndex === 0, onClick: () => props.onMove(mealIndex - 1) },
    {
      label: 'Move down',
      icon: <ArrowDown />,
      disabled: mealIndex >= mealCount - 1,
      // Can't point past the end: with 3 meals the last one has index 2, and 2 >= 3 - 1 disables
      // the row.
      onClick: () => props.onMove(mealIndex + 1),
    },
    nextKey && {
      label: 'Add option',
      sublabel: `Option ${nextKey}, an alternative meal`,
      icon: <Plus />,
      onClick: props.onAddOption,
    },
    (hasOthers || props.canClearOption) && {
      label: `Delete ${optionName}`,
      sublabel: hasOthers ? 'The other options stay' : 'The meal stays',
      icon: <Trash2 />,
      onClick: props.onDeleteOption,
    },
    { label: 'Duplicate meal', icon: <Copy />, onClick: props.onDuplicate },
    props.onSaveAsRecipe !== undefined && {
      label: 'Save as recipe',
      sublabel: `${optionName} into your recipes`,
      icon: <ChefHat />,
      onClick: props.onSaveAsRecipe,
    },
    { label: 'Delete meal', icon: <Trash2 />, destructive: true, onClick: props.onDelete },
  ]
  return (
    <ItemActionsSheet
      open={props.open}
      onOpenChange={props.onOpenChange}
      title={meal.mealName}
      subtitle={`${formatInt(calories)} kcal · ${optionName}`}
      actions={actions.filter((action) => action !== false && action !== null)}
    />
  )
}

interface MealNoteSheetProps extends DialogProps {
  title: string
  value: string
  /** Gets the note as typed, once the sheet closes and it is another one. */
  onSave: (note: string) => void
}

/** The note to the client. However the sheet is closed, what was typed is kept. */
export const MealNoteSheet = resetOnClose(NoteSheet)

function NoteSheet({ open, onOpenChange, title, value, onSave }: MealNoteSheetProps) {
  // The stored note is read at mount only. A change of the prop while the sheet is open does not
  // overwrite what is being typed.
  const [note, setNote] = useState(value)
  const id = useId()
  // Both sides are trimmed for the comparison, so added spaces or blank lines at the ends alone
  // save nothing. onSave still gets the untrimmed text, and trimming it is up to the receiver.
  // Saving comes before closing, while the parent still has the meal the note belongs to.
  function close() {
    if (note.trim() !== value.trim()) onSave(note)
    onOpenChange(false)
  }
  // Done and a dismissal of the sheet both end in close(), which is why the draft can't be lost by
  // either way. Passing onOpenChange straight through would skip the saving.
  return (
    <BottomSheet
      open={open}
      onOpenChange={(next) => (next ? onOpenChange(true) : close())}
      title={title}
      subtitle="Note to the client"
      footer={
        <Button className="w-full" onClick={close}>
          Done
        </Button>
      }
    >
      <Textarea
        id={id}
        data-autofocus
        autoFocus
        rows={4}
        aria-label="Meal note"
        placeholder="45 minutes before training..."
        value={note}
        onChange={(event) => setNote(event.target.value)}
      />
    </BottomSheet>
  )
}
