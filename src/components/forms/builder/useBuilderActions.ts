/*
 * Builds the callbacks that the canvas calls to move and delete questions, groups and sections.
 * They read the form through edits.current() and the answered questions through a ref at the
 * moment of the call, so they see the present state without being rebuilt. Deletions collect the
 * affected questions first, delete, and then tell of answers that remain. A section that still has
 * items goes through the deletedSection dialog first, and deleteWithContents carries out the
 * deletion together with its questions.
 */
import { useCallback, useMemo, useState } from 'react'
import type { FormStructureEdits } from '@/hooks/forms/builder/useFormStructureEditor'
import { toast } from '@/hooks/toast'
import { type DialogState, useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { sectionOfItem } from '@/lib/forms/builder/dropPlacement'
import { sectionContents } from '@/lib/forms/builder/sectionEdits'
import type { FormSection } from '@/lib/forms/structure'
import type { SectionActions } from './canvas/SectionBlock'
import { groupSelector, movingBlock, questionSelector, sectionSelector } from './itemFocus'

/** Says so when answers outlast their questions. */
function tellOfPastAnswers(fieldIds: string[], answered: ReadonlySet<string>) {
  // One message is enough however many of the questions have answers.
  if (fieldIds.some((id) => answered.has(id))) toast.info('Past answers stay in the history.')
}

export interface BuilderActions extends SectionActions {
  /** Shows the step that holds an item. */
  showStepOf: (itemId: string) => void
  /** After the question whether a section's questions go with it. */
  deleteWithContents: (section: FormSection) => void
}

/** What the canvas does on desk and phone. The actions stay the same between renders, so that no block renders for them. */
export function useBuilderActions(
  edits: FormStructureEdits,
  answeredFieldIds: ReadonlySet<string>,
): { actions: BuilderActions; deletedSection: DialogState<FormSection> } {
  // The set may be replaced while the form is open; behind the ref it is no reason to build the
  // actions anew.
  const answered = useLatest(answeredFieldIds)
  const deletedSection = useDialog<FormSection>()
  const askAboutSection = deletedSection.show

  const actions = useMemo<BuilderActions>(() => {
    function showStepOfSection(sectionId: string | undefined) {
      // Without a section id nothing matches, findIndex gives -1 and the current step stays.
      const step = edits.current().steps.findIndex((one) => sectionId && one.sectionIds.includes(sectionId))
      if (step >= 0) edits.setCurrentStepIndex(step)
    }
    const showStepOf = (itemId: string) => showStepOfSection(sectionOfItem(edits.current(), itemId))

    return {
      edits,
      showStepOf,
      onNudge(itemId, delta) {
        // An id that belongs to no group is taken for a question.
        const isGroup = edits.current().groups.some((group) => group.id === itemId)
        // Both calls run inside movingBlock. The step is looked up after the nudge, because the
        // item may by then be in a section of another step.
        movingBlock(isGroup ? groupSelector(itemId) : questionSelector(itemId), () => {
          edits.nudgeItem(itemId, delta)
          showStepOf(itemId)
        })
      },
      onNudgeSection(sectionId, delta) {
        movingBlock(sectionSelector(sectionId), () => {
          edits.nudgeSection(sectionId, delta)
          showStepOfSection(sectionId)
        })
      },
      onDeleteField(fieldId) {
        edits.deleteField(fieldId)
        tellOfPastAnswers([fieldId], answered.current)
      },
      onDeleteGroup(groupId) {
        // Has to be read before the deletion, after which the group can no longer be found. An
        // unknown group gives an empty list and no message.
        const fieldIds = edits.current().groups.find((group) => group.id === groupId)?.fieldIds ?? []
        edits.deleteGroup(groupId)
        tellOfPastAnswers(fieldIds, answered.current)
      },
      onDeleteSection(section) {
        // An empty section has no questions to decide about, so it goes without asking.
        if (section.itemIds.length) askAboutSection(section)
        else edits.deleteSection(section.id)
      },
      deleteWithContents(section) {
        // Collected before the deletion takes the section and its questions out of the form.
        const contents = sectionContents(edits.current(), section)
        edits.deleteSection(section.id, true)
        tellOfPastAnswers(contents, answered.current)
      },
    }
  }, [edits, answered, askAboutSection])

  return { actions, deletedSection }
}

/** The questions that got a new column of answers since the form was opened. */
export function useNewColumns() {
  const [newColumnIds, setNewColumnIds] = useState<ReadonlySet<string>>(() => new Set())
  // React compares sets by identity, so each addition makes a new one. The updater form reads the
  // latest set and lets the callback stay the same without dependencies.
  const addNewColumn = useCallback((fieldId: string) => setNewColumnIds((ids) => new Set(ids).add(fieldId)), [])
  return { newColumnIds, addNewColumn }
}
