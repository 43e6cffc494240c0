/*
 * Describes ready-made questions and their shelves twice: as rows with the server's names, and in
 * the form that the app uses. Two mappers lead from the first to the second and replace missing
 * optional values with fixed defaults, so readers needn't tell a missing value from null. Shelves
 * leave the mapper without their questions, which the query in the cache module attaches by
 * category id.
 */
import type { MetricDirection } from '@/lib/daily-data/directions'
import type { FormCategory } from '@/lib/forms/records'
import type { AnswerAlternative, FormFieldOption, SmartCondition } from '@/lib/forms/structure'

/** A shelf of ready-made questions. */
export interface SmartFieldCategory {
  id: string
  slug: string
  nameKey: string
  defaultName: string
  descriptionKey: string | null
  defaultDescription: string | null
  icon: string | null
  /** The kinds of forms that it is offered for. */
  formTypes: FormCategory[]
  isExpandable: boolean
  orderIndex: number
  isSystem: boolean
  /**
   * Not part of the server's row; joined in after both lists are loaded.
   */
  definitions: SmartFieldDefinition[]
}

export interface SmartFieldDefinition {
  id: string
  slug: string
  /**
   * Matches the id of a shelf. A question whose shelf isn't among those loaded appears nowhere.
   */
  categoryId: string
  labelKey: string
  defaultLabel: string
  descriptionKey: string | null
  defaultDescription: string | null
  placeholderKey: string | null
  defaultPlaceholder: string | null
  fieldType: string
  unit: string | null
  /** The organisation's metric that an answer feeds. */
  metricId: string | null
  /** Which answers on a scale are the better ones. */
  direction: MetricDirection
  /** Measured left and right. */
  isBilateral: boolean
  /**
   * An empty object when the server sends none, so its settings can be read without a null check.
   */
  configJson: SmartFieldConfig
  isDefault: boolean
  orderIndex: number
}

/**
 * Each setting is optional, so readers must cope with any of them missing.
 */
export interface SmartFieldConfig {
  options?: FormFieldOption[]
  min?: number
  max?: number
  anchors?: { min?: string; max?: string }
  /** Shows the question only when other library questions are answered so. */
  showIf?: SmartCondition
  requiredWhenShown?: boolean
  allowAttachment?: boolean
  attachmentAccept?: string
  /** Other kinds that the coach may switch the question to. */
  alternatives?: AnswerAlternative[]
  /** The kind of the question stays. */
  locked?: boolean
}

/** As the server names the fields. */
export interface SmartFieldCategoryRow {
  id: string
  slug: string
  name_key: string
  default_name: string
  description_key?: string | null
  default_description?: string | null
  icon?: string | null
  form_types?: FormCategory[] | null
  is_expandable?: boolean
  order_index: number
  is_system: boolean
}

/**
 * The optional properties are the ones for which the mapper below has a default; a new one needs
 * its default there too.
 */
export interface SmartFieldDefinitionRow {
  id: string
  slug: string
  category_id: string
  label_key: string
  default_label: string
  description_key?: string | null
  default_description?: string | null
  placeholder_key?: string | null
  default_placeholder?: string | null
  field_type: string
  unit?: string | null
  metric_id?: string | null
  direction?: MetricDirection
  is_bilateral?: boolean
  config_json?: SmartFieldConfig | null
  is_default?: boolean
  order_index: number
}

/**
 * The return type leaves out the questions, so a mapped shelf isn't complete yet. A row without
 * form types gets an empty list: it shows up when shelves are asked for without a kind of form,
 * but under no particular kind.
 */
export const toSmartFieldCategory = (row: SmartFieldCategoryRow): Omit<SmartFieldCategory, 'definitions'> => ({
  id: row.id,
  slug: row.slug,
  nameKey: row.name_key,
  defaultName: row.default_name,
  descriptionKey: row.description_key ?? null,
  defaultDescription: row.default_description ?? null,
  icon: row.icon ?? null,
  formTypes: row.form_types ?? [],
  isExpandable: row.is_expandable ?? false,
  orderIndex: row.order_index,
  isSystem: row.is_system,
})

/**
 * Just null and undefined are replaced; an empty text or a false stays as sent. A missing
 * direction becomes "neutral", which is also what the direction lookup for questions falls back to
 * when nothing is known. The settings object is passed on as it is, not copied, so changing it
 * would change the row too.
 */
export const toSmartFieldDefinition = (row: SmartFieldDefinitionRow): SmartFieldDefinition => ({
  id: row.id,
  slug: row.slug,
  categoryId: row.category_id,
  labelKey: row.label_key,
  defaultLabel: row.default_label,
  descriptionKey: row.description_key ?? null,
  defaultDescription: row.default_description ?? null,
  placeholderKey: row.placeholder_key ?? null,
  defaultPlaceholder: row.default_placeholder ?? null,
  fieldType: row.field_type,
  unit: row.unit ?? null,
  metricId: row.metric_id ?? null,
  direction: row.direction ?? 'neutral',
  isBilateral: row.is_bilateral ?? false,
  configJson: row.config_json ?? {},
  isDefault: row.is_default ?? false,
  orderIndex: row.order_index,
})
