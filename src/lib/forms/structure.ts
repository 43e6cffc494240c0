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
