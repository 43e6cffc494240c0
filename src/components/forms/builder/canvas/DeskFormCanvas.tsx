/*
 * Lays out the editable form on a desktop: step bar, header, the sections of the current step and
 * the buttons that add structure. It reads the form and the selection from the builder and sends
 * changes back through edits, actions and onAddAt, keeping no state of its own. Clicks on
 * questions bubble up to one handler on the scrolling area, which finds the question by its
 * data-field-id attribute. Controls that must not affect the selection mark themselves with
 * data-keeps-selection.
 */
import { Plus, SplitSquareVertical } from 'lucide-react'
import { type MouseEvent, useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { cn } from '@/lib/base/classes'
import { shownSections } from '@/lib/forms/builder/sectionEdits'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { NewFormField } from '@/lib/forms/questionKinds'
import { type FormItemPosition, formSectionOrder } from '@/lib/forms/structure'
import { useCanvasDropArea } from '../BuilderDragDrop'
import { AddQuestionSlot } from './AddQuestionSlot'
import { FormHeader } from './FormHeader'
import { type SectionActions, SectionBlock } from './SectionBlock'
import { StepBar } from './StepBar'

interface DeskFormCanvasProps {
  builder: FormStructureEditor
  formName: string
  formDescription: string
  categories: SmartFieldCategory[]
  actions: SectionActions
  /**
   * The heading gets this and the description callback passed straight through; each receives the
   * new text and the text seen.
   */
  onRenameForm?: (name: string, seen: string) => void
  onUpdateFormDescription?: (description: string, seen: string) => void
  onAddAt: (items: NewFormField[], place?: FormItemPosition) => void
  /** A question was chosen with the keyboard, which goes on in its settings. */
  onOpenSettings: () => void
  /** The canvas grows and the page scrolls. */
  scrollWithPage: boolean
}

/** The form as the client meets it, to be edited in place. */
export function DeskFormCanvas({
  builder,
  actions,
  categories,
  onAddAt,
  scrollWithPage,
  ...props
}: DeskFormCanvasProps) {
  const { structure, fields, groups, sections, steps, selectedFieldId, edits } = builder
  // The stored index can point past the end once steps are removed: index 3 with two steps left
  // gives 1. Without steps the inner maximum turns -1 into 0.
  const currentIndex = Math.min(builder.currentStepIndex, Math.max(0, steps.length - 1))
  const shown = shownSections(structure, currentIndex)
  // Covers the whole form, not the step on show. The top section of a second step is therefore not
  // first, and isFirst and isLast mark the ends of the entire form.
  const order = formSectionOrder(structure)
  // Sections without items still count as empty, so the hint stays after adding a bare section.
  // The same flag hides the button that splits the form into steps.
  const isEmpty = !fields.length && sections.every((section) => !section.itemIds.length)
  // Sections look up their items by id in this map and the next. Both keep their identity until
  // the underlying list changes.
  const fieldById = useMemo(() => new Map(fields.map((field) => [field.id, field])), [fields])
  const groupById = useMemo(() => new Map(groups.map((group) => [group.id, group])), [groups])
  const dropArea = useCanvasDropArea()

  /** A click on a question selects it or lets it go; one beside all questions lets go of any. */
  function handleClick({ target, currentTarget, detail }: MouseEvent) {
    const element = target as Element
    // A picker above the canvas sends its clicks here too.
    if (!currentTarget.contains(element) || element.closest('[data-keeps-selection]')) return
    // Walks up from the clicked element to the nearest question; beside all questions it is
    // undefined. With q1 selected, a click on q1 clears the selection, one on q2 selects q2, and
    // one on the background clears it. The check above has to come first, because marked controls
    // can sit inside a question.
    const fieldId = element.closest<HTMLElement>('[data-field-id]')?.dataset.fieldId
    const isOpening = fieldId !== undefined && fieldId !== selectedFieldId
    edits.setSelectedFieldId(isOpening ? fieldId : null)
    // The keyboard clicks without a press.
    if (isOpening && detail === 0) props.onOpenSettings()
  }

  // In column mode min-h-0 appears on both the outer and the scrolling element: a flex item
  // otherwise refuses to shrink below its content, and the inner area would grow instead of
  // scrolling. With scrollWithPage that growth is wanted, so the classes are dropped.
  return (
    <div className={cn('flex min-w-0 flex-1 flex-col', !scrollWithPage && 'min-h-0')}>
      {steps.length > 0 && <StepBar steps={steps} currentIndex={currentIndex} edits={edits} />}
      {/* biome-ignore lint/a11y: the questions hold buttons, whose clicks arrive here */}
      <div
        onClick={handleClick}
        className={cn('flex-1 bg-muted/40', !scrollWithPage && 'min-h-0 overflow-y-auto overscroll-contain')}
      >
        {/* Inside what scrolls, so that a drag at its edge scrolls it. */}
        <div ref={dropArea} className="min-h-full p-3 xl:p-6">
          <div className="mx-auto flex max-w-170 flex-col gap-4 rounded-panel border border-border bg-card p-4 shadow-hairline xl:p-6">
            <FormHeader
              name={props.formName}
              description={props.formDescription}
              onRename={props.onRenameForm}
              onUpdateDescription={props.onUpdateFormDescription}
            />
            {isEmpty && (
              <p className="py-2 text-muted-foreground text-sm">
                Add questions from the list on the left, drag them here, or use the +.
              </p>
            )}
            {shown.length === 0 && <AddQuestionSlot categories={categories} onAddAt={onAddAt} alwaysVisible />}
            {shown.map((section) => (
              <SectionBlock
                key={section.id}
                section={section}
                isFirst={order[0] === section.id}
                isLast={order.at(-1) === section.id}
                fieldById={fieldById}
                groupById={groupById}
                selectedFieldId={selectedFieldId}
                categories={categories}
                actions={actions}
                onAddAt={onAddAt}
              />
            ))}
            <div data-keeps-selection className="flex flex-wrap gap-2">
              <Button variant="outline" size="sm" onClick={() => edits.addSection()}>
                <Plus /> Add section
              </Button>
              {steps.length === 0 && !isEmpty && (
                <Button variant="ghost" size="sm" onClick={edits.enablePaging}>
                  <SplitSquareVertical /> Split into steps
                </Button>
              )}
            </div>
            <div className="border-border border-t pt-4">
              <Button disabled className="w-full">
                Submit
              </Button>
            </div>
          </div>
        </div>
      </div>
    </div>
  )
}
