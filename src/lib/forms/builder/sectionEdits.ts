import {
  type FormSection,
  type FormStep,
  type FormStructure,
  formSectionOrder,
  newFormItemId,
  topLevelOrder,
} from '@/lib/forms/structure'
import { removeItems } from './itemEdits'

const newSection = (title: string, itemIds: string[] = []): FormSection => ({
  id: newFormItemId('section'),
  type: 'section',
  title,
  itemIds,
})

/** The step that the builder shows: the last one when the index lies beyond the end. */
export const shownStep = (steps: FormStep[], index: number): FormStep | undefined =>
  steps[Math.min(index, steps.length - 1)]

/** The sections that the builder shows: those of the shown step, or all of a form on one page. */
export function shownSections({ steps, sections }: FormStructure, stepIndex: number): FormSection[] {
  const step = shownStep(steps, stepIndex)
  if (!step) return sections
  return step.sectionIds.flatMap((id) => sections.find((section) => section.id === id) ?? [])
}

/** A form without sections gets its questions into a first one, if it has any. */
function withFirstSection(structure: FormStructure): FormStructure {
  const items = structure.sections.length ? [] : topLevelOrder(structure.fields, structure.groups)
  return items.length ? { ...structure, sections: [newSection('Section 1', items)] } : structure
}

export function appendSection(
  structure: FormStructure,
  title: string,
  stepIndex: number,
): { structure: FormStructure; section: FormSection } {
  const section = newSection(title)
  const before = withFirstSection(structure)
  const sections = [...before.sections, section]
  const madeIds = sections.filter((one) => !structure.sections.includes(one)).map((one) => one.id)
  const step = shownStep(structure.steps, stepIndex)
  const steps = structure.steps.map((one) =>
    one === step ? { ...one, sectionIds: [...one.sectionIds, ...madeIds] } : one,
  )
  return { structure: { ...structure, sections, steps }, section }
}

export function changeSection(
  structure: FormStructure,
  sectionId: string,
  changes: Partial<FormSection>,
): FormStructure {
  const sections = structure.sections.map((section) =>
    section.id === sectionId ? { ...section, ...changes } : section,
  )
  return { ...structure, sections }
}

/**
 * Moves a section before another one, or to the end of a step or of the form.
 * The very structure given when nothing can move.
 */
export function placeSection(
  structure: FormStructure,
  sectionId: string,
  beforeId?: string | null,
  stepId?: string | null,
): FormStructure {
  const { sections, steps } = structure
  const section = sections.find((one) => one.id === sectionId)
  if (!section || sectionId === beforeId) return structure
  if (!steps.length) return { ...structure, sections: movedBefore(sections, section, sections.find(isNamed(beforeId))) }

  const target = beforeId
    ? steps.find((step) => step.sectionIds.includes(beforeId))
    : (steps.find((step) => step.id === stepId) ?? steps.at(-1))
  if (!target) return structure
  return {
    ...structure,
    steps: steps.map((step) => {
      if (step === target) return { ...step, sectionIds: movedBefore(step.sectionIds, sectionId, beforeId) }
      return step.sectionIds.includes(sectionId)
        ? { ...step, sectionIds: step.sectionIds.filter((id) => id !== sectionId) }
        : step
    }),
  }
}

/** Moves a section one place up or down, over the end of its step into the neighbouring one. */
export function nudgeSection(structure: FormStructure, sectionId: string, delta: 1 | -1): FormStructure {
  const order = formSectionOrder(structure)
  const neighbour = order[order.indexOf(sectionId) + delta]
  if (!order.includes(sectionId) || !neighbour) return structure
  if (delta < 0) return placeSection(structure, sectionId, neighbour)
  const { before, stepId } = sectionAfter(structure, neighbour)
  return placeSection(structure, sectionId, before, stepId)
}

/** The section that follows in the same step, or on a form of one page; null after the last one. */
export function sectionAfter(
  structure: FormStructure,
  sectionId: string,
): { before: string | null; stepId: string | undefined } {
  const step = structure.steps.find((one) => one.sectionIds.includes(sectionId))
  const order = step?.sectionIds ?? formSectionOrder(structure)
  const at = order.indexOf(sectionId)
  return { before: (at >= 0 && order[at + 1]) || null, stepId: step?.id }
}

const isNamed = (id: string | null | undefined) => (one: { id: string }) => one.id === id

function movedBefore<Item>(list: Item[], item: Item, before: Item | null | undefined): Item[] {
  const others = list.filter((one) => one !== item)
  const at = before == null ? -1 : others.indexOf(before)
  return at < 0 ? [...others, item] : others.toSpliced(at, 0, item)
}

/** The section that the questions of another one move to when it is deleted: the one before it, else the first left. */
export function receivingSection(structure: FormStructure, sectionId: string): FormSection | undefined {
  const order = formSectionOrder(structure)
  const at = order.indexOf(sectionId)
  const id = at > 0 ? order[at - 1] : order.find((one) => one !== sectionId)
  return structure.sections.find((section) => section.id === id)
}

/** The ids of everything in a section: its questions, its groups and theirs. */
export function sectionContents({ groups }: FormStructure, section: FormSection): string[] {
  const inGroups = groups.filter((group) => section.itemIds.includes(group.id)).flatMap((group) => group.fieldIds)
  return [...section.itemIds, ...inGroups]
}

/** Deletes a section with its questions, or hands these to its neighbour. The only section keeps what it can't hand over. */
export function removeSection(structure: FormStructure, sectionId: string, withContents: boolean): FormStructure {
  const section = structure.sections.find((one) => one.id === sectionId)
  if (!section) return structure
  const receiver = withContents ? undefined : receivingSection(structure, sectionId)
  if (!withContents && !receiver && section.itemIds.length) return structure

  const kept = withContents ? removeItems(structure, new Set(sectionContents(structure, section))) : structure
  const isAbove = receiver && formSectionOrder(structure).indexOf(sectionId) > 0
  return {
    ...kept,
    sections: kept.sections
      .filter((one) => one.id !== sectionId)
      .map((one) => {
        if (one.id !== receiver?.id) return one
        return {
          ...one,
          itemIds: isAbove ? [...one.itemIds, ...section.itemIds] : [...section.itemIds, ...one.itemIds],
        }
      }),
    steps: kept.steps.map((step) =>
      step.sectionIds.includes(sectionId)
        ? { ...step, sectionIds: step.sectionIds.filter((id) => id !== sectionId) }
        : step,
    ),
  }
}

/** A new last step with one empty section. */
export function appendStep(structure: FormStructure, title?: string): { structure: FormStructure; step: FormStep } {
  const section = newSection('New Section')
  const step: FormStep = {
    id: newFormItemId('step'),
    title: title ?? `Step ${structure.steps.length + 1}`,
    sectionIds: [section.id],
  }
  const sections = [...structure.sections, section]
  return { structure: { ...structure, sections, steps: [...structure.steps, step] }, step }
}

/** Puts the whole form into a first step, ready for a second one. */
export function splitIntoSteps(structure: FormStructure): FormStructure {
  const { sections, ...rest } = withFirstSection(structure)
  const step: FormStep = { id: newFormItemId('step'), title: 'Step 1', sectionIds: sections.map((one) => one.id) }
  return { ...rest, sections, steps: [step] }
}

export function retitleStep(structure: FormStructure, stepId: string, title: string): FormStructure {
  return { ...structure, steps: structure.steps.map((step) => (step.id === stepId ? { ...step, title } : step)) }
}

/** Removes a step; its sections join the step before it, those of the first the next. A single step left is no step: the form is one page again. */
export function dropStep(structure: FormStructure, stepId: string): FormStructure {
  const at = structure.steps.findIndex((step) => step.id === stepId)
  const removed = structure.steps[at]
  if (!removed) return structure
  if (structure.steps.length <= 2) return { ...structure, sections: sectionsInOrder(structure), steps: [] }

  const others = structure.steps.filter((step) => step !== removed)
  const heir = Math.max(0, at - 1)
  const steps = others.map((step, index) => {
    if (index !== heir) return step
    const sectionIds =
      at === 0 ? [...removed.sectionIds, ...step.sectionIds] : [...step.sectionIds, ...removed.sectionIds]
    return { ...step, sectionIds }
  })
  return { ...structure, steps }
}

/** The list of sections in the order of the steps, which alone counted while there were any. */
function sectionsInOrder(structure: FormStructure): FormSection[] {
  const order = formSectionOrder(structure)
  const placeOf = ({ id }: FormSection) => (order.includes(id) ? order.indexOf(id) : order.length)
  return structure.sections.toSorted((a, b) => placeOf(a) - placeOf(b))
}
