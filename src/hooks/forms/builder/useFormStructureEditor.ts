import { useState, useSyncExternalStore } from 'react'
import {
  changeField,
  copyField,
  dissolveGroup,
  insertQuestions,
  moveFormItem,
  type NewGroupInfo,
  placeItem,
  removeItems,
  renewField,
} from '@/lib/forms/builder/itemEdits'
import { settleOption } from '@/lib/forms/builder/questionSettings'
import {
  appendSection,
  appendStep,
  changeSection,
  dropStep,
  nudgeSection,
  placeSection,
  removeSection,
  retitleStep,
  shownSections,
  splitIntoSteps,
} from '@/lib/forms/builder/sectionEdits'
import type { NewFormField } from '@/lib/forms/questionKinds'
import {
  type FormField,
  type FormItemPosition,
  type FormSection,
  type FormStep,
  type FormStructure,
  locateFormItem,
  normalizeFormStructure,
} from '@/lib/forms/structure'

interface EditorState {
  structure: FormStructure
  selectedFieldId: string | null
  currentStepIndex: number
  isDirty: boolean
}

/** Every change that the builder can make. These functions stay the same between renders. */
export interface FormStructureEdits {
  /** The structure at this moment, also between an edit and the next render. */
  current: () => FormStructure
  /** For parts of a screen that follow the form by themselves: see `useEditedForm`. */
  subscribe: (listener: () => void) => () => void
  latest: () => FormStructureEditor
  /** Replaces the whole form, as after loading it or choosing a template. */
  load: (structure: FormStructure, options?: { dirty?: boolean }) => void
  markClean: () => void
  /**
   * After the server stored `sent`: its new metrics exist from now on. What was edited since then stays, and stays
   * unsaved.
   */
  markSaved: (sent: FormStructure) => void
  setSelectedFieldId: (fieldId: string | null) => void
  setCurrentStepIndex: (index: number) => void
  /** Adds at a place, at the end of a section (its id), or after the selected question. */
  addQuestions: (questions: NewFormField[], target?: FormItemPosition | string, group?: NewGroupInfo) => FormField[]
  updateField: (fieldId: string, changes: Partial<FormField>) => void
  /** The text of an option was left: its stored value follows it. */
  settleOption: (fieldId: string, index: number) => void
  deleteField: (fieldId: string) => void
  duplicateField: (fieldId: string) => FormField | undefined
  /** Turns a question into a new one with answers of its own; gives the new id. */
  reidentifyField: (fieldId: string, changes?: Partial<FormField>) => string
  moveItem: (itemId: string, place: FormItemPosition) => void
  nudgeItem: (itemId: string, delta: 1 | -1) => void
  moveItemToStep: (itemId: string, stepIndex: number) => void
  moveSection: (sectionId: string, beforeSectionId?: string | null, stepId?: string | null) => void
  /** Moves a section one place up or down. */
  nudgeSection: (sectionId: string, delta: 1 | -1) => void
  deleteGroup: (groupId: string) => void
  ungroup: (groupId: string) => void
  addSection: (title?: string) => FormSection
  updateSection: (sectionId: string, changes: Partial<Pick<FormSection, 'title' | 'description'>>) => void
  deleteSection: (sectionId: string, withContents?: boolean) => void
  addStep: (title?: string) => FormStep
  enablePaging: () => void
  renameStep: (stepId: string, title: string) => void
  removeStep: (stepId: string) => void
}

export interface FormStructureEditor extends FormStructureEdits, EditorState, FormStructure {
  selectedField: FormField | undefined
  /** The same functions as at the top level, as one object that never changes: for memoised components. */
  edits: FormStructureEdits
}

/**
 * The structure of a form being edited in memory, with what is selected and shown. Saving it is the host's part.
 * `refuses` is asked before each edit: see `useRefusal`.
 */
export function useFormStructureEditor(refuses = () => false): FormStructureEditor {
  const [edits] = useState(() => createEditor(refuses))
  return useEditedForm(edits)
}

/** The editor behind these functions, for a component that renders with every edit while its parent doesn't. */
export const useEditedForm = (edits: FormStructureEdits): FormStructureEditor =>
  useSyncExternalStore(edits.subscribe, edits.latest)

function createEditor(refuses: () => boolean): FormStructureEdits {
  let state: EditorState = {
    structure: normalizeFormStructure(null),
    selectedFieldId: null,
    currentStepIndex: 0,
    isDirty: false,
  }
  let editor: FormStructureEditor | null = null
  const listeners = new Set<() => void>()

  const become = (changes: Partial<EditorState>) => {
    state = { ...state, ...changes }
    editor = null
    for (const listener of listeners) listener()
  }
  const edit = (change: (structure: FormStructure) => FormStructure, also: Partial<EditorState> = {}) =>
    void (refuses() || become({ structure: change(state.structure), isDirty: true, ...also }))

  /** After the selected question, else at the end of what is shown: an added question must not land out of sight. */
  function usualPlace(structure: FormStructure): FormItemPosition {
    const shown = shownSections(structure, state.currentStepIndex)
    const selected = state.selectedFieldId ? locateFormItem(structure, state.selectedFieldId) : undefined
    const holder = selected?.kind === 'group' ? locateFormItem(structure, selected.groupId) : selected
    const isShown = holder?.kind === 'section' && shown.some((section) => section.id === holder.sectionId)
    return selected && isShown ? { ...selected, index: selected.index + 1 } : endOf(shown.at(-1)!)
  }

  function removeAll(itemIds: string[]) {
    edit((structure) => removeItems(structure, new Set(itemIds)), unselecting(itemIds))
  }

  const unselecting = (gone: string[]): Partial<EditorState> =>
    state.selectedFieldId && gone.includes(state.selectedFieldId) ? { selectedFieldId: null } : {}

  const edits: FormStructureEdits = {
    current: () => state.structure,
    subscribe: (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    latest() {
      const { structure, selectedFieldId } = state
      editor ??= {
        ...edits,
        edits,
        ...state,
        ...structure,
        selectedField: structure.fields.find((field) => field.id === selectedFieldId),
      }
      return editor
    },
    load(structure, { dirty = false } = {}) {
      const isKept = structure.fields.some((field) => field.id === state.selectedFieldId)
      const lastStep = Math.max(0, structure.steps.length - 1)
      become({
        structure,
        selectedFieldId: isKept ? state.selectedFieldId : null,
        currentStepIndex: Math.min(Math.max(0, state.currentStepIndex), lastStep),
        isDirty: dirty,
      })
    },
    markClean: () => become({ isDirty: false }),
    markSaved(sent) {
      const made = new Set(sent.fields.flatMap((field) => (field._newMetric && field.metricId) || []))
      const isUnchanged = state.structure === sent
      const structure = made.size ? withoutPendingMetrics(state.structure, made) : state.structure
      become({ structure, isDirty: isUnchanged ? false : state.isDirty })
    },
    setSelectedFieldId: (selectedFieldId) => become({ selectedFieldId }),
    setCurrentStepIndex: (currentStepIndex) => become({ currentStepIndex }),

    addQuestions(questions, target, group) {
      if (!questions.length) return []
      const before = withShownSection(state.structure, state.currentStepIndex)
      const section = before.sections.find((one) => one.id === target)
      const place = typeof target === 'object' ? target : section ? endOf(section) : usualPlace(before)
      const { structure, added } = insertQuestions(before, questions, place, group)
      const selected = !group && added.length === 1 ? { selectedFieldId: added[0]!.id } : {}
      edit(() => structure, selected)
      return added
    },
    updateField: (fieldId, changes) => edit((structure) => changeField(structure, fieldId, changes)),
    settleOption(fieldId, index) {
      const structure = settleOption(state.structure, fieldId, index)
      if (structure !== state.structure) edit(() => structure)
    },
    deleteField: (fieldId) => removeAll([fieldId]),
    duplicateField(fieldId) {
      const copied = copyField(state.structure, fieldId)
      if (copied) edit(() => copied.structure, { selectedFieldId: copied.copy.id })
      return copied?.copy
    },
    reidentifyField(fieldId, changes) {
      const { structure, id } = renewField(state.structure, fieldId, changes)
      edit(() => structure, state.selectedFieldId === fieldId ? { selectedFieldId: id } : {})
      return id
    },
    moveItem: (itemId, place) => edit((structure) => placeItem(structure, itemId, place)),
    nudgeItem: (itemId, delta) => edit((structure) => moveFormItem(structure, itemId, delta)),
    moveItemToStep(itemId, stepIndex) {
      if (!state.structure.steps[stepIndex]) return
      const before = withShownSection(state.structure, stepIndex)
      edit(() => placeItem(before, itemId, endOf(shownSections(before, stepIndex).at(-1)!)))
    },
    moveSection: (sectionId, beforeId, stepId) =>
      edit((structure) => placeSection(structure, sectionId, beforeId, stepId)),
    nudgeSection: (sectionId, delta) => edit((structure) => nudgeSection(structure, sectionId, delta)),
    deleteGroup(groupId) {
      const group = state.structure.groups.find((one) => one.id === groupId)
      if (group) removeAll([groupId, ...group.fieldIds])
    },
    ungroup: (groupId) => edit((structure) => dissolveGroup(structure, groupId)),

    addSection(title = 'New Section') {
      const { structure, section } = appendSection(state.structure, title, state.currentStepIndex)
      edit(() => structure)
      return section
    },
    updateSection: (sectionId, changes) => edit((structure) => changeSection(structure, sectionId, changes)),
    deleteSection(sectionId, withContents = false) {
      edit((structure) => removeSection(structure, sectionId, withContents))
      const isSelectedLeft = state.structure.fields.some((field) => field.id === state.selectedFieldId)
      if (!isSelectedLeft) become({ selectedFieldId: null })
    },

    addStep(title) {
      const { structure, step } = appendStep(state.structure, title)
      edit(() => structure, { currentStepIndex: structure.steps.length - 1 })
      return step
    },
    enablePaging: () => edit(splitIntoSteps, { currentStepIndex: 0 }),
    renameStep: (stepId, title) => edit((structure) => retitleStep(structure, stepId, title)),
    removeStep: (stepId) => edit((structure) => dropStep(structure, stepId), { currentStepIndex: 0 }),
  }

  return edits
}

const endOf = (section: FormSection): FormItemPosition => ({
  kind: 'section',
  sectionId: section.id,
  index: section.itemIds.length,
})

/** A question needs a section to stand in: an empty form or step gets one without a heading. */
const withShownSection = (structure: FormStructure, stepIndex: number): FormStructure =>
  shownSections(structure, stepIndex).length ? structure : appendSection(structure, '', stepIndex).structure

function withoutPendingMetrics(structure: FormStructure, made: ReadonlySet<string>): FormStructure {
  const fields = structure.fields.map((field) => {
    if (!field._newMetric || !field.metricId || !made.has(field.metricId)) return field
    const { _newMetric: _, ...linked } = field
    return linked
  })
  return { ...structure, fields }
}
