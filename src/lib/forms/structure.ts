/** A form's questions as stored in `fields_json`: steps hold sections, sections hold questions and groups of them. */
export interface FormStructure {
  /** Every question and text block, in the order they were made. */
  fields: FormField[]
  groups: FormGroup[]
  sections: FormSection[]
  /** Empty when the form is a single page. */
  steps: FormStep[]
}

/** Older forms hold a bare list of fields. */
export type FormContent = FormStructure | FormField[]

export interface FormStep {
  id: string
  title: string
  sectionIds: string[]
}

export interface FormSection {
  id: string
  type: 'section'
  title: string
  description?: string
  /** Ids of fields and groups. */
  itemIds: string[]
}

export interface FormGroup {
  id: string
  type: 'group'
  categorySlug: string
  categoryName: string
  categoryIcon?: string
  categoryDescription?: string
  fieldIds: string[]
}

/** A question, or a block of text (types section, paragraph and heading). */
export interface FormField {
  id: string
  type: string
  label: string
  required?: boolean
  order?: number
  helperText?: string
  placeholder?: string
  labelKey?: string
  helperTextKey?: string
  placeholderKey?: string
  options?: FormFieldOption[]
  validation?: { min?: number; max?: number; minLength?: number; maxLength?: number }
  scaleAnchors?: { min?: string; max?: string }
  unit?: string
  /** Key of the organisation metric that the answer is recorded to. */
  metricId?: string
  /** Whether the answer counts for the day of sending or for the week before; absent: decided automatically. */
  metricPeriod?: 'day' | 'week'
  /** A metric still to be made; never sent to the server. */
  _newMetric?: PendingMetric
  smartFieldSlug?: string
  smartFieldCategorySlug?: string
  conditions?: FieldConditions
  smartCondition?: SmartCondition
  requiredWhenShown?: true
  allowAttachment?: true
  attachmentAccept?: string
  alternatives?: AnswerAlternative[]
  progressPhotosConfig?: { poseIds?: string[]; poses?: { poseId: string }[] }
  /** Older forms: only the number of slots counts. */
  photoSlots?: unknown[]
  videoConfig?: { maxVideos: number; maxDurationSeconds: number; instructions?: string }
  voiceNoteConfig?: { maxDurationMinutes: number; instructions?: string }
  headingLevel?: 1 | 2
}

export interface FormFieldOption {
  label: string
  /** What is stored as the answer; unique within the question. */
  value: string
  score?: number
  /** Choosing this option clears the others, like "None of the above". */
  exclusive?: true
}

export type ConditionOperator = 'equals' | 'not_equals' | 'greater_than' | 'less_than' | 'contains'

export interface FieldConditions {
  show_if: { fieldId: string; operator: ConditionOperator; value: unknown }[]
  logic: 'and' | 'or'
}

export interface SmartCondition {
  slugs: string[]
  operator: ConditionOperator
  value: unknown
  logic?: 'and' | 'or'
}

export interface AnswerAlternative {
  type: string
  options?: FormFieldOption[]
  min?: number
  max?: number
  anchors?: { min?: string; max?: string }
  unit?: string
}

export interface PendingMetric {
  name: string
  unit: string
  input_type: 'number' | 'scale' | 'select' | 'boolean'
  min_value?: number
  max_value?: number
}

/** A place in a section or in a group. Moves and insertions take it as their target. */
export type FormItemPosition =
  { kind: 'section'; sectionId: string; index: number } | { kind: 'group'; groupId: string; index: number }

const EMPTY_STRUCTURE: FormStructure = { fields: [], groups: [], sections: [], steps: [] }

const listOf = <Item>(value: Item[] | undefined): Item[] => (Array.isArray(value) ? value : [])

/** Each with a list of ids, also where a stored one has none; untouched ones stay the same objects. */
const withList = <Key extends string, Item extends Record<Key, string[]>>(
  items: Item[] | undefined,
  key: Key,
): Item[] => listOf(items).map((item) => (Array.isArray(item[key]) ? item : { ...item, [key]: [] }))

/** Any stored content as a complete structure, in which every question stands in a section and every section in a step. */
export function normalizeFormStructure(
  content: FormContent | Partial<FormStructure> | null | undefined,
): FormStructure {
  const stored: Partial<FormStructure> = Array.isArray(content) ? { fields: content } : (content ?? {})
  const fields = listOf(stored.fields)
  const groups = withList(stored.groups, 'fieldIds')
  const sections = withList(stored.sections, 'itemIds')
  const steps = withList(stored.steps, 'sectionIds')
  if (!fields.length && !groups.length && !sections.length) return { ...EMPTY_STRUCTURE }

  const topLevel = topLevelOrder(fields, groups)
  if (!sections.length) {
    const only: FormSection = { id: 'section_main', type: 'section', title: '', itemIds: topLevel }
    return inSteps({ fields, groups, sections: [only], steps })
  }
  const placed = new Set(sections.flatMap((section) => section.itemIds))
  const stray = topLevel.filter((id) => !placed.has(id))
  // A step may still name a section that is gone.
  const first = formSectionOrder({ sections, steps }).find((id) => sections.some((section) => section.id === id))
  const adopting = stray.length
    ? sections.map((section) =>
        section.id === (first ?? sections[0]?.id) ? { ...section, itemIds: [...stray, ...section.itemIds] } : section,
      )
    : sections
  return inSteps({ fields, groups, sections: adopting, steps })
}

/** Sections that no step lists would never be shown: they join the last step. */
function inSteps(structure: FormStructure): FormStructure {
  const { sections, steps } = structure
  const listed = new Set(steps.flatMap((step) => step.sectionIds))
  const unlisted = sections.map((section) => section.id).filter((id) => !listed.has(id))
  if (!steps.length || !unlisted.length) return structure
  const last = steps.length - 1
  return {
    ...structure,
    steps: steps.map((step, at) => (at === last ? { ...step, sectionIds: [...step.sectionIds, ...unlisted] } : step)),
  }
}

/** The questions outside groups and the groups of a form without sections, as the client meets them. */
export function topLevelOrder(fields: FormField[], groups: FormGroup[]): string[] {
  const grouped = new Set(groups.flatMap((group) => group.fieldIds))
  const loose = fields.filter((field) => !grouped.has(field.id))
  const orderOf = (item: FormField | FormGroup) => ('fieldIds' in item ? 0 : (item.order ?? 0))
  return [...loose, ...groups].toSorted((a, b) => orderOf(a) - orderOf(b)).map((item) => item.id)
}

/** The ids of the sections in the order the client meets them. */
export function formSectionOrder({ sections, steps }: Pick<FormStructure, 'sections' | 'steps'>): string[] {
  const listed = steps.flatMap((step) => step.sectionIds)
  return listed.length ? listed : sections.map((section) => section.id)
}

/** Where a question or a group stands. */
export function locateFormItem(structure: FormStructure, itemId: string): FormItemPosition | undefined {
  for (const group of structure.groups) {
    const index = group.fieldIds.indexOf(itemId)
    if (index >= 0) return { kind: 'group', groupId: group.id, index }
  }
  for (const section of structure.sections) {
    const index = section.itemIds.indexOf(itemId)
    if (index >= 0) return { kind: 'section', sectionId: section.id, index }
  }
}

let idsMade = 0

/** An id for something new in a form. The prefix says what it is: field, group, section or step. */
export function newFormItemId(prefix = 'item'): string {
  idsMade += 1
  return `${prefix}_${Date.now()}_${idsMade}_${Math.random().toString(36).slice(2, 8)}`
}
