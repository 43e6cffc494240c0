/*
 * Seeds the platform's poses and, for a practice, four form templates and the weekly check-in
 * history of its clients. For each client who is neither a lead nor programOnly, the weekly
 * template is copied into a form of their own, an assignment is tied to that copy, and the due
 * days are walked to decide which were answered. Answers use the weight entries already in the
 * store, so those have to be seeded earlier to show up here. Planning runs last for each client,
 * once the past days are stored.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import type { FormCategory } from '@/lib/forms/records'
import type { FormField, FormStructure } from '@/lib/forms/structure'
import { clients, PLATFORM_ORG_ID } from '../accounts'
import { checkInDates } from '../engines/checkIns'
import { scheduledActivities } from '../rooms/client-training/activities'
import { formAssignments, formSubmissions, forms, poses } from '../rooms/forms/records'
import { planCheckIns } from '../rooms/forms/schedule'
import { metricEntries } from '../rooms/metrics/entries'
import type { Store } from '../store'
import type { SeededPerson } from './clients'
import type { Practice } from './practice'
import { Random } from './random'
import { CHALLENGES, HIGHLIGHTS, MOODS, type Mood, TROUBLES } from './words'

/**
 * The position in this list becomes order_index, from 0 to 5.
 */
const POSES: [name: string, description: string][] = [
  ['Front, relaxed', 'Feet hip-wide, arms beside the body, look ahead.'],
  ['Side, relaxed', 'Turn a quarter, arms beside the body.'],
  ['Back, relaxed', 'Back to the camera, arms beside the body.'],
  ['Front, flexed', 'Both arms raised and bent, everything tight.'],
  ['Back, flexed', 'Back to the camera, both arms raised and bent.'],
  ['Side, flexed', 'Turn a quarter, hands together, tense the chest.'],
]

/**
 * The metric id is spread in only when there is one, so other questions have no metricId key at
 * all.
 */
const scale = (id: string, label: string, min: string, max: string, metricId?: string): FormField => ({
  id,
  type: 'scale',
  label,
  required: true,
  validation: { min: 1, max: 10 },
  scaleAnchors: { min, max },
  ...(metricId && { metricId }),
})

/**
 * answersOf writes its results under these ids, so a renamed id has to change there too. The order
 * counts as well: the short form takes the first four.
 */
const WEEKLY: FormField[] = [
  { id: 'field_weight', type: 'number', label: 'Body weight', unit: 'kg', metricId: 'sys-weight', required: true },
  scale('field_energy', 'How was your energy?', 'Exhausted', 'Full of energy', 'sys-energy'),
  scale('field_sleep', 'How well did you sleep?', 'Very badly', 'Very well', 'sys-sleep-quality'),
  scale('field_plan', 'How closely did you follow the plan?', 'Not at all', 'Exactly'),
  scale('field_stress', 'How stressed were you?', 'Relaxed', 'Very stressed', 'sys-stress'),
  { id: 'field_highlights', type: 'textarea', label: 'What went well?', required: true },
  { id: 'field_challenge', type: 'textarea', label: 'What was hard?' },
]

/**
 * The goal values count from zero: 'Lose fat' is stored as goal-0 and 'Feel healthier' as goal-2.
 */
const INTAKE: FormField[] = [
  { id: 'field_why', type: 'textarea', label: 'Why do you want to start now?', required: true },
  {
    id: 'field_goal',
    type: 'radio',
    label: 'What is your main goal?',
    options: ['Lose fat', 'Build muscle', 'Feel healthier'].map((label, index) => ({ label, value: `goal-${index}` })),
  },
  { id: 'field_injuries', type: 'textarea', label: 'Which injuries have you had?' },
]

const FEEDBACK: FormField[] = [
  scale('field_recommend', 'How likely are you to recommend us?', 'Not at all', 'Certainly'),
  { id: 'field_miss', type: 'textarea', label: 'What do you miss?' },
]

/** All questions in one section, on one page. */
const structureOf = (fields: FormField[]): FormStructure => {
  const itemIds = fields.map((field) => field.id)
  return { fields, groups: [], sections: [{ id: 'section_main', type: 'section', title: '', itemIds }], steps: [] }
}

export function seedPlatformPoses(store: Store) {
  POSES.forEach(([name, description], order_index) =>
    store.insert(poses, {
      org_id: PLATFORM_ORG_ID,
      name,
      description,
      category: 'system',
      is_system: true,
      order_index,
    }),
  )
}

export function seedForms(practice: Practice) {
  const { store, orgId, people } = practice
  const template = (name: string, category: FormCategory, fields: FormField[]) =>
    store.insert(forms, {
      org_id: orgId,
      name,
      category,
      status: 'active',
      client_id: null,
      source_form_id: null,
      fields_json: structureOf(fields),
      settings_json: {},
    })
  // Only this row is kept, because the client forms refer to its id as their source.
  const weekly = template('Weekly Check-in', 'check_in', WEEKLY)
  template('Short Check-in', 'check_in', WEEKLY.slice(0, 4))
  template('Before We Start', 'intake', INTAKE)
  template('How Are We Doing?', 'feedback', FEEDBACK)
  for (const person of people.filter((one) => one.story !== 'lead' && !one.programOnly)) {
    seedCheckIns(practice, person, weekly.id)
  }
}

/** The share of check-ins that a client fills in while they are around. */
const ANSWERED = {
  thriving: 0.98,
  steady: 0.9,
  slipping: 0.75,
  quiet: 0.85,
  new: 1,
  paused: 0.85,
  archived: 0.8,
  lead: 0,
}

function seedCheckIns({ store, orgId, today }: Practice, person: SeededPerson, source_form_id: string) {
  // Each client has a generator made from their name, so the draws for one client don't use up
  // those of the next.
  const random = new Random(`check-ins ${person.name}`)
  const own = { org_id: orgId, client_id: person.clientId }
  const fields_json = structureOf(WEEKLY)
  const created_at = `${person.startDay}T09:30:00.000Z`
  const form = store.insert(forms, {
    ...own,
    name: 'Weekly Check-in',
    category: 'check_in',
    status: 'active',
    source_form_id,
    fields_json,
    settings_json: {},
    created_at,
  })
  const assignment = store.insert(formAssignments, {
    ...own,
    form_id: form.id,
    due_date: null,
    check_in_day: person.checkInDay,
    check_in_frequency: 'weekly',
    starts_on: person.startDay,
    status: 'pending',
    created_at,
  })
  // Sorted by date, so that the last entry left after filtering by day is the newest.
  const weights = store.list(
    metricEntries,
    { client_id: person.clientId, metric_key: 'sys-weight' },
    { order: 'recorded_date' },
  )
  const now = today.toISOString()
  const isAway = person.story === 'paused' || person.story === 'archived'
  const here = clientLocalDate(person.timezone, today)
  // The shift by four days applies to this call alone; the stored assignment still starts on
  // startDay. The walk expects ascending days, because it stops for good at the first one out of
  // range.
  for (const day of checkInDates(
    { ...assignment, starts_on: shiftIsoDate(person.startDay, 4) },
    person.startDay,
    here,
  )) {
    // Hours are padded and minutes begin at 10, so both have two digits and the moment can be
    // compared with now as text.
    const submitted_at = `${day}T${String(random.whole(6, 18)).padStart(2, '0')}:${random.whole(10, 59)}:00.000Z`
    // In the last three weeks up to lastDay a slipping client answers less: 0.75 times 0.6 makes
    // 0.45.
    const fades = person.story === 'slipping' && day > shiftIsoDate(person.lastDay, -21)
    const isDue = submitted_at < now
    // The chance is drawn only for a due day up to lastDay, because the conditions before it cut
    // the rest off. Another order would shift the later draws and so change the answers that
    // follow.
    const answers = isDue && day <= person.lastDay && random.chance(ANSWERED[person.story] * (fades ? 0.6 : 1))
    // A day that isn't due yet leaves no activity. After lastDay a paused or archived client stops
    // here, while others go on collecting pending check-ins.
    if (!isDue || (isAway && day > person.lastDay)) break
    // Takes the newest weight on or before the day, or weightKg when there is none yet.
    const weight = weights.filter((entry) => entry.recorded_date <= day).at(-1)?.value ?? person.weightKg
    // Drawn for unanswered days too, so the draw is used up either way.
    const mood = random.pick(MOODS[person.story])
    const submission = answers
      ? store.insert(formSubmissions, {
          ...own,
          form_id: form.id,
          form_name: form.name,
          form_category: form.category,
          form_fields_json: fields_json,
          submitted_at,
          created_at: submitted_at,
          reviewed_at: null,
          responses_json: answersOf(random, mood, Number(weight)),
        })
      : null
    // The id joins assignment and day, which ties each activity to one day of one assignment.
    // Without a submission it stays pending and submission_id is undefined.
    store.insert(scheduledActivities, {
      ...own,
      id: `${assignment.id}:${day}`,
      activity_type: 'checkin',
      scheduled_date: day,
      status: submission ? 'completed' : 'pending',
      config_json: { form_id: form.id, form_name: form.name, submission_id: submission?.id },
      recurrence_json: null,
      source_assignment_id: assignment.id,
    })
  }
  planCheckIns(store, store.must(clients, person.clientId), today)
}

function answersOf(random: Random, mood: Mood, weight: number) {
  const middle = { good: 8, fair: 6.4, hard: 4.2 }[mood]
  // A good week spreads from 6.7 to 9.3, which rounds to 7 to 9. The limits hold the result within
  // the 1 to 10 that the scale questions allow.
  const score = (around = middle) => Math.min(10, Math.max(1, Math.round(around + random.between(-1.3, 1.3))))
  const isSore = mood !== 'good' && random.chance(0.12)
  // Stress runs the other way: a good week centres on 11 - 8 = 3, a hard one on 11 - 4.2 = 6.8.
  return {
    field_weight: weight,
    field_energy: score(),
    field_sleep: score(),
    field_plan: score(middle + 0.5),
    field_stress: score(11 - middle),
    field_highlights: random.pick(HIGHLIGHTS[mood]),
    field_challenge: isSore ? random.pick(TROUBLES[0]!) : random.pick(CHALLENGES[mood]),
  }
}
