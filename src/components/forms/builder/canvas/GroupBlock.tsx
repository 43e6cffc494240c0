/*
 * Renders one group of questions on the canvas: a head with its drag handle and buttons, then its
 * questions with an add slot before, between and after them. The group holds only ids, which are
 * resolved through the field map on each render. Moves, deletions and ungrouping go out through
 * the shared actions, and new questions go out through the add callback, so the block keeps no
 * state of its own.
 */
import { ArrowDown, ArrowUp, Trash2, Ungroup } from 'lucide-react'
import { Fragment, memo } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import type { BuilderDropTarget } from '@/lib/forms/builder/dropPlacement'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { FormField, FormGroup, FormItemPosition } from '@/lib/forms/structure'
import { useCanvasItemDnd } from '../BuilderDragDrop'
import { formIcon } from '../icons'
import { AddQuestionSlot } from './AddQuestionSlot'
import { BlockButton, DragHandle } from './BlockControls'
import { DropLine } from './DropLine'
import { type CanvasActions, QuestionBlock } from './QuestionBlock'

interface GroupBlockProps {
  group: FormGroup
  fieldById: ReadonlyMap<string, FormField>
  selectedFieldId: string | null
  categories: SmartFieldCategory[]
  /**
   * Passed on to the question blocks as the same object, so that their memo can hold.
   */
  actions: CanvasActions
  onAddAt: (items: NewFormField[], place?: FormItemPosition) => void
}

/** Questions that belong together, under the name of where they come from. */
export const GroupBlock = memo(function GroupBlock({
  group,
  fieldById,
  selectedFieldId,
  categories,
  actions,
  onAddAt,
}: GroupBlockProps) {
  const { id, categoryName } = group
  const { edits, onDeleteGroup, onNudge } = actions
  // The drag hook and the DropLine share this target, so the mark appears for the same place that
  // the hook registers.
  const target: BuilderDropTarget = { kind: 'item', itemId: id }
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'group', id, label: categoryName },
    target,
  )
  const Icon = formIcon(group.categoryIcon)
  // An id without a field turns into an empty array, which flatMap drops. With ids a, b and c and
  // no field for b, two questions are drawn and the head counts 2.
  const questions = group.fieldIds.flatMap((fieldId) => fieldById.get(fieldId) ?? [])
  // The index is the place among the drawn questions where an addition goes: two questions give
  // slots 0, 1 and 2. On touch only the slot after the selected question is marked visible; slot 0
  // has no `afterId`, so it never is.
  const slot = (index: number, afterId?: string) => (
    <AddQuestionSlot
      categories={categories}
      onAddAt={onAddAt}
      groupId={id}
      index={index}
      touchVisible={afterId !== undefined && afterId === selectedFieldId}
    />
  )

  return (
    <div
      {...itemProps}
      data-group-id={id}
      className={cn('relative rounded-card border border-border bg-muted/30 pb-2', isDragging && 'opacity-40')}
    >
      <div className="group/head flex flex-wrap items-center gap-1.5 py-1.5 pr-2 pl-1" data-keeps-selection>
        <DragHandle {...handleProps} itemName="group" onNudge={(delta) => onNudge(id, delta)} />
        <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
        <h4 className="wrap-anywhere min-w-0 flex-1 basis-32 font-semibold text-dense">
          {categoryName}{' '}
          <span className="font-normal text-muted-foreground text-xs tabular-nums">{questions.length}</span>
        </h4>
        <div className="ml-auto flex items-center opacity-0 transition-opacity focus-within:opacity-100 group-hover/head:opacity-100 touch:opacity-100">
          <BlockButton label="Move group up" onClick={() => onNudge(id, -1)}>
            <ArrowUp />
          </BlockButton>
          <BlockButton label="Move group down" onClick={() => onNudge(id, 1)}>
            <ArrowDown />
          </BlockButton>
          <Button variant="ghost" size="sm" className="h-7 px-2 text-xs" onClick={() => edits.ungroup(id)}>
            <Ungroup /> Ungroup
          </Button>
          <BlockButton label="Delete group" onClick={() => onDeleteGroup(id)}>
            <Trash2 />
          </BlockButton>
        </div>
      </div>
      <div className="px-1.5">
        {slot(0)}
        {questions.map((field, index) => (
          <Fragment key={field.id}>
            <QuestionBlock
              field={field}
              actions={actions}
              isSelected={field.id === selectedFieldId}
              canMoveUp
              canMoveDown
            />
            {slot(index + 1, field.id)}
          </Fragment>
        ))}
      </div>
      <DropLine target={target} />
    </div>
  )
})
