/*
 * Seeds the one-off forms of a practice: intake, feedback, event and lead forms, along with
 * check-in templates that are a draft or archived. Intake and feedback are copied to a few clients
 * so that answered, open and late ones exist side by side. The lead form is answered by people who
 * aren't clients, from a small table of text. Templates are inserted first, because copies and
 * submissions take their id, name and fields from the stored row. At the end come a pose, a metric
 * and a question of the coach's own.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { FormCategory, FormStatus } from '@/lib/forms/records'
import type { FormContent } from '@/lib/forms/structure'
import { FEEDBACK_PRESETS } from '@/lib/training-log/feedback'
import { orgMetrics } from '../../rooms/daily-data/records'
import { recordSubmission } from '../../rooms/forms/answerValues'
import { type FormRow, formAssignments, forms, poseFavourites, poses } from '../../rooms/forms/records'
import { questionLists } from '../../rooms/training-log/feedbackQuestions'
import type { Practice } from '../practice'
import { SINGLE_ANSWERS } from './formAnswers'
import { BARE_LIST, EVENT, FEEDBACK, INTAKE, LEAD, UNFINISHED } from './formTemplates'

/** Every kind of form besides the weekly check-ins, and what came back for them. */
export function seedFormStories(practice: Practice) {
  const template = templatesOf(practice)
  const intake = template('Before We Start', 'intake', INTAKE)
  const feedback = template('How Are We Doing?', 'feedback', FEEDBACK)
  template('Goodbye and Thank You', 'feedback', FEEDBACK, 'paused', 80)
  template('Peak Week Check-in', 'check_in', UNFINISHED, 'draft', 0.4)
  template('Check-in of the First Year', 'check_in', BARE_LIST, 'archived', 160)
  template('Summer Party', 'other', EVENT)
  seedLeads(practice, template('Free Consultation', 'lead', LEAD))

  const { people } = practice
  const newcomers = people.filter((one) => one.story === 'new')
  const regulars = people.filter((one) => one.story === 'thriving' && !one.programOnly)
  // Answered, still to be filled in, and late.
  for (const [form, group] of [
    [intake, newcomers],
    [feedback, regulars],
  ] as const) {
    // The first of a group answered six days ago, the second has four days left and the third is
    // three days late. A group with fewer than three clients just leaves the rest out.
    giveOnce(practice, form, group[0]?.clientId, { answeredDaysAgo: 6 })
    giveOnce(practice, form, group[1]?.clientId, { dueInDays: 4 })
    giveOnce(practice, form, group[2]?.clientId, { dueInDays: -3 })
  }
  seedLibrary(practice)
}

/**
 * Takes the practice first and returns the function that inserts, so each call names only what
 * differs. The age may be a fraction: 0.4 weeks puts created_at 2.8 days back.
 */
const templatesOf =
  ({ store, orgId, today }: Practice) =>
  (name: string, category: FormCategory, fields_json: FormContent, status: FormStatus = 'active', weeksOld = 60) =>
    store.insert(forms, {
      org_id: orgId,
      name,
      category,
      status,
      client_id: null,
      source_form_id: null,
      fields_json,
      settings_json: category === 'lead' ? { successMessage: 'Thank you! I will call you within two days.' } : {},
      created_at: new Date(today.getTime() - weeksOld * 7 * 86_400_000).toISOString(),
    })

/**
 * The hour has to stay below 24. seedLeads passes 8 + index, which reaches 18 on its eleventh
 * line.
 */
const momentOf = ({ today }: Practice, daysAgo: number, hour = 10) =>
  `${shiftIsoDate(toIsoDate(today), -daysAgo)}T${String(hour).padStart(2, '0')}:24:00.000Z`

/**
 * Meant to hold one of the two. answeredDaysAgo wins if both are set, and a 0 there counts as not
 * answered.
 */
interface Standing {
  answeredDaysAgo?: number
  dueInDays?: number
}

/**
 * Gives the client a form of their own, copied from the template, and assigns that copy. A
 * submission points to the copy, and source_form_id leads back to the template.
 */
function giveOnce(
  practice: Practice,
  { id, name, category, fields_json }: FormRow,
  client_id: string | undefined,
  { answeredDaysAgo, dueInDays = 0 }: Standing,
) {
  if (!client_id) return
  const { store, orgId, today } = practice
  const own = { org_id: orgId, client_id }
  const copy = { name, category, fields_json, source_form_id: id, status: 'active' as const, settings_json: {} }
  const form = store.insert(forms, { ...own, ...copy })
  // An answered form is due on the day of its answer, so 6 means six days back; otherwise
  // dueInDays counts from today and -3 is overdue. The assignment was made nine days ago, before
  // each due date used here.
  store.insert(formAssignments, {
    ...own,
    form_id: form.id,
    due_date: shiftIsoDate(toIsoDate(today), answeredDaysAgo ? -answeredDaysAgo : dueInDays),
    check_in_day: null,
    check_in_frequency: 'weekly',
    status: answeredDaysAgo ? 'submitted' : 'pending',
    created_at: momentOf(practice, 9),
  })
  if (!answeredDaysAgo) return
  // The answers depend on the category alone, so they have to fit the template's ids: option-3 for
  // an intake is the third label of field_goal, 'Feel healthier'.
  recordSubmission(store, {
    ...own,
    form_id: form.id,
    form_name: name,
    form_category: category,
    form_fields_json: fields_json,
    submitted_at: momentOf(practice, answeredDaysAgo),
    reviewed_at: null,
    responses_json: SINGLE_ANSWERS[category] ?? {},
  })
}

// name | goal | question | where they came from
const LEADS = `
Paula Winter | 1 | Can I start in the middle of the month? | instagram
Yannis Kontos | 2 | Do you also write plans for night shifts? | newsletter
Mia Sörensen | 3 | I run a half marathon in the autumn. Is that enough time? |
Harald Brück | 1 | |
Leonie Krämer | 1 | How often do we talk? | instagram
Tariq Mansour | 2 | | google
Ευαγγελία Χατζηγεωργίου | 1 | Μπορώ να προπονούμαι στο σπίτι; | instagram
Chloe Ashworth | 3 | What does it cost for two? |
Peter van der Meulen | 1 | I have had a new hip for a year. | newsletter
Rosa Ibáñez | 2 | |
Dylan Marsh | 1 | Do I need a gym? | google`

/**
 * Expects the lead template, whose field ids are the answer keys below. client_id is null because
 * these people aren't clients.
 */
function seedLeads(practice: Practice, form: FormRow) {
  const { store, orgId } = practice
  const sent = { org_id: orgId, form_id: form.id, client_id: null, form_name: form.name, form_category: form.category }
  const questions = { form_fields_json: form.fields_json }
  // The text begins with a line break, and trimming it prevents an empty lead at the start.
  const leads = LEADS.trim().split('\n')
  for (const [index, line] of leads.entries()) {
    // The cast to four strings holds as long as each line has three bars, also where the last
    // cells are blank.
    const [name, goal, question, source] = line.split('|').map((part) => part.trim()) as [
      string,
      string,
      string,
      string,
    ]
    const email = `lead${index + 1}@mail.example`
    const answers = { field_name: name, field_email: email, field_goal: `option-${goal}` }
    // Index 4 was sent 18 days ago at 12:24 and reviewed the next day, while the four newest have
    // no review. Indexes 0, 3, 6 and 9 carry a lead_id. A blank question leaves out its key, and a
    // blank source means no metadata.
    recordSubmission(store, {
      ...sent,
      ...questions,
      email,
      // The first of them are being called already.
      lead_id: index % 3 === 0 ? `lead-${index + 1}` : null,
      submitted_at: momentOf(practice, 2 + index * 4, 8 + index),
      reviewed_at: index > 3 ? momentOf(practice, 1 + index * 4) : null,
      responses_json: question ? { ...answers, field_question: question } : answers,
      metadata_json: source ? { utm_source: source, utm_medium: 'social', utm_campaign: 'new_year' } : null,
    })
  }
  recordSubmission(store, {
    ...sent,
    ...questions,
    email: null,
    submitted_at: momentOf(practice, 15),
    reviewed_at: null,
    // The second answer belongs to a question that the form no longer has.
    responses_json: { field_question: 'Just looking. Nice page!', how_found: 'A friend' },
  })
}

/** What the coach has added to the lists that forms choose from. */
function seedLibrary({ store, orgId, ownerId }: Practice) {
  // Inserted before the favourite, which needs its id. An order_index of 100 lies above the 0 to 5
  // of the platform's poses.
  const pose = store.insert(poses, {
    org_id: orgId,
    name: 'Front, arms overhead',
    description: 'Both arms straight up, ribs down.',
    category: 'custom',
    is_system: false,
    order_index: 100,
    created_by: ownerId,
  })
  // The id joins practice, user and pose, so the same favourite would get the same id again.
  store.insert(poseFavourites, {
    id: `${orgId}:${ownerId}:${pose.id}`,
    org_id: orgId,
    user_id: ownerId,
    pose_id: pose.id,
  })
  store.insert(orgMetrics, {
    org_id: orgId,
    key: 'custom-mobility-minutes',
    name: 'Mobility minutes',
    category: 'custom',
    unit: 'min',
    input_type: 'number',
    is_bilateral: false,
    is_system: false,
    description: null,
    decimal_places: 0,
    min_value: null,
    max_value: null,
    in_library: true,
    created_by: ownerId,
  })
  // The practice's id doubles as the row's id, which allows one list per practice. The presets
  // come first, then the coach's question, which starts switched off.
  store.insert(questionLists, {
    id: orgId,
    org_id: orgId,
    questions_json: [
      ...FEEDBACK_PRESETS,
      {
        key: 'custom_1',
        label: 'Did you warm up?',
        short_name: 'Warm-up',
        type: 'yes_no',
        config: {},
        enabled: false,
        is_preset: false,
      },
    ],
  })
}
