import type { FormContent, FormField, FormStructure } from './structure'

/** Field types that are blocks of text, not questions. */
export const LAYOUT_FIELD_TYPES = ['section', 'paragraph', 'heading']

/** A titled part of a form with its questions, as answers are shown. */
export interface FormDisplayPart {
  title?: string
  description?: string
  fields: FormField[]
}

/** As stored: older forms lack some of the lists. */
type StoredStructure = Partial<FormStructure>

const isLayout = (field: FormField) => LAYOUT_FIELD_TYPES.includes(field.type)

/** The ids of a form's questions as the client meets them; none for a bare list, whose order is its own. */
export function orderedFieldIds(content: FormContent | null | undefined): string[] {
  if (!content || Array.isArray(content)) return []
  const structure: StoredStructure = content
  if (structure.sections?.length)
    return sectionsInOrder(structure).flatMap((section) => itemFieldIds(structure, section))

  const groups = structure.groups ?? []
  const grouped = new Set(groups.flatMap((group) => group.fieldIds ?? []))
  const loose = (structure.fields ?? []).filter((field) => !grouped.has(field.id))
  return [
    ...loose.map((field) => ({ order: field.order ?? 0, ids: [field.id] })),
    ...groups.map((group) => ({ order: (group as { order?: number }).order ?? 0, ids: group.fieldIds ?? [] })),
  ]
    .sort((a, b) => a.order - b.order)
    .flatMap((entry) => entry.ids)
}

/** The parts of a form. A question that no section lists still shows, in a last part without title. */
export function formSectionsOf(content: FormContent | null | undefined): FormDisplayPart[] {
  if (!content) return []
  if (Array.isArray(content)) return partsOfList(content)
  const structure: StoredStructure = content
  const fields = structure.fields ?? []
  if (!structure.sections?.length) return partsOfList(fields)

  const fieldById = new Map(fields.map((field) => [field.id, field]))
  const placed = new Set<string>()
  const parts: FormDisplayPart[] = []
  for (const section of sectionsInOrder(structure)) {
    const ids = itemFieldIds(structure, section)
    for (const id of ids) placed.add(id)
    const questions = ids.flatMap((id) => fieldById.get(id) ?? []).filter((field) => !isLayout(field))
    if (questions.length) parts.push({ title: section.title, description: section.description, fields: questions })
  }
  const rest = fields.filter((field) => !placed.has(field.id) && !isLayout(field))
  return rest.length ? [...parts, { fields: rest }] : parts
}

/** In a bare list a field of type "section" begins a part. */
function partsOfList(fields: FormField[]): FormDisplayPart[] {
  const parts: FormDisplayPart[] = [{ fields: [] }]
  for (const field of fields) {
    if (field.type === 'section') parts.push({ title: field.label, description: field.helperText, fields: [] })
    else if (!isLayout(field)) parts.at(-1)?.fields.push(field)
  }
  return parts.filter((part) => part.fields.length || part.title)
}

function sectionsInOrder({ sections = [], steps }: StoredStructure) {
  const listed = (steps ?? []).flatMap((step) => step.sectionIds ?? [])
  if (!listed.length) return sections
  return listed.flatMap((id) => sections.find((section) => section.id === id) ?? [])
}

function itemFieldIds({ groups = [] }: StoredStructure, section: { itemIds?: string[] }): string[] {
  return (section.itemIds ?? []).flatMap((id) => {
    const group = groups.find((one) => one.id === id)
    return group ? (group.fieldIds ?? []) : [id]
  })
}
