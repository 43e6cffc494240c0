/*
 * Draws a question or text block on the canvas, with its drag handle, its buttons and a preview
 * that can't be answered. QuestionBlock connects to drag and drop and so renders often; the
 * content and the buttons are memoised apart from it and take only the props they need. Structure
 * changes leave through the shared actions, while the selection comes in from the parent.
 * QuestionMarks is exported as well and works out its badges from the field and the builder
 * context.
 */
import { ArrowDown, ArrowUp, Check, Columns3, Copy, Trash2, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { RichTextView } from '@/components/ui/richText/RichTextView'
import type { FormStructureEdits } from '@/hooks/forms/builder/useFormStructureEditor'
import { cn } from '@/lib/base/classes'
import { isEmptyHtml } from '@/lib/base/html'
import type { BuilderDropTarget } from '@/lib/forms/builder/dropPlacement'
import { validateQuestion } from '@/lib/forms/builder/questionChecks'
import { fieldHelperText, isLayoutBlock } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { useCanvasItemDnd } from '../BuilderDragDrop'
import { useBuilderContext } from '../builderContext'
import { FormFieldInput } from '../FormFieldInput'
import { FormHeading, RequiredMark } from '../FormQuestionView'
import { BlockButton, DragHandle } from './BlockControls'
import { DropLine } from './DropLine'

/** What the blocks of the canvas do beyond the structure's own edits. They stay the same between renders. */
export interface CanvasActions {
  /**
   * Used directly for what needs no extra step here, such as duplicating a question or ungrouping.
   */
  edits: FormStructureEdits
  onDeleteField: (fieldId: string) => void
  onDeleteGroup: (groupId: string) => void
  /** Moves a question or group one place, and brings it into view. */
  onNudge: (itemId: string, delta: 1 | -1) => void
}

interface QuestionBlockProps {
  field: FormField
  actions: CanvasActions
  isSelected: boolean
  /**
   * The parent decides this, because a question at the edge of its group or section may still have
   * somewhere to go.
   */
  canMoveUp: boolean
  canMoveDown: boolean
}

/**
 * Defined once outside the components, so the preview gets the same `onChange` on every render.
 */
const ignore = () => undefined

/**
 * A question or text block on the canvas: a still picture of what the client meets. A click selects it.
 * The drag-and-drop kit renders every block anew when a drag begins and ends, so what is in it is memoised.
 */
export const QuestionBlock = memo(function QuestionBlock({
  field,
  actions,
  isSelected,
  canMoveUp,
  canMoveDown,
}: QuestionBlockProps) {
  const { id } = field
  // Handed to both the drag hook and the DropLine, which keeps the mark and the drop place on the
  // same item.
  const target: BuilderDropTarget = { kind: 'item', itemId: id }
  // The label falls back with `||`, so an empty question text also gives "Question" as the name of
  // what is dragged.
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'question', id, label: field.label || 'Question' },
    target,
  )

  // `questionSelector` in itemFocus.ts finds this block by `data-field-id`. Without that
  // attribute, focusing and scrolling to a moved question would find nothing.
  return (
    <div
      {...itemProps}
      data-field-id={id}
      data-item="question"
      role="group"
      aria-label={field.label}
      className={cn(
        'group/question relative flex cursor-pointer flex-wrap gap-1 rounded-card py-2.5 pr-3 pl-1 transition-colors hover:bg-accent/40',
        isSelected && 'bg-primary/5 ring-2 ring-primary hover:bg-primary/5',
        isDragging && 'opacity-40',
      )}
    >
      <DragHandle
        {...handleProps}
        itemName="question"
        onNudge={(delta) => actions.onNudge(id, delta)}
        className="opacity-0 focus-visible:opacity-100 group-hover/question:opacity-100 touch:opacity-100"
      />
      <div className="min-w-0 flex-1 basis-4/5">
        <QuestionContent field={field} isSelected={isSelected} />
      </div>
      <QuestionButtons
        id={id}
        actions={actions}
        isSelected={isSelected}
        canMoveUp={canMoveUp}
        canMoveDown={canMoveDown}
      />
      <DropLine target={target} />
    </div>
  )
})

/**
 * Takes the id in place of the field: typing in a question makes a new field object but leaves the
 * id alone, so the buttons need no new render.
 */
interface QuestionButtonsProps extends Omit<QuestionBlockProps, 'field'> {
  id: string
}

const QuestionButtons = memo(function QuestionButtons({
  id,
  actions: { edits, onNudge, onDeleteField },
  isSelected,
  canMoveUp,
  canMoveDown,
}: QuestionButtonsProps) {
  return (
    <div
      data-keeps-selection
      className={cn(
        // Above the edge, where they cover none of the question.
        'absolute -top-4 right-2 z-10 flex rounded-control bg-card opacity-0 shadow-hairline ring-1 ring-border focus-within:opacity-100 group-hover/question:opacity-100',
        // A finger has no hover: the buttons stand below the selected question alone.
        isSelected ? 'touch:static touch:ml-auto touch:opacity-100' : 'touch:hidden',
      )}
    >
      <BlockButton label="Move up" disabled={!canMoveUp} onClick={() => onNudge(id, -1)}>
        <ArrowUp />
      </BlockButton>
      <BlockButton label="Move down" disabled={!canMoveDown} onClick={() => onNudge(id, 1)}>
        <ArrowDown />
      </BlockButton>
      <BlockButton label="Duplicate question" onClick={() => edits.duplicateField(id)}>
        <Copy />
      </BlockButton>
      <BlockButton label="Delete question" onClick={() => onDeleteField(id)}>
        <Trash2 />
      </BlockButton>
    </div>
  )
})

/**
 * Sees neither the drag state nor the actions, so a render of the block caused by dragging stops
 * here as long as the field and the selection are the same.
 */
const QuestionContent = memo(function QuestionContent({
  field,
  isSelected,
}: {
  field: FormField
  isSelected: boolean
}) {
  // Text blocks take no answer, so the whole block becomes one button, without a required mark,
  // badges or a preview.
  if (isLayoutBlock(field)) {
    return (
      <button type="button" aria-pressed={isSelected} className="block w-full text-left">
        <LayoutContent field={field} />
      </button>
    )
  }
  // The button wraps only the question text, because HTML allows no inputs inside a button. The
  // preview stands beside it, and its `inert` wrapper keeps the inputs out of the tab order and
  // away from clicks.
  return (
    <>
      <button type="button" aria-pressed={isSelected} className="wrap-anywhere block text-left font-medium text-sm">
        {field.label || <span className="font-normal text-muted-foreground italic">Type your question</span>}
        {field.required && <RequiredMark />}
      </button>
      <QuestionMarks field={field} className="mt-1.5" />
      {field.helperText && (
        <p className="wrap-anywhere mt-0.5 whitespace-pre-line text-muted-foreground text-xs">{field.helperText}</p>
      )}
      <div inert className="pointer-events-none mt-2 select-none">
        <FormFieldInput field={field} value={undefined} onChange={ignore} inert />
      </div>
    </>
  )
})

/**
 * Sections and headings are told by their type, and what is left is shown as rich text. Markup
 * without content counts as empty and gets a prompt, so that the block stays visible and can be
 * clicked.
 */
function LayoutContent({ field }: { field: FormField }) {
  if (field.type === 'section') return <span className="wrap-anywhere font-semibold text-sm">{field.label}</span>
  if (field.type === 'heading') return <FormHeading field={field} />
  const content = fieldHelperText(field)
  return isEmptyHtml(content) ? (
    <span className="text-dense text-muted-foreground italic">
      Empty text block. Write its content in the settings panel.
    </span>
  ) : (
    <RichTextView value={content} className="text-sm" />
  )
}

/** What a coach should know of a question at a glance. Nothing when there is nothing to say. */
export function QuestionMarks({ field, className }: { field: FormField; className?: string }) {
  // Read from the context hook, so the blocks above needn't pass it down through their props.
  const { newColumnIds } = useBuilderContext()
  // Holds one message for each problem; the badge joins them with spaces in its tooltip.
  const problems = validateQuestion(field)
  const isNewColumn = newColumnIds.has(field.id)
  // Returning null also avoids an empty wrapper, whose `className` margin would leave a gap under
  // the question. Past this point each badge has its own condition, so one question can show all
  // three.
  if (!problems.length && !field.metricId && !isNewColumn) return null
  return (
    <span className={cn('flex flex-wrap gap-1.5', className)}>
      {problems.length > 0 && (
        <Badge variant="warning" data-testid="question-needs-fix" title={problems.join(' ')}>
          <TriangleAlert aria-hidden />
          Needs a fix
        </Badge>
      )}
      {field.metricId && (
        <Badge variant="success">
          <Check aria-hidden />
          Tracked
        </Badge>
      )}
      {isNewColumn && (
        <Badge variant="info">
          <Columns3 aria-hidden />
          New column
        </Badge>
      )}
    </span>
  )
}
