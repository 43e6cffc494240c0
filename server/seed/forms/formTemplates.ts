/*
 * Holds the form templates as plain data, put together from small builders for each type of
 * question. A builder looks up its label in the question library and adds the slugs found there,
 * so the wording of a label decides whether a question is linked. Most forms are a flat list of
 * fields wrapped into one section, while the in-depth form is written as nested steps and then
 * flattened into the lists that a form structure needs. The seeded answers refer to the field ids
 * and option values set here, so changing one means changing those answers too.
 */
import type { FormField, FormGroup, FormSection, FormStructure } from '@/lib/forms/structure'
import { QUESTION_LIBRARY } from '../../rooms/forms/questionLibrary'

/** Where the question library holds a question: the builder's list marks it as in the form by that. */
const libraryPlaces = new Map(
  Object.entries(QUESTION_LIBRARY)
    .flatMap(([smartFieldCategorySlug, { questions }]) =>
      questions.split('\n').map((line) => {
        // A library line is a slug and a label with a spaced bar between them. The label becomes
        // the key, so a lookup succeeds only with the exact wording.
        const [smartFieldSlug, label] = line.split(' | ')
        // Later pairs replace earlier ones with the same label when the map is built, which is why
        // the list is turned round first.
        return [label, { smartFieldSlug, smartFieldCategorySlug }] as const
      }),
    )
    // The first place of a question wins.
    .reverse(),
)

/**
 * A label that the library doesn't have gives undefined, and spreading that adds nothing: the
 * question then simply has no slugs.
 */
const scale = (id: string, label: string, min: string, max: string, metricId?: string): FormField => ({
  id,
  type: 'scale',
  label,
  ...libraryPlaces.get(label),
  required: true,
  validation: { min: 1, max: 10 },
  scaleAnchors: { min, max },
  ...(metricId && { metricId }),
})
/**
 * What is passed in more comes last, so it can also replace the values set here.
 */
const long = (id: string, label: string, more: Partial<FormField> = {}): FormField => ({
  id,
  type: 'textarea',
  label,
  ...libraryPlaces.get(label),
  ...more,
})
const number = (id: string, label: string, unit: string, metricId?: string): FormField => ({
  id,
  type: 'number',
  label,
  ...libraryPlaces.get(label),
  unit,
  ...(metricId && { metricId }),
})
/**
 * Values count from 1 by position, so 'Build muscle' in INTAKE is option-2. Seeded answers store
 * these values, and reordering the labels would change what they say.
 */
const choice = (id: string, label: string, labels: string[], more: Partial<FormField> = {}): FormField => ({
  id,
  type: 'radio',
  label,
  ...libraryPlaces.get(label),
  options: labels.map((one, index) => ({ label: one, value: `option-${index + 1}` })),
  ...more,
})
/**
 * The condition on field_changed_details compares with the value yes, so it has to stay as it is.
 */
const yesNo = (id: string, label: string): FormField => ({
  id,
  type: 'radio',
  label,
  ...libraryPlaces.get(label),
  options: [
    { label: 'Yes', value: 'yes', score: 1 },
    { label: 'No', value: 'no', score: 0 },
  ],
})

/**
 * This question and the six after it are shared: several forms hold the same object. To vary one,
 * spread it into a new object, since a change in place would reach the other forms as well.
 */
const WEIGHT: FormField = { ...number('field_weight', 'Body weight', 'kg', 'sys-weight'), required: true }
const ENERGY = scale('field_energy', 'How was your energy?', 'Exhausted', 'Full of energy', 'sys-energy')
/**
 * REWORDED replaces only the label of this one. The id and metricId stay, so answers under either
 * wording belong to the same metric.
 */
const SLEEP = scale('field_sleep', 'How well did you sleep?', 'Very badly', 'Very well', 'sys-sleep-quality')
const PLAN = scale('field_plan', 'How closely did you follow your plan?', 'Not at all', 'Exactly')
const STRESS = scale('field_stress', 'How stressed were you?', 'Relaxed', 'Very stressed', 'sys-stress')
const HIGHLIGHTS = long('field_highlights', 'What went well?', { required: true })
const CHALLENGE = long('field_challenge', 'What was hard?')

/** All questions in one section, on one page. */
const onOnePage = (fields: FormField[]): FormStructure => {
  // The section lists the ids in field order, so the order of the array passed in is the order of
  // the questions.
  const itemIds = fields.map((field) => field.id)
  return { fields, groups: [], sections: [{ id: 'section_main', type: 'section', title: '', itemIds }], steps: [] }
}

export const WEEKLY = onOnePage([WEIGHT, ENERGY, SLEEP, PLAN, STRESS, HIGHLIGHTS, CHALLENGE])
export const SHORT = onOnePage([WEIGHT, ENERGY, SLEEP, PLAN])

/** The weekly one with a tracked question in other words, and one question more. */
export const REWORDED = onOnePage([
  WEIGHT,
  ENERGY,
  { ...SLEEP, label: 'Sleep quality over the week' },
  PLAN,
  STRESS,
  number('field_walks', 'How many long walks did you take?', 'walks'),
  HIGHLIGHTS,
  CHALLENGE,
])

/**
 * IN_DEPTH finds the section for this group by the first id and then lists the group there in
 * place of the single fields. Any further question in that section has to be added to fieldIds
 * too, or the section would no longer lead to it.
 */
const MEASUREMENTS: FormGroup = {
  id: 'group_body',
  type: 'group',
  categorySlug: 'body-measurements',
  categoryName: 'Body Measurements',
  categoryIcon: 'Scale',
  fieldIds: ['field_weight', 'field_waist'],
}

/**
 * Written in reading order as steps, sections and fields. Field ids have to be unique across the
 * whole form, because sections, the group and the condition refer to them by id alone. Section
 * titles have to be unique as well, since their ids are made from them.
 */
const IN_DEPTH_PARTS: { step: string; sections: { title: string; description?: string; fields: FormField[] }[] }[] = [
  {
    step: 'Body & Training',
    sections: [
      {
        title: 'Numbers',
        description: 'Measured in the morning, before breakfast',
        fields: [WEIGHT, number('field_waist', 'Waist', 'cm', 'sys-waist')],
      },
      {
        title: 'Training',
        fields: [
          scale('field_technique', 'How clean was your technique?', 'Sloppy', 'Very clean'),
          yesNo('field_changed', 'Did you change or skip any workout?'),
          long('field_changed_details', 'What did you change or skip, and why?', {
            conditions: { show_if: [{ fieldId: 'field_changed', operator: 'equals', value: 'yes' }], logic: 'and' },
            requiredWhenShown: true,
          }),
          number('field_cardio', 'How many minutes of cardio did you do?', 'min', 'sys-cardio-duration'),
        ],
      },
    ],
  },
  {
    step: 'Food & Recovery',
    sections: [
      {
        title: 'Food',
        fields: [
          PLAN,
          {
            id: 'field_obstacles',
            type: 'checkbox',
            label: 'What got in the way?',
            options: [
              { label: 'Eating out', value: 'eating-out' },
              { label: 'Too little time', value: 'time' },
              { label: 'Cravings', value: 'cravings' },
              { label: 'Nothing', value: 'nothing', exclusive: true },
            ],
          },
        ],
      },
      {
        title: 'Recovery',
        fields: [
          ENERGY,
          SLEEP,
          STRESS,
          number('field_steps', 'Steps a day, on average', 'steps', 'sys-steps'),
          {
            id: 'field_bedtime',
            type: 'time',
            label: 'When did you usually go to bed?',
            ...libraryPlaces.get('When did you usually go to bed?'),
            metricId: 'sys-sleep-bedtime',
          },
        ],
      },
    ],
  },
  {
    step: 'Photos & Words',
    sections: [
      {
        title: 'Show me',
        fields: [
          {
            id: 'field_photo_hint',
            type: 'paragraph',
            label: 'Text Block',
            helperText: '<p>Same place, same light, same clothes: then we can <strong>compare</strong>.</p>',
          },
          {
            id: 'field_photos',
            type: 'progress_photos',
            label: 'Progress Photos',
            progressPhotosConfig: { poseIds: [] },
          },
          { id: 'field_meal', type: 'photo', label: 'A meal you are proud of' },
          {
            id: 'field_squat',
            type: 'form_video',
            label: 'One set of squats from the side',
            videoConfig: { maxVideos: 1, maxDurationSeconds: 60 },
          },
        ],
      },
      {
        title: 'Tell me',
        fields: [
          HIGHLIGHTS,
          CHALLENGE,
          { id: 'field_voice', type: 'voice_note', label: 'Or say it', voiceNoteConfig: { maxDurationMinutes: 2 } },
          { id: 'field_file', type: 'file', label: 'Lab results or other documents' },
        ],
      },
    ],
  },
]

/**
 * The sections of all steps in one list. Fields and sections are both taken from it, so their
 * order agrees.
 */
const inDepthSections = IN_DEPTH_PARTS.flatMap(({ sections }) => sections)
/**
 * 'Show me' becomes section_show_me. Sections and steps both get their ids from here, which is how
 * a step finds its sections.
 */
const sectionId = (title: string) => `section_${title.toLowerCase().replace(' ', '_')}`

/** Three steps with sections, a group from the library, a condition, a text block and every kind of media. */
export const IN_DEPTH: FormStructure = {
  fields: inDepthSections.flatMap(({ fields }) => fields),
  groups: [MEASUREMENTS],
  sections: inDepthSections.map(({ title, description, fields }): FormSection => {
    // 'Numbers' has field_weight and field_waist, so its items become just group_body. 'Training'
    // doesn't contain the group's first field and keeps its four ids. The grouped questions still
    // stand in the form's list of fields.
    const ids = fields.map((field) => field.id)
    const itemIds = ids.includes(MEASUREMENTS.fieldIds[0]!) ? [MEASUREMENTS.id] : ids
    return { id: sectionId(title), type: 'section', title, ...(description && { description }), itemIds }
  }),
  steps: IN_DEPTH_PARTS.map(({ step, sections }, index) => ({
    id: `step_${index + 1}`,
    title: step,
    sectionIds: sections.map(({ title }) => sectionId(title)),
  })),
}

export const INTAKE = onOnePage([
  long('field_why', 'Why do you want to start now?', { required: true }),
  choice('field_goal', 'What is your main goal?', ['Lose fat', 'Build muscle', 'Feel healthier']),
  long('field_injuries', 'Which injuries have you had?'),
])

/**
 * Used for two templates: the active feedback form and the paused goodbye form.
 */
export const FEEDBACK = onOnePage([
  scale('field_recommend', 'How likely are you to recommend us?', 'Not at all', 'Certainly'),
  long('field_miss', 'What do you miss?'),
])

/**
 * seedLeads answers these ids from its table, where goal 3 becomes option-3, 'Get fit for an
 * event'. The question is optional, and some leads leave it out.
 */
export const LEAD = onOnePage([
  { id: 'field_name', type: 'text', label: 'Your name', required: true },
  { id: 'field_email', type: 'email', label: 'Your email address', required: true },
  choice('field_goal', 'What would you like to achieve?', ['Lose fat', 'Build muscle', 'Get fit for an event']),
  long('field_question', 'What would you like to ask?'),
])

export const EVENT = onOnePage([
  { id: 'field_name', type: 'text', label: 'Your name', required: true },
  yesNo('field_guest', 'Are you bringing somebody?'),
  choice('field_food', 'What would you like to eat?', ['Everything', 'Vegetarian', 'Vegan']),
])

/** As forms were stored before they had sections and steps. */
export const BARE_LIST: FormField[] = [
  { id: 'title_body', type: 'section', label: 'Body', order: 0 },
  { ...WEIGHT, order: 1 },
  { id: 'title_mind', type: 'section', label: 'Mind', order: 2 },
  { ...ENERGY, order: 3 },
  { ...CHALLENGE, order: 4 },
]

/** Left half-finished: it can't be published yet. */
export const UNFINISHED = onOnePage([WEIGHT, scale('field_peak', '', 'Flat', 'Full')])
