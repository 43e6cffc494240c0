import { LAYOUT_FIELD_TYPES } from './fieldOrder'
import type { FormField, FormFieldOption } from './structure'

/** What the builder calls a question's type. Several stored types can be one kind. */
export type FieldKind =
  | 'short_text'
  | 'long_text'
  | 'number'
  | 'scale'
  | 'single_choice'
  | 'multiple_choice'
  | 'yes_no'
  | 'date'
  | 'time'
  | MediaKind
  | 'email'
  | 'phone'

export type MediaKind = 'photo' | 'progress_photos' | 'video' | 'voice_note' | 'file'

/** A question still without id and place. */
export type NewFormField = Partial<FormField>

export interface FieldKindEntry {
  kind: FieldKind
  label: string
  icon: string
  media?: true
  /** A new question of this kind, never a shared object. */
  create: () => NewFormField
}

export const SCALE_DEFAULTS = { min: 1, max: 10 }
export const SLIDER_DEFAULTS = { min: 0, max: 100 }

export const YES_NO_OPTIONS: readonly FormFieldOption[] = [
  { label: 'Yes', value: 'yes', score: 1 },
  { label: 'No', value: 'no', score: 0 },
]

export const newYesNoOptions = (): FormFieldOption[] => YES_NO_OPTIONS.map((option) => ({ ...option }))

export const newChoiceOptions = (): FormFieldOption[] => [
  { label: 'Option 1', value: 'option-1' },
  { label: 'Option 2', value: 'option-2' },
]

export const FIELD_KINDS: readonly FieldKindEntry[] = [
  { kind: 'short_text', label: 'Short text', icon: 'Type', create: () => ({ type: 'text', label: '' }) },
  { kind: 'long_text', label: 'Long text', icon: 'AlignLeft', create: () => ({ type: 'textarea', label: '' }) },
  { kind: 'number', label: 'Number', icon: 'Hash', create: () => ({ type: 'number', label: '' }) },
  {
    kind: 'scale',
    label: 'Scale',
    icon: 'Sliders',
    create: () => ({ type: 'scale', label: '', validation: { ...SCALE_DEFAULTS } }),
  },
  {
    kind: 'single_choice',
    label: 'Single choice',
    icon: 'ListChecks',
    create: () => ({ type: 'radio', label: '', options: newChoiceOptions() }),
  },
  {
    kind: 'multiple_choice',
    label: 'Multiple choice',
    icon: 'ListTodo',
    create: () => ({ type: 'checkbox', label: '', options: newChoiceOptions() }),
  },
  {
    kind: 'yes_no',
    label: 'Yes / No',
    icon: 'ToggleLeft',
    create: () => ({ type: 'radio', label: '', options: newYesNoOptions() }),
  },
  { kind: 'date', label: 'Date', icon: 'Calendar', create: () => ({ type: 'date', label: '' }) },
  { kind: 'time', label: 'Time', icon: 'Clock', create: () => ({ type: 'time', label: '' }) },
]

export const MEDIA_FIELD_KINDS: readonly FieldKindEntry[] = [
  { kind: 'photo', label: 'Photo', icon: 'Camera', media: true, create: () => ({ type: 'photo', label: 'Photo' }) },
  {
    kind: 'progress_photos',
    label: 'Progress photos',
    icon: 'Images',
    media: true,
    create: () => ({ type: 'progress_photos', label: 'Progress Photos' }),
  },
  {
    kind: 'video',
    label: 'Video',
    icon: 'Video',
    media: true,
    create: () => ({
      type: 'form_video',
      label: 'Video Upload',
      videoConfig: { maxVideos: 3, maxDurationSeconds: 60 },
    }),
  },
  {
    kind: 'voice_note',
    label: 'Voice note',
    icon: 'Mic',
    media: true,
    create: () => ({ type: 'voice_note', label: 'Voice Note', voiceNoteConfig: { maxDurationMinutes: 2 } }),
  },
  {
    kind: 'file',
    label: 'File',
    icon: 'Paperclip',
    media: true,
    create: () => ({ type: 'file', label: 'File Upload' }),
  },
]

export const FIELD_KIND_LABELS = {
  ...Object.fromEntries([...FIELD_KINDS, ...MEDIA_FIELD_KINDS].map(({ kind, label }) => [kind, label])),
  email: 'Email',
  phone: 'Phone',
} as Record<FieldKind, string>

/** "Short text"; nothing for what is no kind. */
export const fieldKindLabel = (kind: string | null | undefined): string | undefined =>
  kind && Object.hasOwn(FIELD_KIND_LABELS, kind) ? FIELD_KIND_LABELS[kind as FieldKind] : undefined

/** The kinds whose answers can be recorded to a metric. */
export const METRIC_QUESTION_KINDS: readonly FieldKind[] = ['number', 'scale', 'single_choice', 'yes_no']

const KIND_OF_TYPE = new Map<string, FieldKind>([
  ['text', 'short_text'],
  ['textarea', 'long_text'],
  ['number', 'number'],
  ['scale', 'scale'],
  ['slider', 'scale'],
  ['radio', 'single_choice'],
  ['select', 'single_choice'],
  ['checkbox', 'multiple_choice'],
  ['multiselect', 'multiple_choice'],
  ['date', 'date'],
  ['time', 'time'],
  ['photo', 'photo'],
  ['progress_photos', 'progress_photos'],
  ['form_video', 'video'],
  ['voice_note', 'voice_note'],
  ['file', 'file'],
  ['email', 'email'],
  ['phone', 'phone'],
])

type Question = Pick<FormField, 'type' | 'options'>

/** Nothing for a heading, a text block and an unknown type. */
export const fieldKindOfQuestion = (field: Question): FieldKind | undefined =>
  isYesNoField(field) ? 'yes_no' : KIND_OF_TYPE.get(field.type)

const TYPE_OF_KIND: Record<FieldKind, string> = {
  short_text: 'text',
  long_text: 'textarea',
  number: 'number',
  scale: 'scale',
  single_choice: 'radio',
  multiple_choice: 'checkbox',
  yes_no: 'radio',
  date: 'date',
  time: 'time',
  photo: 'photo',
  progress_photos: 'progress_photos',
  video: 'form_video',
  voice_note: 'voice_note',
  file: 'file',
  email: 'email',
  phone: 'phone',
}

/** The other look of a kind, which a question keeps: a slider stays one. */
const VARIANT_OF_KIND: Partial<Record<FieldKind, string>> = {
  scale: 'slider',
  single_choice: 'select',
  multiple_choice: 'multiselect',
}

export const questionTypeOfKind = (kind: FieldKind, currentType?: string): string =>
  currentType !== undefined && VARIANT_OF_KIND[kind] === currentType ? currentType : TYPE_OF_KIND[kind]

export function isYesNoField({ type, options }: Question): boolean {
  if (type !== 'radio' && type !== 'select') return false
  const values = (options ?? []).map((option) => option.value).sort()
  return values.length === 2 && values[0] === 'no' && values[1] === 'yes'
}

/** A heading, a text block or an older form's section title: no question. */
export const isLayoutBlock = ({ type }: Pick<FormField, 'type'>): boolean => LAYOUT_FIELD_TYPES.includes(type)

/** The label of a text block until it has a content of its own. */
export const TEXT_BLOCK_LABEL = 'Text Block'

/** What a text block says. */
export const fieldHelperText = ({ helperText, label }: Pick<FormField, 'helperText' | 'label'>): string =>
  helperText ?? (label === TEXT_BLOCK_LABEL ? '' : (label ?? ''))

/** The poses that a progress photo question asks for, also from its older shape. */
export function progressPhotoPoses(config: FormField['progressPhotosConfig'] | null): { poseIds: string[] } {
  if (Array.isArray(config?.poseIds)) return { poseIds: config.poseIds }
  return { poseIds: Array.isArray(config?.poses) ? config.poses.map((pose) => pose.poseId) : [] }
}

/** The key, or the first of "key-2", "key-3"… that is free. */
export function uniqueKey(key: string, taken: readonly string[]): string {
  let candidate = key
  for (let count = 2; taken.includes(candidate); count += 1) candidate = `${key}-${count}`
  return candidate
}
