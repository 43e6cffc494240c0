/*
 * Renders one section of the form: its editable heading, its buttons, and its items in order with
 * an add slot around each. An item id can stand for a group or a question, and the two maps tell
 * which. Actions and maps pass through to the blocks inside, while collapsing is the one state
 * held here. A custom comparison guards the memo, so an edit or a new selection renders only the
 * sections it touches.
 */
import { ArrowDown, ArrowUp, ChevronDown, Trash2 } from 'lucide-react'
import { Fragment, memo, useState } from 'react'
import { cn } from '@/lib/base/classes'
import type { BuilderDropTarget } from '@/lib/forms/builder/dropPlacement'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { FormField, FormGroup, FormItemPosition, FormSection } from '@/lib/forms/structure'
import { useCanvasItemDnd } from '../BuilderDragDrop'
import { AddQuestionSlot } from './AddQuestionSlot'
import { BlockButton, DragHandle } from './BlockControls'
import { DropLine } from './DropLine'
import { GroupBlock } from './GroupBlock'
import { InlineText } from './InlineText'
import { type CanvasActions, QuestionBlock } from './QuestionBlock'

/**
 * Extends the actions of the blocks, so one object serves the section and is passed unchanged to
 * its groups and questions.
 */
export interface SectionActions extends CanvasActions {
  /**
   * Takes the whole section, unlike the other actions, which take an id.
   */
  onDeleteSection: (section: FormSection) => void
  onNudgeSection: (sectionId: string, delta: 1 | -1) => void
}

interface SectionBlockProps {
  section: FormSection
  /**
   * Covers more than this section's questions, so a new map alone doesn't mean that this section
   * changed.
   */
  fieldById: ReadonlyMap<string, FormField>
  groupById: ReadonlyMap<string, FormGroup>
  selectedFieldId: string | null
  categories: SmartFieldCategory[]
  actions: SectionActions
  onAddAt: (items: NewFormField[], place?: FormItemPosition) => void
  /** Of the whole form, over all steps. */
  isFirst: boolean
  /**
   * Also limits the questions. In the last section with three items, index 2 fails `2 < 2` and
   * `!isLast`, so its move down is disabled; in an earlier section the same question could still
   * move down.
   */
  isLast: boolean
}

/** Whether the section would look the same: a key in one question's text must not render the other sections. */
function looksTheSame(before: SectionBlockProps, after: SectionBlockProps): boolean {
  // These three are set apart because they can change for reasons outside this section. They are
  // compared below by the entries that this section uses.
  const { fieldById, groupById, selectedFieldId, ...others } = after
  // The other props must be the very same values. A parent that makes `actions`, `categories` or
  // `onAddAt` anew on each render would defeat the memo.
  if (!Object.entries(others).every(([key, value]) => before[key as keyof SectionBlockProps] === value)) return false
  // Replaces each group by its questions and keeps other ids as they are: items g1 and q3, with q1
  // and q2 in g1, give q1, q2 and q3.
  const fieldIds = after.section.itemIds.flatMap((id) => groupById.get(id)?.fieldIds ?? id)
  // Looks at the old and the new selection. When it moves from q1 to q9, the section with q1 must
  // render to lose the ring and the one with q9 to gain it; others can skip. A null selection
  // matches nothing.
  const isSelectionElsewhere = ![before.selectedFieldId, selectedFieldId].some((id) => id && fieldIds.includes(id))
  return (
    (before.selectedFieldId === selectedFieldId || isSelectionElsewhere) &&
    after.section.itemIds.every((id) => before.groupById.get(id) === groupById.get(id)) &&
    fieldIds.every((id) => before.fieldById.get(id) === fieldById.get(id))
  )
}

/** A part of the form with its heading, questions and groups. */
export const SectionBlock = memo(function SectionBlock({
  section,
  fieldById,
  groupById,
  selectedFieldId,
  categories,
  actions,
  onAddAt,
  isFirst,
  isLast,
}: SectionBlockProps) {
  // InlineText needs a string, so a missing description becomes empty here; saving an empty one
  // turns it back into undefined.
  const { id, title, description = '', itemIds } = section
  const { edits, onNudgeSection, onDeleteSection } = actions
  // Lives only in this mounted block and isn't part of the form. Collapsing takes the items out of
  // the page instead of hiding them, so any state inside them starts afresh on expanding.
  const [isCollapsed, setCollapsed] = useState(false)
  // Names the section itself as the place; the groups and questions inside register targets of
  // their own.
  const target: BuilderDropTarget = { kind: 'section', sectionId: id }
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'section', id, label: title || 'Section' },
    target,
  )
  // Common to all slots of the section. Those after an item add an index one higher than the
  // item's, so the slot behind item 0 inserts at 1.
  const slot = { categories, onAddAt, sectionId: id }

  return (
    <section
      {...itemProps}
      data-section-id={id}
      aria-label={title || 'Section without a heading'}
      className={cn('group/section relative rounded-card py-1', isDragging && 'opacity-40')}
    >
      <div className="flex flex-wrap items-start gap-1" data-keeps-selection>
        <DragHandle {...handleProps} itemName="section" onNudge={(delta) => onNudgeSection(id, delta)} />
        <div className="min-w-0 flex-1 basis-40 pt-0.5 pl-1.5">
          <InlineText
            value={title}
            label="Section title"
            empty="Section without a heading"
            hint="Click to rename section"
            placeholder="Section title (optional)"
            optional
            onSave={(text) => edits.updateSection(id, { title: text })}
            className="font-semibold text-base"
          />
          <InlineText
            value={description}
            label="Section description"
            empty="Add a description…"
            placeholder="Describe this section"
            optional
            maxLength={2000}
            hasLines
            onSave={(text) => edits.updateSection(id, { description: text || undefined })}
            className="text-muted-foreground text-xs"
            emptyClassName="text-xs opacity-0 transition-opacity focus-visible:opacity-100 group-hover/section:opacity-100 touch:opacity-100"
          />
        </div>
        <div className="ml-auto flex opacity-0 transition-opacity focus-within:opacity-100 group-hover/section:opacity-100 touch:opacity-100">
          <BlockButton label="Move section up" disabled={isFirst} onClick={() => onNudgeSection(id, -1)}>
            <ArrowUp />
          </BlockButton>
          <BlockButton label="Move section down" disabled={isLast} onClick={() => onNudgeSection(id, 1)}>
            <ArrowDown />
          </BlockButton>
          <BlockButton
            label={isCollapsed ? 'Expand section' : 'Collapse section'}
            aria-expanded={!isCollapsed}
            onClick={() => setCollapsed(!isCollapsed)}
          >
            <ChevronDown className={cn('transition-transform', isCollapsed && '-rotate-90')} />
          </BlockButton>
          <BlockButton label="Delete section" onClick={() => onDeleteSection(section)}>
            <Trash2 />
          </BlockButton>
        </div>
      </div>

      {!isCollapsed && itemIds.length === 0 && (
        <div
          data-keeps-selection
          className="mt-2 flex flex-col items-center rounded-card border border-input border-dashed px-4 py-4 text-dense text-muted-foreground"
        >
          Drop questions here, or
          <AddQuestionSlot {...slot} alwaysVisible />
        </div>
      )}
      {!isCollapsed && itemIds.length > 0 && (
        <div className="mt-1">
          <AddQuestionSlot {...slot} />
          {itemIds.map((itemId, index) => {
            // At most one of the two lookups is expected to succeed. An id found in neither map
            // draws no block, but the slot after it still appears.
            const group = groupById.get(itemId)
            const field = fieldById.get(itemId)
            return (
              <Fragment key={itemId}>
                {group && (
                  <GroupBlock
                    group={group}
                    fieldById={fieldById}
                    categories={categories}
                    actions={actions}
                    onAddAt={onAddAt}
                    selectedFieldId={selectedFieldId}
                  />
                )}
                {field && (
                  <QuestionBlock
                    field={field}
                    actions={actions}
                    isSelected={itemId === selectedFieldId}
                    canMoveUp={index > 0 || !isFirst}
                    canMoveDown={index < itemIds.length - 1 || !isLast}
                  />
                )}
                <AddQuestionSlot {...slot} index={index + 1} touchVisible={itemId === selectedFieldId} />
              </Fragment>
            )
          })}
        </div>
      )}
      <DropLine target={target} />
    </section>
  )
}, looksTheSame)
