/*
 * Lays out the form editor for the phone: step chips, the description, section cards and the
 * sheets behind them. A tap in a card calls an action with an id, the action opens the matching
 * dialog, and the sheet looks the item up again by that id. The structure belongs to the builder;
 * here live only the dialogs and the collapsed sections. The lookup maps and the actions are
 * memoized, because the cards compare their props by identity.
 */
import { AlignLeft, ChevronRight, Ellipsis, Plus, SplitSquareVertical } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { isChanging } from '@/lib/core/cache'
import { shownSections, shownStep } from '@/lib/forms/builder/sectionEdits'
import type { FormStep } from '@/lib/forms/structure'
import { useCanvasDropArea } from '../BuilderDragDrop'
import { useDropSide } from '../builderContext'
import type { BuilderActions } from '../useBuilderActions'
import { GroupSheet, QuestionSheet, SectionSheet, StepSheet } from './CanvasSheets'
import { MobileSectionCard, type PhoneActions } from './PhoneCards'
import { SectionEditSheet, TextFieldSheet } from './TextSheets'

interface MobileFormCanvasProps {
  builder: FormStructureEditor
  formDescription: string
  /**
   * Without this callback the description button is left out, so nothing opens its sheet.
   */
  onUpdateFormDescription?: (description: string, seen: string) => void
  actions: BuilderActions
  onEditField: PhoneActions['onEditField']
  onOpenPalette: PhoneActions['onOpenPalette']
}

/** The form as a list of cards. Everything is edited in sheets. */
export function MobileFormCanvas({ builder, formDescription, onUpdateFormDescription, ...on }: MobileFormCanvasProps) {
  const { structure, fields, groups, sections, steps, selectedFieldId, currentStepIndex, edits } = builder
  // Kept only while the canvas is mounted. An id that outlives its section does no harm, as no
  // card asks for it.
  const [collapsedIds, setCollapsedIds] = useState<ReadonlySet<string>>(() => new Set())
  // The description needs no id. The other dialogs carry the id of their item and not the item
  // itself, so their sheets show its present state after an edit.
  const description = useDialog()
  const questionSheet = useDialog<string>()
  const groupSheet = useDialog<string>()
  const sectionSheet = useDialog<string>()
  const sectionEdit = useDialog<string>()
  const stepSheet = useDialog<string>()
  const stepRename = useDialog<string>()

  // Rebuilt only when the builder hands over a new array. A new map on each render would defeat
  // the memo of the cards.
  const fieldById = useMemo(() => new Map(fields.map((field) => [field.id, field])), [fields])
  const groupById = useMemo(() => new Map(groups.map((group) => [group.id, group])), [groups])
  // `on` is a new object on each render, since it comes from rest props. Its members are therefore
  // listed one by one as dependencies; `on` itself would renew the actions each time and redraw
  // all cards.
  const { onEditField, onOpenPalette } = on
  const [onQuestionMore, onGroupMore, onSectionMore] = [questionSheet.show, groupSheet.show, sectionSheet.show]
  const onEditSection = sectionEdit.show
  const actions = useMemo<PhoneActions>(
    () => ({ ...on.actions, onEditField, onOpenPalette, onQuestionMore, onGroupMore, onSectionMore, onEditSection }),
    [on.actions, onEditField, onOpenPalette, onQuestionMore, onGroupMore, onSectionMore, onEditSection],
  )

  // The chips compare their step with this one by identity, so it has to be an element of `steps`.
  const currentStep = shownStep(steps, currentStepIndex)
  // Undefined once the step is gone; the rename sheet then stays closed and saving does nothing.
  const renamedStep = steps.find((step) => step.id === stepRename.subject)
  const shown = shownSections(structure, currentStepIndex)
  // Looks at the whole form, while `shown` depends on the current step. A form with one empty
  // section gets the hint but no extra add button, as the card brings its own. A step without
  // sections in a filled form gets the button but no hint.
  const isEmpty = !fields.length && sections.every((section) => !section.itemIds.length)

  function toggleCollapsed(sectionId: string) {
    // A copy is needed, because React skips a state update that passes the same set object.
    const next = new Set(collapsedIds)
    // `delete` returns false when the id was not in the set, which means that the section was open
    // and now has to be added.
    if (!next.delete(sectionId)) next.add(sectionId)
    setCollapsedIds(next)
  }

  // `useCanvasDropArea` is called inside this JSX, so an early return above it would break the
  // order of hooks. In the description sheet, a text equal to `seen` is passed on only while
  // `isChanging()` holds, and the result of the update goes back to the sheet; the step rename
  // drops its result.
  return (
    <div
      ref={useCanvasDropArea()}
      data-testid="mobile-form-canvas"
      className={cn('flex flex-col gap-3 pb-3', !currentStep && 'pt-3')}
    >
      {currentStep && (
        <ChipRow
          data-testid="mobile-form-steps"
          className="sticky top-0 z-20 -mx-3 bg-background px-3 py-2"
          trailing={
            <Chip
              variant="icon"
              icon={<Ellipsis />}
              aria-label="Step actions"
              aria-haspopup="dialog"
              data-testid="mobile-form-step-more"
              onClick={() => stepSheet.show(currentStep.id)}
            />
          }
        >
          {steps.map((step, index) => (
            <MobileStepChip
              key={step.id}
              step={step}
              index={index}
              isActive={step === currentStep}
              onClick={() => edits.setCurrentStepIndex(index)}
            />
          ))}
        </ChipRow>
      )}
      {onUpdateFormDescription && (
        <button
          type="button"
          data-testid="mobile-form-description"
          onClick={() => description.show()}
          className="flex min-h-14 items-center gap-3 rounded-card border border-border bg-card px-3 py-2 text-left"
        >
          <AlignLeft aria-hidden className="size-5 shrink-0 text-muted-foreground" />
          <span className="min-w-0 flex-1">
            <span className="block text-muted-foreground text-xs">Description</span>
            <span
              className={cn('wrap-anywhere line-clamp-2 text-sm', !formDescription && 'text-muted-foreground italic')}
            >
              {formDescription || 'Add a description'}
            </span>
          </span>
          <ChevronRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
        </button>
      )}
      {isEmpty && (
        <p data-testid="mobile-form-empty" className="px-1 text-muted-foreground text-sm">
          No questions yet. Tap + to add the first one.
        </p>
      )}
      {shown.length === 0 && (
        <Button variant="outline" className="border-dashed" onClick={() => onOpenPalette('Adds the first question')}>
          <Plus /> Add a question
        </Button>
      )}
      {shown.map((section) => (
        <MobileSectionCard
          key={section.id}
          section={section}
          isCollapsed={collapsedIds.has(section.id)}
          fieldById={fieldById}
          groupById={groupById}
          selectedFieldId={selectedFieldId}
          actions={actions}
        />
      ))}
      <Button
        variant="outline"
        className="border-dashed"
        data-testid="mobile-form-add-section"
        onClick={() => edits.addSection()}
      >
        <Plus /> Add section
      </Button>
      {steps.length === 0 && !isEmpty && (
        <Button variant="ghost" onClick={edits.enablePaging}>
          <SplitSquareVertical /> Split into steps
        </Button>
      )}

      <QuestionSheet sheet={questionSheet} builder={builder} actions={actions} />
      <GroupSheet sheet={groupSheet} builder={builder} actions={actions} />
      <SectionSheet
        sheet={sectionSheet}
        builder={builder}
        actions={actions}
        isCollapsed={collapsedIds.has(sectionSheet.subject ?? '')}
        onToggleCollapsed={toggleCollapsed}
      />
      <StepSheet sheet={stepSheet} builder={builder} onRename={stepRename.show} />
      <SectionEditSheet
        {...sectionEdit.props}
        section={sections.find((section) => section.id === sectionEdit.subject)}
        onSave={edits.updateSection}
      />
      <TextFieldSheet
        {...stepRename.props}
        open={stepRename.props.open && renamedStep !== undefined}
        data-testid="mobile-form-step-rename-sheet"
        title="Rename step"
        label="Step name"
        placeholder="Step name"
        value={renamedStep?.title ?? ''}
        saveLabel="Save"
        requireText
        onSave={(title) => void (renamedStep && edits.renameStep(renamedStep.id, title))}
      />
      <TextFieldSheet
        {...description.props}
        data-testid="mobile-form-description-sheet"
        title="Form description"
        subtitle="Shown to the client above the questions"
        label="Description"
        placeholder="Describe what the client should do"
        value={formDescription}
        multiline
        saveLabel="Save description"
        onSave={(text, seen) => (text !== seen || isChanging() ? onUpdateFormDescription?.(text, seen) : undefined)}
      />
    </div>
  )
}

interface MobileStepChipProps {
  step: FormStep
  /**
   * Counts from 0, while the chip shows one more: index 0 reads “1.”
   */
  index: number
  isActive: boolean
  onClick: () => void
}

function MobileStepChip({ step, index, isActive, onClick }: MobileStepChipProps) {
  // The key has to equal `data-drop-key` below and uses the index from 0, so the first chip is
  // `step:0`. Whatever side is reported, the chip gets its ring.
  const isTarget = useDropSide(`step:${index}`) !== undefined
  return (
    <Chip
      noChevron
      data-testid="mobile-form-step-chip"
      data-drop-key={`step:${index}`}
      variant={isActive ? 'primary' : 'picker'}
      aria-pressed={isActive}
      title={step.title}
      onClick={onClick}
      className={cn(isTarget && 'ring-2 ring-primary')}
    >
      {index + 1}. {step.title}
    </Chip>
  )
}
