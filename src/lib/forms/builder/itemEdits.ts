import { fieldHelperText, type NewFormField } from '@/lib/forms/questionKinds'
import {
  type FieldConditions,
  type FormField,
  type FormGroup,
  type FormItemPosition,
  type FormSection,
  type FormStructure,
  formSectionOrder,
  locateFormItem,
  newFormItemId,
} from '@/lib/forms/structure'
import { newMetricFromQuestion, newMetricKey } from './metricLink'

/** What a group of questions is called and where it comes from. */
export interface NewGroupInfo {
  categorySlug: string
  name: string
  icon?: string | null
  description?: string | null
}

/** Inserts ids at a place, within its bounds. The structure itself when there is no such group or section. */
function insertAt(structure: FormStructure, target: FormItemPosition, ids: string[]): FormStructure {
  const inserted = (list: string[]) => list.toSpliced(Math.max(0, target.index), 0, ...ids)
  if (target.kind === 'group') {
    if (!structure.groups.some((group) => group.id === target.groupId)) return structure
    const groups = structure.groups.map((group) =>
      group.id === target.groupId ? { ...group, fieldIds: inserted(group.fieldIds) } : group,
    )
    return { ...structure, groups }
  }
  if (!structure.sections.some((section) => section.id === target.sectionId)) return structure
  const sections = structure.sections.map((section) =>
    section.id === target.sectionId ? { ...section, itemIds: inserted(section.itemIds) } : section,
  )
  return { ...structure, sections }
}

/** Takes items out of every group and section, and with them the groups that this leaves empty. */
function takeOut(structure: FormStructure, itemIds: ReadonlySet<string>): FormStructure {
  const gone = new Set(itemIds)
  const groups: FormGroup[] = []
  for (const group of structure.groups) {
    const fieldIds = without(group.fieldIds, itemIds)
    if (fieldIds.length) groups.push(fieldIds === group.fieldIds ? group : { ...group, fieldIds })
    else gone.add(group.id)
  }
  const sections = structure.sections.map((section) => {
    const itemIds = without(section.itemIds, gone)
    return itemIds === section.itemIds ? section : { ...section, itemIds }
  })
  return { ...structure, groups, sections }
}

/** The list itself when it holds none of the ids. */
const without = (list: string[], ids: ReadonlySet<string>) =>
  list.some((id) => ids.has(id)) ? list.filter((id) => !ids.has(id)) : list

/** Never an id: it keeps the place of an item on the move. */
const PLACEHOLDER = ''

/** Moves a question or a group to a place as it is now, before the item leaves its own. */
export function placeItem(structure: FormStructure, itemId: string, place: FormItemPosition): FormStructure {
  const isGroup = structure.groups.some((group) => group.id === itemId)
  const target = isGroup ? besideGroup(structure, place) : place
  if (target.kind === 'group') {
    const group = structure.groups.find((one) => one.id === target.groupId)
    if (target.groupId === itemId || !group || (group.fieldIds.length === 1 && group.fieldIds[0] === itemId)) {
      return structure
    }
  }
  const reserved = insertAt(structure, target, [PLACEHOLDER])
  if (reserved === structure) return structure
  const left = takeOut(reserved, new Set([itemId]))
  const settled = (list: string[]) =>
    list.includes(PLACEHOLDER) ? list.map((id) => (id === PLACEHOLDER ? itemId : id)) : list
  return {
    ...left,
    groups: left.groups.map((group) => changedList(group, 'fieldIds', settled)),
    sections: left.sections.map((section) => changedList(section, 'itemIds', settled)),
  }
}

function changedList<Key extends string, Item extends Record<Key, string[]>>(
  item: Item,
  key: Key,
  change: (list: string[]) => string[],
): Item {
  const list = change(item[key])
  return list === item[key] ? item : { ...item, [key]: list }
}

/** Groups never hold groups: a place inside one becomes the place before or after it, whichever is nearer. */
function besideGroup(structure: FormStructure, target: FormItemPosition): FormItemPosition {
  if (target.kind !== 'group') return target
  const place = locateFormItem(structure, target.groupId)
  if (place?.kind !== 'section') return target
  const size = structure.groups.find((group) => group.id === target.groupId)?.fieldIds.length ?? 0
  return target.index >= Math.ceil(size / 2) ? { ...place, index: place.index + 1 } : place
}

/**
 * Moves an item one place up (-1) or down (1), out of its group or into the neighbouring section at an end.
 * The very structure given when it can't move.
 */
export function moveFormItem(structure: FormStructure, itemId: string, delta: 1 | -1): FormStructure {
  const place = locateFormItem(structure, itemId)
  if (!place) return structure
  const list =
    place.kind === 'group'
      ? structure.groups.find((group) => group.id === place.groupId)?.fieldIds
      : structure.sections.find((section) => section.id === place.sectionId)?.itemIds
  const next = place.index + delta
  // The item still holds its own place while the target is counted.
  if (next >= 0 && next < (list?.length ?? 0)) {
    return placeItem(structure, itemId, { ...place, index: delta > 0 ? next + 1 : next })
  }

  if (place.kind === 'group') {
    const group = locateFormItem(structure, place.groupId)
    if (group?.kind !== 'section') return structure
    return placeItem(structure, itemId, delta > 0 ? { ...group, index: group.index + 1 } : group)
  }
  const neighbour = neighbourSection(structure, place.sectionId, delta)
  if (!neighbour) return structure
  const index = delta > 0 ? 0 : neighbour.itemIds.length
  return placeItem(structure, itemId, { kind: 'section', sectionId: neighbour.id, index })
}

function neighbourSection(structure: FormStructure, sectionId: string, delta: 1 | -1): FormSection | undefined {
  const order = formSectionOrder(structure)
  const at = order.indexOf(sectionId)
  return at < 0 ? undefined : structure.sections.find((section) => section.id === order[at + delta])
}

/** Inserts new questions at a place, loose or as a new group. */
export function insertQuestions(
  structure: FormStructure,
  questions: NewFormField[],
  target: FormItemPosition,
  info?: NewGroupInfo,
): { structure: FormStructure; added: FormField[] } {
  const added = questions.map((question, index): FormField => {
    const label = question.label ?? 'New Field'
    const order = structure.fields.length + index
    return { type: 'text', required: false, order, ...question, id: newFormItemId('field'), label }
  })
  const ids = added.map((field) => field.id)
  const grown = { ...structure, fields: [...structure.fields, ...added] }
  if (!info) return { structure: insertAt(grown, target, ids), added }

  const group: FormGroup = {
    id: newFormItemId('group'),
    type: 'group',
    categorySlug: info.categorySlug,
    categoryName: info.name,
    fieldIds: ids,
    ...(info.icon && { categoryIcon: info.icon }),
    ...(info.description && { categoryDescription: info.description }),
  }
  const holder = target.kind === 'group' ? locateFormItem(structure, target.groupId) : undefined
  const place = holder?.kind === 'section' ? { ...holder, index: holder.index + 1 } : target
  return { structure: insertAt({ ...grown, groups: [...grown.groups, group] }, place, [group.id]), added }
}

/** Merges changes into one question. A change to nothing removes the property. */
export function changeField(structure: FormStructure, fieldId: string, changes: Partial<FormField>): FormStructure {
  const fields = structure.fields.map((field) => (field.id === fieldId ? mergedField(field, changes) : field))
  return { ...structure, fields }
}

function mergedField(field: FormField, changes: Partial<FormField>): FormField {
  const merged = Object.entries({ ...field, ...changes }).filter(([, value]) => value !== undefined)
  return Object.fromEntries(merged) as unknown as FormField
}

/** Removes questions, groups and every rule that waits for one of their answers: it could never hold again. */
export function removeItems(structure: FormStructure, itemIds: ReadonlySet<string>): FormStructure {
  const left = takeOut(structure, itemIds)
  const fields = left.fields
    .filter((field) => !itemIds.has(field.id))
    .map((field) => changeRules(field, (rules) => rules.filter((rule) => !itemIds.has(rule.fieldId))))
  return { ...left, fields, groups: left.groups.filter((group) => !itemIds.has(group.id)) }
}

/** The question with other rules on when it shows; itself when they stay as they are. */
export function changeRules(
  field: FormField,
  change: (rules: FieldConditions['show_if']) => FieldConditions['show_if'],
): FormField {
  const rules = field.conditions?.show_if
  if (!field.conditions || !rules?.length) return field
  const next = change(rules)
  if (next.length === rules.length && next.every((rule, at) => rule === rules[at])) return field
  if (next.length) return { ...field, conditions: { ...field.conditions, show_if: next } }
  const { conditions: _, ...unconditional } = field
  return unconditional
}

/** A copy right after the question; nothing when it has no place in the form. */
export function copyField(
  structure: FormStructure,
  fieldId: string,
): { structure: FormStructure; copy: FormField } | undefined {
  const field = structure.fields.find((one) => one.id === fieldId)
  const place = locateFormItem(structure, fieldId)
  if (!field || !place) return undefined
  const copy: FormField = { ...field, id: newFormItemId('field'), order: structure.fields.length }
  // The content of a text block can be its label, which the client would then read with "(Copy)".
  if (field.type === 'paragraph') copy.helperText = fieldHelperText(field)
  else if (field.label.trim()) copy.label = `${field.label} (Copy)`
  // A metric belongs to one question. Of two that fed it only the last answer would be kept.
  if (field._newMetric) {
    copy.metricId = newMetricKey()
    copy._newMetric = newMetricFromQuestion(copy)
  } else delete copy.metricId
  const grown = { ...structure, fields: [...structure.fields, copy] }
  return { structure: insertAt(grown, { ...place, index: place.index + 1 }, [copy.id]), copy }
}

/** Gives a question a new id, and so a new column of answers, wherever the form names it. */
export function renewField(
  structure: FormStructure,
  fieldId: string,
  changes: Partial<FormField> = {},
): { structure: FormStructure; id: string } {
  const id = newFormItemId('field')
  const renamed = (list: string[]) => (list.includes(fieldId) ? list.map((one) => (one === fieldId ? id : one)) : list)
  const fields = structure.fields.map((field) => {
    const one = changeRules(field, (rules) =>
      rules.map((rule) => (rule.fieldId === fieldId ? { ...rule, fieldId: id } : rule)),
    )
    return one.id === fieldId ? mergedField(one, { ...changes, id }) : one
  })
  const groups = structure.groups.map((group) => changedList(group, 'fieldIds', renamed))
  const sections = structure.sections.map((section) => changedList(section, 'itemIds', renamed))
  return { structure: { ...structure, fields, groups, sections }, id }
}

/** Puts a group's questions where the group stood. */
export function dissolveGroup(structure: FormStructure, groupId: string): FormStructure {
  const group = structure.groups.find((one) => one.id === groupId)
  if (!group) return structure
  const opened = (list: string[]) =>
    list.includes(groupId) ? list.flatMap((id) => (id === groupId ? group.fieldIds : id)) : list
  return {
    ...structure,
    groups: structure.groups.filter((one) => one !== group),
    sections: structure.sections.map((section) => changedList(section, 'itemIds', opened)),
  }
}
