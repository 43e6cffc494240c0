/*
 * Draws the form on the phone as section cards that hold group cards and question rows, and gives
 * the sheets the hints and places for new questions. Maps by id and one actions object pass down
 * the tree unchanged; taps come back up as ids or places. The cards are memoized, so a render of
 * the canvas alone does not redraw them. Sections, groups and rows each register with drag and
 * drop under their id and draw a drop line for the same target.
 */
import { Ellipsis, Plus } from 'lucide-react'
import { Fragment, memo, type ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { type BuilderDropTarget, placementAfter } from '@/lib/forms/builder/dropPlacement'
import { fieldHelperText, isLayoutBlock } from '@/lib/forms/questionKinds'
import type { FormField, FormGroup, FormItemPosition, FormSection } from '@/lib/forms/structure'
import { useCanvasItemDnd } from '../BuilderDragDrop'
import { DragHandle } from '../canvas/BlockControls'
import { DropLine } from '../canvas/DropLine'
import { QuestionMarks } from '../canvas/QuestionBlock'
import { RequiredMark } from '../FormQuestionView'
import { fieldIcon, formIcon } from '../icons'
import { itemKindLabel } from '../settings/settingsTitle'
import type { BuilderActions } from '../useBuilderActions'
import { htmlToPlainText } from './plainText'

/** What a tap on the phone's canvas does. The actions stay the same between renders. */
export interface PhoneActions extends BuilderActions {
  /** Selects a question and opens its settings. */
  onEditField: (fieldId: string) => void
  /** Opens the palette for a place, which the hint names. */
  onOpenPalette: (hint: string, place?: FormItemPosition) => void
  /**
   * These four only name an item by its id; the canvas opens the sheet for it.
   */
  onQuestionMore: (fieldId: string) => void
  onGroupMore: (groupId: string) => void
  onSectionMore: (sectionId: string) => void
  onEditSection: (sectionId: string) => void
}

/**
 * Handed on whole from section to group, so a new map or actions object redraws both kinds of
 * card.
 */
interface Lookups {
  fieldById: ReadonlyMap<string, FormField>
  selectedFieldId: string | null
  actions: PhoneActions
}

/** How many questions a section holds; a group counts as its questions. */
export const countSectionItems = (section: FormSection, groupById: ReadonlyMap<string, FormGroup>) =>
  section.itemIds.reduce((count, id) => count + (groupById.get(id)?.fieldIds.length ?? 1), 0)

/**
 * The index counts items, not questions: with two single questions and a group of three it is 3,
 * while `countSectionItems` gives 5.
 */
export const endOfSection = ({ id, itemIds }: FormSection): FormItemPosition => ({
  kind: 'section',
  sectionId: id,
  index: itemIds.length,
})

export const sectionHint = ({ title }: FormSection) =>
  title ? `Goes at the end of “${title}”` : 'Goes at the end of this section'

/**
 * This is only text. Callers have to pair it with `placementAfter` for the same question, or the
 * palette would name another spot than the one it fills.
 */
export const belowHint = ({ label }: FormField) => (label ? `Goes below “${label}”` : 'Goes below this question')

/**
 * Spread after `handleProps`, so these values win over equal names in there.
 */
const PHONE_HANDLE = { how: 'press and hold', className: 'h-auto w-8 self-stretch rounded-none' }

const MoreButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button
    variant="ghost"
    size="icon"
    aria-label={label}
    aria-haspopup="dialog"
    onClick={onClick}
    className="self-center text-muted-foreground"
  >
    <Ellipsis />
  </Button>
)

interface MobileSectionCardProps extends Lookups {
  section: FormSection
  groupById: ReadonlyMap<string, FormGroup>
  isCollapsed: boolean
}

/** A section as a card with a row for each question. */
export const MobileSectionCard = memo(function MobileSectionCard({
  section,
  groupById,
  isCollapsed,
  ...lookups
}: MobileSectionCardProps) {
  const { id, title, description, itemIds } = section
  const { fieldById, selectedFieldId, actions } = lookups
  // The hook and the drop line at the end of the card get the same target, so both speak of one
  // place. A section has a target kind of its own, while groups and questions share `item`.
  const target: BuilderDropTarget = { kind: 'section', sectionId: id }
  // `source: 'form'` marks a block that the form already holds; palette tiles drag with `source:
  // 'palette'` and bring new items instead.
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'section', id, label: title || 'Section' },
    target,
  )
  // A description takes precedence, and the count stands in only when the section is collapsed
  // without one. An open section without a description gives a falsy value and no second line.
  const below = description || (isCollapsed && pluralize(countSectionItems(section, groupById), 'question'))
  // Collapsing takes the rows and the add button out of the tree altogether, and their drop lines
  // with them. The section's own drop line stays.
  return (
    <section
      {...itemProps}
      aria-label={title || 'Section without a heading'}
      data-section-id={id}
      data-testid="mobile-form-section"
      className={cn('relative rounded-card border border-border bg-card', isDragging && 'opacity-40')}
    >
      <div className="flex min-h-14 items-stretch">
        <DragHandle
          {...handleProps}
          itemName="section"
          {...PHONE_HANDLE}
          onNudge={(by) => actions.onNudgeSection(id, by)}
        />
        <button
          type="button"
          data-testid="mobile-form-section-title"
          onClick={() => actions.onEditSection(id)}
          className="min-w-0 flex-1 py-2 text-left"
        >
          <span
            className={cn('wrap-anywhere block text-roomy', title ? 'font-semibold' : 'text-muted-foreground italic')}
          >
            {title || 'Section without a heading'}
          </span>
          {below && <span className="line-clamp-2 text-muted-foreground text-xs">{below}</span>}
        </button>
        <MoreButton label="Section actions" onClick={() => actions.onSectionMore(id)} />
      </div>
      {!isCollapsed && (
        <div className="border-border border-t">
          {itemIds.length === 0 && (
            <p className="px-4 py-3 text-muted-foreground text-sm">No questions in this section yet.</p>
          )}
          {itemIds.map((itemId) => {
            // A section lists groups and questions in one row of ids, so both maps are asked. An
            // id in neither map gives an empty fragment and leaves its neighbours as they are.
            const group = groupById.get(itemId)
            const field = fieldById.get(itemId)
            return (
              <Fragment key={itemId}>
                {group && <MobileGroupCard group={group} {...lookups} />}
                {field && <QuestionRows field={field} selectedFieldId={selectedFieldId} actions={actions} />}
              </Fragment>
            )
          })}
          <button
            type="button"
            data-testid="mobile-form-add-question"
            onClick={() => actions.onOpenPalette(sectionHint(section), endOfSection(section))}
            className="flex min-h-12 w-full items-center justify-center gap-1.5 font-medium text-primary text-sm dark:text-foreground"
          >
            <Plus aria-hidden className="size-4" /> Add question
          </button>
        </div>
      )}
      <DropLine target={target} />
    </section>
  )
})

/**
 * Gets no map of groups: its ids are looked up as questions only, so a group inside a group would
 * not show.
 */
const MobileGroupCard = memo(function MobileGroupCard({ group, ...lookups }: Lookups & { group: FormGroup }) {
  const { id, categoryName, fieldIds } = group
  const { fieldById, selectedFieldId, actions } = lookups
  const target: BuilderDropTarget = { kind: 'item', itemId: id }
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'group', id, label: categoryName },
    target,
  )
  const Icon = formIcon(group.categoryIcon)
  // Ids without a field drop out here, and the header counts what is left: three ids with one
  // unknown show 2.
  const questions = fieldIds.flatMap((fieldId) => fieldById.get(fieldId) ?? [])
  return (
    <div
      {...itemProps}
      role="group"
      aria-label={categoryName}
      data-group-id={id}
      data-testid="mobile-form-group"
      className={cn('relative m-2 rounded-card border border-border bg-muted/50 pb-2', isDragging && 'opacity-40')}
    >
      <div className="flex min-h-12 items-stretch">
        <DragHandle {...handleProps} itemName="group" {...PHONE_HANDLE} onNudge={(by) => actions.onNudge(id, by)} />
        <h4 className="wrap-anywhere flex min-w-0 flex-1 items-center gap-2 py-1.5 font-semibold text-sm">
          <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
          <span className="min-w-0">
            {categoryName}{' '}
            <span className="font-normal text-muted-foreground text-xs tabular-nums">{questions.length}</span>
          </span>
        </h4>
        <MoreButton label="Group actions" onClick={() => actions.onGroupMore(id)} />
      </div>
      {questions.map((field) => (
        <QuestionRows key={field.id} field={field} selectedFieldId={selectedFieldId} actions={actions} />
      ))}
      <DropLine target={target} />
    </div>
  )
})

interface QuestionRowsProps {
  field: FormField
  selectedFieldId: string | null
  actions: PhoneActions
}

/** A question, and below the selected one the place for another. */
function QuestionRows({ field, selectedFieldId, actions }: QuestionRowsProps) {
  // Turned into a flag here, so that a new selection changes the props of just two memoized rows,
  // the old one and the new one.
  const isSelected = field.id === selectedFieldId
  // The place is worked out from `actions.edits.current()` at the moment of the tap. The memoized
  // cards get no structure as a prop, so one kept from an earlier render could be out of date.
  return (
    <>
      <MobileQuestionRow field={field} isSelected={isSelected} actions={actions} />
      {isSelected && (
        <button
          type="button"
          data-testid="mobile-form-add-slot"
          aria-label="Add a question here"
          onClick={() => actions.onOpenPalette(belowHint(field), placementAfter(actions.edits.current(), field.id))}
          className="mx-2 my-1.5 flex min-h-11 w-[calc(100%-1rem)] items-center justify-center gap-1.5 rounded-control border border-primary/50 border-dashed font-medium text-primary text-sm dark:text-foreground"
        >
          <Plus aria-hidden className="size-4" /> Add a question here
        </button>
      )}
    </>
  )
}

const MobileQuestionRow = memo(function MobileQuestionRow({
  field,
  isSelected,
  actions,
}: Omit<QuestionRowsProps, 'selectedFieldId'> & { isSelected: boolean }) {
  const { id, label } = field
  const target: BuilderDropTarget = { kind: 'item', itemId: id }
  // A row without a label is dragged under the name “Question”, even when it is a layout block.
  const { itemProps, handleProps, isDragging } = useCanvasItemDnd(
    id,
    { source: 'form', drag: 'question', id, label: label || 'Question' },
    target,
  )
  const Icon = fieldIcon(field)
  // A layout block shows neither the required mark nor the question marks, even if `required` is
  // set on it.
  const isQuestion = !isLayoutBlock(field)
  // `isSelected || undefined` leaves the attribute out when the row is not selected. With `false`,
  // React would write it as text, and a selector that only asks for `data-selected` would still
  // match.
  return (
    <div
      {...itemProps}
      role="group"
      aria-label={label || itemKindLabel(field)}
      data-item="question"
      data-field-id={id}
      data-selected={isSelected || undefined}
      data-testid="mobile-form-question-row"
      className={cn(
        'relative flex items-stretch border-border border-b last:border-b-0',
        isSelected && 'bg-primary/5',
        isDragging && 'opacity-40',
      )}
    >
      <DragHandle {...handleProps} itemName="question" {...PHONE_HANDLE} onNudge={(by) => actions.onNudge(id, by)} />
      <button
        type="button"
        onClick={() => actions.onEditField(id)}
        className="flex min-h-14 min-w-0 flex-1 items-center gap-3 py-2 text-left"
      >
        <span
          className={cn(
            'flex size-9 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground',
            isSelected && 'bg-primary/10 text-primary',
          )}
        >
          <Icon aria-hidden className="size-4.5" />
        </span>
        <span className="min-w-0 flex-1">
          <span
            className={cn(
              'wrap-anywhere line-clamp-2 text-roomy',
              field.type === 'heading' ? 'font-semibold' : 'font-medium',
            )}
          >
            <RowText field={field} />
            {isQuestion && field.required && <RequiredMark />}
          </span>
          <span className="mt-0.5 flex flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
            {itemKindLabel(field)}
            {isQuestion && <QuestionMarks field={field} />}
          </span>
        </span>
      </button>
      <MoreButton label="Question actions" onClick={() => actions.onQuestionMore(id)} />
      <DropLine target={target} />
    </div>
  )
})

/**
 * Placeholders by field type; a type that is not listed falls back to “Type your question”.
 */
const EMPTY_TEXTS: Record<string, string> = { paragraph: 'Empty text block', heading: 'Heading' }

function RowText({ field }: { field: FormField }): ReactNode {
  // A text block is shown by its helper text, which is HTML and has to become plain text for the
  // two-line row; other types show their label. An empty result of either kind leads to the
  // placeholder.
  const text = field.type === 'paragraph' ? htmlToPlainText(fieldHelperText(field)) : field.label
  if (text) return text
  return (
    <span className="font-normal text-muted-foreground italic">{EMPTY_TEXTS[field.type] ?? 'Type your question'}</span>
  )
}
