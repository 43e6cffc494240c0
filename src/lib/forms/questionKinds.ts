import { lookUp } from '@/lib/base/objects'
import { LAYOUT_FIELD_TYPES } from './fieldOrder'
import type { FormField, FormFieldOption, PendingMetric } from './structure'

/** A question still without id and place. */
export type NewFormField = Partial<FormField>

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

interface KindMeaning {
  label: string
  icon: string
  /** As which it is stored. A new question gets the first; one that has another keeps it: a slider stays one. */
  types: readonly [string, ...string[]]
  /** What the client does: type, choose, or give something to look at. */
  answer: 'text' | 'number' | 'range' | 'choice' | 'moment' | 'media'
  /** Where the builder offers it; some come with the question library alone. */
  offered?: 'question' | 'media'
  /** What a metric that it feeds takes; without it the answer feeds none. */
  metric?: PendingMetric['input_type']
  /** What a new question begins with, never a shared object. */
  create?: () => NewFormField
}

/** The palette's "Your own question" and "Media". */
const OWN = { offered: 'question' } as const
const MEDIA = { offered: 'media', answer: 'media' } as const

/** What the builder calls a question's type, in the order in which it offers them. */
const QUESTION_KINDS = {
  short_text: { ...OWN, label: 'Short text', icon: 'Type', types: ['text'], answer: 'text' },
  long_text: { ...OWN, label: 'Long text', icon: 'AlignLeft', types: ['textarea'], answer: 'text' },
  number: { ...OWN, label: 'Number', icon: 'Hash', types: ['number'], answer: 'number', metric: 'number' },
  scale: {
    ...OWN,
    label: 'Scale',
    icon: 'Sliders',
    types: ['scale', 'slider'],
    answer: 'range',
    metric: 'scale',
    create: () => ({ validation: { ...SCALE_DEFAULTS } }),
  },
  single_choice: {
    ...OWN,
    label: 'Single choice',
    icon: 'ListChecks',
    types: ['radio', 'select'],
    answer: 'choice',
    metric: 'select',
    create: () => ({ options: newChoiceOptions() }),
  },
  multiple_choice: {
    ...OWN,
    label: 'Multiple choice',
    icon: 'ListTodo',
    types: ['checkbox', 'multiselect'],
    answer: 'choice',
    create: () => ({ options: newChoiceOptions() }),
  },
  yes_no: {
    ...OWN,
    label: 'Yes / No',
    icon: 'ToggleLeft',
    types: ['radio'],
    answer: 'choice',
    metric: 'boolean',
    create: () => ({ options: newYesNoOptions() }),
  },
  date: { ...OWN, label: 'Date', icon: 'Calendar', types: ['date'], answer: 'moment' },
  time: { ...OWN, label: 'Time', icon: 'Clock', types: ['time'], answer: 'moment' },
  photo: { ...MEDIA, label: 'Photo', icon: 'Camera', types: ['photo'], create: () => ({ label: 'Photo' }) },
  progress_photos: {
    ...MEDIA,
    label: 'Progress photos',
    icon: 'Images',
    types: ['progress_photos'],
    create: () => ({ label: 'Progress Photos' }),
  },
  video: {
    ...MEDIA,
    label: 'Video',
    icon: 'Video',
    types: ['form_video'],
    create: () => ({ label: 'Video Upload', videoConfig: { maxVideos: 3, maxDurationSeconds: 60 } }),
  },
  voice_note: {
    ...MEDIA,
    label: 'Voice note',
    icon: 'Mic',
    types: ['voice_note'],
    create: () => ({ label: 'Voice Note', voiceNoteConfig: { maxDurationMinutes: 2 } }),
  },
  file: { ...MEDIA, label: 'File', icon: 'Paperclip', types: ['file'], create: () => ({ label: 'File Upload' }) },
  email: { label: 'Email', icon: 'Mail', types: ['email'], answer: 'text' },
  phone: { label: 'Phone', icon: 'Phone', types: ['phone'], answer: 'text' },
} as const satisfies Record<string, KindMeaning>

export type FieldKind = keyof typeof QUESTION_KINDS
export type FieldKindIcon = (typeof QUESTION_KINDS)[FieldKind]['icon']

const MEANINGS: Record<FieldKind, KindMeaning> = QUESTION_KINDS
const kindsWhere = (holds: (meaning: KindMeaning) => unknown) =>
  (Object.keys(MEANINGS) as FieldKind[]).filter((kind) => holds(MEANINGS[kind]))

const entriesOf = (place: KindMeaning['offered']) =>
  kindsWhere(({ offered }) => offered === place).map((kind) => {
    const { label, icon, types, create } = MEANINGS[kind]
    const newQuestion = (): NewFormField => ({ type: types[0], label: '', ...create?.() })
    return { kind, label, icon, ...(place === 'media' && { media: true }), create: newQuestion }
  })
export const FIELD_KINDS = entriesOf('question')
export const MEDIA_FIELD_KINDS = entriesOf('media')

export const TEXT_KINDS = kindsWhere(({ answer, offered }) => answer === 'text' && offered)
export const CHOICE_KINDS = kindsWhere(({ answer }) => answer === 'choice')
/** Their answer type stays what it is. */
export const FIXED_ANSWER_KINDS = kindsWhere(({ offered }) => offered !== 'question')
export const fieldKindIcon = (kind: FieldKind) => QUESTION_KINDS[kind].icon
export const metricInputOf = (kind: FieldKind) => MEANINGS[kind].metric
/** The kinds whose answers can be recorded to a metric. */
export const METRIC_QUESTION_KINDS = kindsWhere(({ metric }) => metric)

const typesOf = (...answers: KindMeaning['answer'][]): readonly string[] =>
  kindsWhere(({ answer }) => answers.includes(answer)).flatMap((kind) => MEANINGS[kind].types)
export const TEXT_FIELD_TYPES = typesOf('text')
export const CHOICE_FIELD_TYPES = typesOf('choice')
export const NUMERIC_FIELD_TYPES = typesOf('number', 'range')
export const MEDIA_FIELD_TYPES = typesOf('media')
/** Whose empty input can show an example. */
export const PLACEHOLDER_TYPES = [...typesOf('text', 'number', 'moment'), 'select']

export const FIELD_KIND_LABELS: Record<string, string> = Object.fromEntries(
  kindsWhere(() => true).map((kind) => [kind, MEANINGS[kind].label]),
)
/** "Short text"; nothing for what is no kind. */
export const fieldKindLabel = (kind: string | null | undefined) => lookUp(FIELD_KIND_LABELS, kind ?? '')

type Question = Pick<FormField, 'type' | 'options'>

/** Nothing for a heading, a text block and an unknown type. */
export const fieldKindOfQuestion = (field: Question): FieldKind | undefined =>
  isYesNoField(field) ? 'yes_no' : kindsWhere(({ types }) => types.includes(field.type))[0]

export const questionTypeOfKind = (kind: FieldKind, currentType = ''): string =>
  MEANINGS[kind].types.includes(currentType) ? currentType : MEANINGS[kind].types[0]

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
