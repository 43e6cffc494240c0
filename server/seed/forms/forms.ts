/*
 * Fills a practice with check-in forms and months of answers to them. Each template is stored once
 * and copied for the client, and the copy is what submissions refer to. The weights in the answers
 * come from metric entries already in the store, so the daily logs must be seeded before
 * seedForms, and so must the platform's poses. Submissions are written client by client, and only
 * then does the last step search them by age to choose which stay open.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { roundTo } from '@/lib/base/numbers'
import { convertUnit } from '@/lib/daily-data/units'
import type { FormStructure } from '@/lib/forms/structure'
import { clients, PLATFORM_ORG_ID } from '../../accounts'
import { checkInDates } from '../../engines/checkIns'
import { clientNotes } from '../../rooms/client/records'
import { scheduledActivities } from '../../rooms/client-training/records'
import { recordSubmission } from '../../rooms/forms/answerValues'
import { type FormRow, formAssignments, formSubmissions, forms, poses } from '../../rooms/forms/records'
import { planCheckIns } from '../../rooms/forms/schedule'
import { metricEntries } from '../../rooms/metrics/entries'
import type { Store } from '../../store'
import type { SeededPerson } from '../clients'
import type { Practice } from '../practice'
import { Random } from '../random'
import { MOODS } from '../words'
import { inDepthAnswers, inDepthSources, mediaOf, weeklyAnswers } from './formAnswers'
import { IN_DEPTH, REWORDED, SHORT, WEEKLY } from './formTemplates'

/**
 * The position in this list becomes order_index, and withPoses takes the three lowest. Moving a
 * flexed pose into the first three would therefore change what the in-depth form asks for.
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
 * The poses belong to the platform's organisation and not to the practice, which is why withPoses
 * looks them up under the same id.
 */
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

/** Who answers a long check-in with photos and clips since a few weeks. */
const IN_DEPTH_CLIENTS = ['Ruth Adler', 'Sofia Lang', 'Lea Moreau']
/** Whose check-in was replaced halfway by one with other words. */
const REWORDED_CLIENT = 'Emre Aydin'
/** Says in the check-in how much they walk, and logs no steps. */
const WITHOUT_STEPS = 'Sofia Lang'

export function seedForms(practice: Practice) {
  const { store, orgId, people, today } = practice
  // A template has neither a client nor a source form; the copies made in seedCheckIns have both.
  // Its age is counted back from today, so 52 weeks gives a created_at 364 days ago.
  const template = (name: string, fields_json: FormStructure, weeksOld: number) =>
    store.insert(forms, {
      org_id: orgId,
      name,
      category: 'check_in',
      status: 'active',
      client_id: null,
      source_form_id: null,
      fields_json,
      settings_json: {},
      created_at: new Date(today.getTime() - weeksOld * 7 * 86_400_000).toISOString(),
    })
  const weekly = template('Weekly Check-in', WEEKLY, 52)
  const reworded = template('Weekly Check-in, Spring Edition', REWORDED, 53)
  const inDepth = template('In-Depth Check-in', withPoses(store, IN_DEPTH), 54)
  template('Short Check-in', SHORT, 70)

  // Leads and people who only have a program get no form, no assignment and no check-ins.
  for (const person of people.filter((one) => one.story !== 'lead' && !one.programOnly)) {
    // This can only remove steps that are already stored, so it relies on the daily logs being
    // there.
    if (person.name === WITHOUT_STEPS) {
      store.removeWhere(metricEntries, { client_id: person.clientId, metric_key: 'sys-steps' })
    }
    // Null means that the client keeps the weekly form throughout. Otherwise the second form takes
    // over 56 days before the client's own local date.
    const later = IN_DEPTH_CLIENTS.includes(person.name) ? inDepth : person.name === REWORDED_CLIENT ? reworded : null
    const since = shiftIsoDate(clientLocalDate(person.timezone, today), -8 * 7)
    seedCheckIns(practice, person, weekly, later && { template: later, since })
  }
  leaveSomeOpen(practice)
}

/** One check-in that has just come in, one that has been waiting since yesterday, one for too long. */
function leaveSomeOpen(practice: Practice) {
  const { store, orgId, ownerId, today } = practice
  const hoursAgo = (hours: number) => new Date(today.getTime() - hours * 3_600_000).toISOString()
  const placeOf = new Map(practice.people.map(({ clientId }, index) => [clientId, index]))
  // Both limits count hours back from now, so the larger one is the start of the window. Of
  // several submissions in it, the one whose client stands last in practice.people wins; an empty
  // window gives undefined.
  const received = (from: number, to: number) =>
    store
      .list(formSubmissions, { org_id: orgId, submitted_at: { from: hoursAgo(to), to: hoursAgo(from) } })
      .sort((a, b) => placeOf.get(b.client_id!)! - placeOf.get(a.client_id!)!)[0]
  // The windows don't overlap, so one submission can't fill two of the three roles.
  const [fresh, older, late] = [received(0, 23), received(25, 71), received(73, 150)]
  // Empty windows drop out here, and the map may hold fewer than three entries. Only the middle
  // one is marked as having a draft.
  practice.openCheckIns = new Map(
    [fresh, older, late].flatMap((one) => (one ? [[one.id, { hasDraft: one === older }] as const] : [])),
  )
  if (!late) return
  // The note's id is built from the submission's id, which ties the two together. Its title takes
  // the first ten characters of the timestamp, the day.
  store.insert(clientNotes, {
    id: `check-in:${late.id}`,
    client_id: late.client_id!,
    org_id: orgId,
    title: `${late.form_name} · ${late.submitted_at.slice(0, 10)}`,
    content: 'Ask about the sleep first. Then decide on the steps.',
    category: 'progress',
    author_id: ownerId,
  })
}

/** Asks for the platform's poses, whatever their ids. */
function withPoses(store: Store, structure: FormStructure): FormStructure {
  const poseIds = store
    .list(poses, { org_id: PLATFORM_ORG_ID }, { order: 'order_index', limit: 3 })
    .map((pose) => pose.id)
  // Builds new field objects where photos are asked for, so the shared IN_DEPTH constant keeps its
  // own configuration.
  const fields = structure.fields.map((field) =>
    field.type === 'progress_photos' ? { ...field, progressPhotosConfig: { poseIds } } : field,
  )
  return { ...structure, fields }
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

/** Months of check-ins. `later` is a form that took the place of the first one. */
function seedCheckIns(
  practice: Practice,
  person: SeededPerson,
  first: FormRow,
  later: { template: FormRow; since: IsoDay } | null,
) {
  const { store, orgId, today } = practice
  // Each client has a generator of their own, named after them, so extra draws for one don't shift
  // the answers of the next. Within a client the order of the draws matters.
  const random = new Random(`check-ins ${person.name}`)
  const own = { org_id: orgId, client_id: person.clientId }
  const created_at = `${person.startDay}T09:30:00.000Z`
  // The copy remembers its template in source_form_id and takes over the fields as they are at
  // this moment.
  const copyOf = ({ id, name, category, fields_json }: FormRow, status: FormRow['status'], since: string) =>
    store.insert(forms, {
      ...own,
      name,
      category,
      status,
      source_form_id: id,
      fields_json,
      settings_json: {},
      created_at: since,
    })
  // With a second form the first copy is archived but kept, because the older submissions still
  // point to it.
  const before = copyOf(first, later ? 'archived' : 'active', created_at)
  const current = later ? copyOf(later.template, 'active', `${later.since}T09:30:00.000Z`) : before
  // Stays null for the client with the reworded form, who therefore goes on getting the weekly
  // kind of answers.
  const media = later && IN_DEPTH_CLIENTS.includes(person.name) ? mediaOf(practice, person) : null

  // There is one assignment for the whole time. It names the current form, even for dates that
  // were answered with the earlier one.
  const assignment = store.insert(formAssignments, {
    ...own,
    form_id: current.id,
    due_date: null,
    check_in_day: person.checkInDay,
    check_in_frequency: 'weekly',
    starts_on: person.startDay,
    status: 'pending',
    created_at,
  })
  // Ordered by date so that the last match in the loop is the latest weighing. Values from other
  // sources than the daily log are left out.
  const weights = store.list(
    metricEntries,
    { client_id: person.clientId, metric_key: 'sys-weight', source_type: 'daily_log' },
    { order: 'recorded_date' },
  )
  const now = today.toISOString()
  const isAway = person.story === 'paused' || person.story === 'archived'
  const here = clientLocalDate(person.timezone, today)
  // The dates are worked out as if the assignment began four days later, which leaves a new client
  // some days before the first check-in. The stored assignment keeps the real start.
  const days = checkInDates({ ...assignment, starts_on: shiftIsoDate(person.startDay, 4) }, person.startDay, here)
  for (const [index, day] of days.entries()) {
    // The hour is padded to two digits; the minutes start at 10 and need no padding. The text has
    // the same shape as toISOString, so it can be compared with now as a string.
    const submitted_at = `${day}T${String(random.whole(6, 18)).padStart(2, '0')}:${random.whole(10, 59)}:00.000Z`
    // In the last three weeks of a slipping client the chance falls from 0.75 to 0.75 × 0.6 =
    // 0.45.
    const fades = person.story === 'slipping' && day > shiftIsoDate(person.lastDay, -21)
    const isDue = submitted_at < now
    const answers = isDue && day <= person.lastDay && random.chance(ANSWERED[person.story] * (fades ? 0.6 : 1))
    // The first date still to come ends the loop, as does the first one after an absent client's
    // last day. Other clients go on past their last day with pending activities.
    if (!isDue || (isAway && day > person.lastDay)) break
    // The latest weighing up to that day counts, and the client's base weight stands in if there
    // is none yet.
    const weighed = weights.filter((entry) => entry.recorded_date <= day).at(-1)
    // The form asks in kilograms, whatever the daily log does.
    const weight = roundTo(convertUnit(weighed?.value ?? person.weightKg, weighed?.unit, 'kg'), 1)
    const mood = random.pick(MOODS[person.story])
    const form = later && day >= later.since ? current : before
    const isInDepth = media !== null && form === current
    // The submission carries the form's name, category and fields itself. The last argument of
    // inDepthAnswers counts the dates that follow: of ten, the first gets 9 and the last 0.
    const submission = answers
      ? recordSubmission(store, {
          ...own,
          form_id: form.id,
          form_name: form.name,
          form_category: form.category,
          form_fields_json: form.fields_json,
          submitted_at,
          created_at: submitted_at,
          reviewed_at: null,
          responses_json: isInDepth
            ? inDepthAnswers(random, mood, weight, media, days.length - 1 - index)
            : weeklyAnswers(random, mood, weight),
          ...(isInDepth && { metadata_json: inDepthSources(person.name !== WITHOUT_STEPS) }),
        })
      : null
    // A missed check-in is stored too, as pending and without a submission. Assignment and day
    // together make the id, so there is one activity for each date.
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
