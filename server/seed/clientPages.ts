/*
 * Fills the pages of selected clients: setup state, settings, limitations, notes, documents, and
 * what the assistant wrote about them. Clients are looked up by name or story, and a part whose
 * client is missing is skipped without stopping the others. Dates are counted back from the
 * practice's today, so the history looks equally old whenever the data is made. Clients,
 * memberships and workout logs must be stored beforehand, as several parts change existing rows or
 * read from them.
 */
import { readFileSync } from 'node:fs'
import { contentFileType } from '@/lib/content/records'
import { clients, memberships } from '../accounts'
import { materialOf } from '../rooms/assistant/material'
import { briefs } from '../rooms/assistant/records'
import { writeBrief } from '../rooms/assistant/rules/brief'
import { propose } from '../rooms/assistant/suggestions'
import { clientFiles, clientFolders, clientLimitations, clientNotes } from '../rooms/client/records'
import { assignItem } from '../rooms/content/assign'
import { contentFiles } from '../rooms/content/records'
import { workoutLogs } from '../rooms/training-log/records'
import type { SeededPerson } from './clients'
import { makeDocx, makePdf, makePicture, makeSound } from './madeFiles'
import type { Practice } from './practice'

const DAY_MS = 86_400_000

/** What a client's page shows: setup, settings, limitations, documents, and what the assistant wrote. */
export function seedClientPages(practice: Practice) {
  const one = (name: string) => practice.people.find((person) => person.name === name)
  // The lookups may come back undefined; each function that takes a person checks for that itself.
  seedSetup(practice)
  seedSettings(practice, one('Daniel Frost'))
  seedLimitations(practice)
  seedManyNotes(practice, one('Ivo Petrov'))
  seedDocuments(practice, one('Sam Whitlock'))
  seedAssistantsView(practice, one('Sam Whitlock'))
  seedSoreKnee(practice, one('Tomás Rivas'))
}

/**
 * Steps of 24 hours from the exact moment, so the time of day of the start is kept.
 */
const daysAgo = ({ today }: Practice, days: number) => new Date(today.getTime() - days * DAY_MS).toISOString()

/** Finished for all but the new ones, of whom one is half way. */
function seedSetup(practice: Practice) {
  const { store, people } = practice
  for (const { clientId, story } of people) {
    // New clients and leads keep the setup they have; only the first new one is changed, further
    // down.
    if (story === 'new' || story === 'lead') continue
    store.update(clients, clientId, { setup_json: { visited: { settings: 1 }, completed_at: daysAgo(practice, 5) } })
  }
  const halfWay = people.find(({ story }) => story === 'new')
  if (halfWay) {
    // No `completed_at` here: some pages are visited, and the goals stopped at a step with one
    // part skipped.
    store.update(clients, halfWay.clientId, {
      setup_json: { visited: { info: 1, checkin: 1 }, goals: { step: 2, skipped: { ph: 1 } } },
    })
  }
}

function seedSettings({ store, people }: Practice, person?: SeededPerson) {
  if (person) {
    // Switches off one or more things in each group of settings, so the page has something other
    // than defaults to show.
    store.update(clients, person.clientId, {
      nutrition_visibility_json: { showCalories: false },
      progress_tracking_visibility_json: { showWeightFatLogging: false },
      notification_prefs_json: { workout_reminders: true, checkin_reminders: true, progress_updates: false },
      access_settings_json: { app_access: true, view_workout_history: false },
      can_program_workouts: false,
    })
  }
  // Doesn't depend on the person passed in: the first steady client with only a program loses the
  // check-in either way.
  const withoutCheckIn = people.find(({ programOnly, story }) => programOnly && story === 'steady')
  if (withoutCheckIn) store.update(clients, withoutCheckIn.clientId, { check_in_mode: 'none' })
}

/**
 * The rows cover the shapes the page has to cope with: a title without text, a text with a line
 * break, pinned next to unpinned, and a client with four entries of which none is pinned.
 */
const LIMITATIONS: [clientName: string, title: string, content: string | null, pinned: boolean][] = [
  ['Sam Whitlock', 'Disc bulge L5/S1', 'Since 2021. No loaded flexion, deadlifts from blocks only.', true],
  ['Sam Whitlock', 'High blood pressure', 'Medicated. No breath holding in heavy sets.', true],
  ['Sam Whitlock', 'Right shoulder', 'Impingement in spring, free of pain since June.', false],
  ['Ιωάννης-Αλέξανδρος Τριανταφυλλόπουλος', 'Αντικατάσταση ισχίου', 'Αριστερό ισχίο, 2023.\nΧωρίς άλματα.', true],
  ['Tomás Rivas', 'Left knee', null, true],
  ['Ruth Adler', 'Osteoporosis', 'Light impact is wanted, falls are not.', false],
  ['Ruth Adler', 'Wrist fracture', 'Healed. Grip tires first.', false],
  ['Ruth Adler', 'Vertigo', 'When lying down quickly.', false],
  ['Ruth Adler', 'Left knee', 'Stiff in the morning.', false],
]

function seedLimitations(practice: Practice) {
  const { store, orgId, ownerId, people } = practice
  LIMITATIONS.forEach(([name, title, content, pinned], index) => {
    const person = people.find((one) => one.name === name)
    if (!person) return
    const about = { org_id: orgId, client_id: person.clientId, author_id: ownerId }
    // A week apart, the oldest first: the first row is 90 days old and the ninth 34. A missing
    // client doesn't shift the others, since the index belongs to the list.
    const created_at = daysAgo(practice, 90 - index * 7)
    store.insert(clientLimitations, { ...about, title, content, pinned, created_at, updated_at: created_at })
  })
}

/**
 * Newest first, as the dates given below grow older with the index.
 */
const SESSION_NOTES = [
  'Came tired, left awake. Kept the volume, took out the last set.',
  'Asked for more work for the upper back.',
  'Travels in two weeks, needs a hotel workout.',
  'Pull-ups without the band for the first time.',
  'Talked about sleep: the phone stays in the kitchen now.',
  'Wants to weigh himself less often. Agreed on Mondays only.',
  'Skipped cardio twice. Moved it to the mornings.',
  'Very steady month. Nothing to change.',
  'His son joins on Saturdays.',
]

/** More notes than a list shows at once, by two coaches. */
function seedManyNotes(practice: Practice, person?: SeededPerson) {
  const { store, orgId, ownerId } = practice
  // The first member other than the owner. In a practice with no second member this is undefined,
  // and the notes at odd positions get no author.
  const colleague = store.list(memberships, { org_id: orgId }).find(({ user_id }) => user_id !== ownerId)
  if (!person) return
  SESSION_NOTES.forEach((content, index) => {
    // From 2 days ago in steps of 11, so the ninth note is 90 days old.
    const created_at = daysAgo(practice, index * 11 + 2)
    // Every third note, starting with the first, is about a session and the others about progress.
    // Authors alternate, beginning with the owner: five notes by the owner, four by the colleague.
    store.insert(clientNotes, {
      org_id: orgId,
      client_id: person.clientId,
      category: index % 3 === 0 ? 'session' : 'progress',
      content,
      pinned: false,
      author_id: index % 2 ? colleague?.user_id : ownerId,
      created_at,
      updated_at: created_at,
    })
  })
}

const text = (...lines: string[]) => Buffer.from(lines.join('\n'))

/** One file of every kind that can be looked at, and one that can't, in folders inside folders. */
function seedDocuments(practice: Practice, person?: SeededPerson) {
  const { store, files, orgId, ownerId } = practice
  if (!person) return
  const about = { org_id: orgId, client_id: person.clientId }
  // Returns the id, so that a folder can be given as the parent of the next.
  const folder = (name: string, parent_folder_id: string | null) =>
    store.insert(clientFolders, { ...about, name, parent_folder_id }).id
  // Blood tests lie inside Health; Contracts gets no file, which leaves an empty folder to look
  // at.
  const health = folder('Health', null)
  const blood = folder('Blood tests', health)
  folder('Contracts', null)

  const clip = readFileSync(new URL('./exercises/clips/squat-side.mp4', import.meta.url))
  // A null folder means the top level. The export for the watch has the general binary type, so it
  // stands for the file without a preview.
  const all: [folderId: string | null, name: string, type: string, bytes: Uint8Array][] = [
    [null, 'First day, front.png', 'image/png', makePicture(600, 800, [190, 170, 150], [90, 110, 130])],
    [null, 'Coaching agreement.pdf', 'application/pdf', makePdf('Coaching agreement', ['Six months, from July.'])],
    [null, 'Deadlift from blocks.mp4', 'video/mp4', clip],
    [null, 'Voice memo.wav', 'audio/wav', makeSound(4)],
    [
      null,
      'Letter of the physiotherapist.docx',
      DOCX_TYPE,
      makeDocx(['Dear colleague,', 'No loaded flexion, please.']),
    ],
    [null, 'Watch export.fit', 'application/octet-stream', text('Only the watch can read this.')],
    [
      health,
      'Exercises at home.md',
      'text/markdown',
      text('# Every morning', '', '- **Cat-cow**, 10 times', '- Dead bug'),
    ],
    [health, 'Medication.txt', 'text/plain', text('Ramipril 5 mg in the morning.')],
    [blood, 'October.csv', 'text/csv', text('Marker,Value,Unit', 'LDL,128,mg/dl', 'HbA1c,5.4,%', 'Ferritin,96,ng/ml')],
  ]
  // Each file is 10 days younger than the one before, from 100 days down to 20 for the ninth.
  all.forEach(([folder_id, name, mime_type, bytes], index) => {
    // Bytes first, then the client's record: that one needs the size and the id of the stored
    // upload.
    const upload = files.save(
      store,
      { name, type: mime_type, bytes },
      { org_id: orgId, uploaded_by: ownerId, folder: 'client' },
    )
    store.insert(clientFiles, {
      ...about,
      folder_id,
      name,
      file_type: contentFileType(mime_type),
      mime_type,
      file_size: upload.size,
      storage_path: upload.id,
      created_by: ownerId,
      created_at: daysAgo(practice, 100 - index * 10),
    })
  })
  // Also shares one item of the practice's own content, the first that lies in no folder, if there
  // is any.
  const plate = store.list(contentFiles, { org_id: orgId, folder_id: null })[0]
  if (plate) assignItem(store, plate, person.clientId)
}

/**
 * Declared below its use, which works because `seedDocuments` is called only once the whole module
 * has loaded.
 */
const DOCX_TYPE = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'

/** A brief of two weeks ago, older than the latest check-in, and notes that wait for a yes or no. */
function seedAssistantsView(practice: Practice, person?: SeededPerson) {
  const { store, orgId, today } = practice
  if (!person) return
  const client = store.must(clients, person.clientId)
  // One moment serves both the material and `generated_at`, so the brief is dated to the day it
  // was worked out for.
  const now = new Date(today.getTime() - 14 * DAY_MS)
  const material = materialOf({ store, now }, client)
  // The phase is kept beside the written brief, as it was at that moment.
  const content = { ...writeBrief(material), phase: material.phase }
  // Stored under the client's own id, which ties one brief to one client.
  store.put(briefs, { id: client.id, client_id: client.id, org_id: orgId, content, generated_at: now.toISOString() })
  const notes = [
    ['Equipment', 'training', 'Has dumbbells up to 24 kg at home.', 'Message of last week'],
    ['Eats late', 'nutrition', 'Dinner is never before nine on weekdays.', 'Check-in of last month'],
  ]
  for (const [title, category, text, evidence] of notes) {
    const payload = { title, category, content: text, evidence }
    // Each note goes in as a proposal with its evidence, not as a note of the client.
    propose(store, { org_id: orgId, client_id: client.id, feature: 'client_notes', payload, in_queue: false })
  }
}

/** He writes about his knee, and lifted less in his last workout: worth a look. */
function seedSoreKnee({ store }: Practice, person?: SeededPerson) {
  // Without a person or without a logged workout this is undefined, and nothing changes.
  const latest = person && store.list(workoutLogs, { client_id: person.clientId }, { order: '-log_date' })[0]
  if (!latest) return
  // Three quarters of the load, in whole numbers: 60 becomes 45, and 62.5 becomes 47. A set
  // without a load stays null, so it doesn't turn into a lift of 0.
  const lighter = (load: number | null) => (load === null ? null : Math.round(load * 0.75))
  // Builds new sets and leaves everything but the load as it was, so only the weight looks worse
  // than before.
  const set_logs = latest.set_logs.map((set) => ({ ...set, load_numeric: lighter(set.load_numeric) }))
  store.update(workoutLogs, latest.id, { set_logs })
}
