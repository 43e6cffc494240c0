/*
 * Draws an option of a meal as a tab that can be selected, renamed, dragged and managed from a
 * menu. A drag involves two tabs: the source reports its key to the parent, which hands it to all
 * tabs of the meal as `draggedKey`, and the tab under the pointer works out the side and, on the
 * drop, the new slot. Which side is marked and whether the name is being edited are kept in the
 * tab; everything else belongs to the parent.
 */
import { ChefHat, Download, Pencil, StickyNote, Trash2 } from 'lucide-react'
import { type DragEvent, useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'
import type { MacroTotals, OptionLabel } from '@/lib/nutrition/editorPlan'
import { MEAL_OPTION_DRAG_TYPE } from '@/lib/nutrition/planDrag'
import { MacroInline } from '../MacroInline'

export interface OptionTabProps {
  optionKey: OptionLabel
  displayName: string
  isActive: boolean
  hasNotes: boolean
  /** Carbohydrate as the organisation shows it. */
  macros: MacroTotals
  /**
   * `MealCard` words this by count: the only option is cleared, not deleted.
   */
  deleteLabel: string
  /** Position among the tabs. */
  tabIndex: number
  /** The option of this meal that is being dragged. */
  draggedKey: OptionLabel | null
  /**
   * Called with the own key when the drag starts and with null when it ends.
   */
  onDrag: (key: OptionLabel | null) => void
  /** Missing while the meal has one option. */
  onReorderOption?: (key: OptionLabel, slot: number) => void
  onClick: () => void
  onRename: (name: string) => void
  onToggleNotes: () => void
  onImportTemplate: () => void
  /**
   * When missing, the menu leaves the entry out.
   */
  onSaveAsRecipe?: () => void
  onDeleteOption: () => void
}

/** One way to eat a meal: shows its name and macros, and moves among the others by dragging. */
export function OptionTab({
  optionKey,
  displayName,
  isActive,
  hasNotes,
  macros,
  deleteLabel,
  tabIndex,
  draggedKey,
  onDrag,
  onReorderOption,
  onClick,
  onRename,
  onToggleNotes,
  onImportTemplate,
  onSaveAsRecipe,
  onDeleteOption,
}: OptionTabProps) {
  const [isRenaming, setIsRenaming] = useState(false)
  // The edge where the dragged tab would go in, or null when nothing is over this one. It is set
  // on the tab under the pointer, not on the one that is dragged.
  const [side, setSide] = useState<'before' | 'after' | null>(null)

  function handleDragStart(event: DragEvent) {
    event.stopPropagation()
    // Marks the drag as one of an option, so that tabs can tell it from foods and library items.
    // The key also goes through `onDrag`, because the content stored here can't be read while
    // dragging over.
    event.dataTransfer.setData(MEAL_OPTION_DRAG_TYPE, optionKey)
    event.dataTransfer.effectAllowed = 'move'
    onDrag(optionKey)
  }

  function handleDragOver(event: DragEvent) {
    // Only this meal's own options: a letter of another meal names another food.
    if (!draggedKey || !event.dataTransfer.types.includes(MEAL_OPTION_DRAG_TYPE)) return
    // Needed for the browser to allow a drop here at all.
    event.preventDefault()
    // The tab lies inside the meal's card, which has drag handlers of its own and would otherwise
    // get the event as well.
    event.stopPropagation()
    event.dataTransfer.dropEffect = 'move'
    const { left, width } = event.currentTarget.getBoundingClientRect()
    // The middle decides. For a tab that starts at 100 and is 80 wide it lies at 140: a pointer at
    // 139 means before, one at 140 after.
    setSide(event.clientX < left + width / 2 ? 'before' : 'after')
  }

  function handleDrop(event: DragEvent) {
    // Without a side no option was accepted over this tab, so the event stays untouched and goes
    // on to the card, for instance with a food.
    if (!draggedKey || !side) return
    event.preventDefault()
    event.stopPropagation()
    setSide(null)
    // Slots are gaps between tabs, counted while the moved option is still in its old place. On
    // the tab at index 1, before gives slot 1 and after gives slot 2. An option dropped on itself
    // changes nothing.
    if (draggedKey !== optionKey) onReorderOption?.(draggedKey, side === 'before' ? tabIndex : tabIndex + 1)
  }

  // The input replaces the whole tab, so there is nothing to drag or to open a menu on while
  // typing.
  if (isRenaming) {
    return (
      <InlineRenameInput
        value={displayName}
        placeholder={`Option ${optionKey}`}
        label="Option name"
        optional
        onCommit={(name) => {
          onRename(name)
          setIsRenaming(false)
        }}
        onCancel={() => setIsRenaming(false)}
        className="h-9 w-44 text-dense"
      />
    )
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: what is dragged over the tab also works from its menu
    <div
      data-item
      draggable={Boolean(onReorderOption)}
      onDragStart={handleDragStart}
      onDragEnd={() => {
        // Fires on the dragged tab even when the drag is cancelled or ends elsewhere. Without it
        // the tab would stay faded and `draggedKey` would remain set in the parent.
        onDrag(null)
        setSide(null)
      }}
      onDragOver={handleDragOver}
      onDragLeave={() => setSide(null)}
      onDrop={handleDrop}
      className={cn(
        'relative flex min-w-0 items-center rounded-control border transition-colors',
        isActive ? 'border-primary/40 bg-primary/8' : 'border-border bg-card hover:bg-accent/60',
        draggedKey === optionKey && 'opacity-50',
      )}
    >
      {side && draggedKey !== optionKey && (
        <span
          aria-hidden
          className={cn('absolute inset-y-0 w-0.5 bg-primary', side === 'before' ? '-left-1' : '-right-1')}
        />
      )}
      {/* No real button: some browsers don't drag buttons. */}
      <div
        role="button"
        tabIndex={0}
        aria-pressed={isActive}
        onClick={onClick}
        onKeyDown={(event) => {
          // An element that only has the role of a button gets no clicks from the keyboard, so
          // Enter and Space are handled here. Other keys, such as Tab, keep their usual effect.
          if (event.key !== 'Enter' && event.key !== ' ') return
          // Space would scroll the page otherwise.
          event.preventDefault()
          onClick()
        }}
        className="flex min-h-9 min-w-0 cursor-pointer select-none flex-col justify-center rounded-control py-1 pl-2.5 touch:min-h-11"
      >
        <span className={cn('wrap-anywhere text-dense leading-4', isActive && 'font-medium')}>{displayName}</span>
        <MacroInline {...macros} />
      </div>
      <ActionsMenu
        itemName={displayName}
        actions={[
          { label: 'Rename', icon: <Pencil />, opensField: true, onClick: () => setIsRenaming(true) },
          { label: 'Import Recipe', icon: <Download />, opensField: true, onClick: onImportTemplate },
          ...(onSaveAsRecipe ? [{ label: 'Save as Recipe', icon: <ChefHat />, onClick: onSaveAsRecipe }] : []),
          { label: hasNotes ? 'Edit Notes' : 'Add Notes', icon: <StickyNote />, onClick: onToggleNotes },
          { label: deleteLabel, icon: <Trash2 />, destructive: true, onClick: onDeleteOption },
        ]}
      />
    </div>
  )
}
