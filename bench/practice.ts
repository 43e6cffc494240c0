/*
 * Makes practices with chosen amounts of data and keeps them on disk, so that the benchmarks can
 * start a server from a folder. Functions such as "yearOf" and "listsOf" give "practiceOf" a name,
 * a list of people and sometimes a callback. It seeds a new store with those people, runs the
 * callback in one transaction and returns the folder. The callbacks mostly copy seeded rows
 * without their id and insert them with a few fields replaced. A kept folder is found by its name
 * alone, so after a change to the people or to a callback, the old data is served until the folder
 * is made again.
 */
import { existsSync, mkdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { normalizeFoodName } from '@/lib/foods/names'
import { FIELD_KINDS, MEDIA_FIELD_KINDS } from '@/lib/forms/questionKinds'
import type { FormField, FormSection } from '@/lib/forms/structure'
import { PHASE_TYPES } from '@/lib/goals/phases'
import { newExerciseGroup, newSection } from '@/lib/workout/factories'
import { clients, PLATFORM_ORG_ID } from '../server/accounts'
import { Files } from '../server/files'
import '../server/rooms'
import { chatMessages, conversations } from '../server/rooms/chat/records'
import { clientFiles, clientNotes } from '../server/rooms/client/records'
import { exercises } from '../server/rooms/exercises/records'
import { foods } from '../server/rooms/foods/records'
import { forms } from '../server/rooms/forms/records'
import { coachingPhases } from '../server/rooms/goals/phases'
import { foodLogs } from '../server/rooms/nutrition-center'
import { workouts } from '../server/rooms/workout/records'
import { seedIfEmpty } from '../server/seed'
import { PEOPLE, type Person } from '../server/seed/people'
import { Store } from '../server/store'
import { COACH } from '../tests/support/server'

/**
 * Relative to the working directory: started from elsewhere, the benchmarks look for their
 * practices there and make new ones.
 */
const FOLDER = 'data/bench'
/** Its records are dated relative to the day on which they were made, so they must not grow old. */
const FRESH_DAYS = 3

/** The data folder of a practice made for measuring. Making one takes a while, so it is kept for the next runs. */
export async function practiceOf(name: string, people: Person[], more: (store: Store) => void = () => {}) {
  const folder = join(FOLDER, name)
  // The existence check comes first because "statSync" throws for a missing path. The age is
  // compared in milliseconds: three days are 259,200,000.
  const isFresh = existsSync(folder) && Date.now() - statSync(folder).mtimeMs < FRESH_DAYS * 86_400_000
  if (isFresh) return folder
  console.log(`Making the practice "${name}"…`)
  const started = Date.now()
  // The practice grows beside its final place and gets its real name only at the end. A run that
  // breaks off therefore leaves just the ".unfinished" folder, which the check above doesn't look
  // at and the next attempt deletes.
  const unfinished = `${folder}.unfinished`
  for (const old of [folder, unfinished]) rmSync(old, { recursive: true, force: true })
  mkdirSync(unfinished, { recursive: true })
  const store = new Store(join(unfinished, 'practice.db'))
  // "quietRounds" in bench/settings.ts opens the files of a kept practice with this same text, so
  // a change here belongs there too.
  const files = new Files(join(unfinished, 'files'), Buffer.from('made for measuring'))
  await seedIfEmpty({ store, files, password: COACH.password, people })
  // The callback has to be synchronous: nothing awaits it, and the store is closed right
  // afterwards. If it throws, the rename is not reached and no practice is kept.
  store.transaction(() => more(store))
  store.close()
  renameSync(unfinished, folder)
  console.log(`Made in ${Math.round((Date.now() - started) / 1000)} s. Measuring goes on…`)
  return folder
}

/** The organisation of the coach who measures; there are others. */
export const practiceId = (store: Store) =>
  store.list(clients).find(({ full_name }) => full_name === PEOPLE[0]!.name)!.org_id

/** Every kind of client comes early, so that a small crowd has them all. */
const turnOf = (person: Person) => PEOPLE.filter(({ story }) => story === person.story).indexOf(person)
/**
 * Sorted by each person's position among those with the same story: the first of every story, then
 * the second of every story, and so on. Stories A, A, B thus become A, B, A. The copy matters
 * because "sort" works in place and the order of PEOPLE is used elsewhere. The sort is stable, so
 * PEOPLE[0] stays in front, and "practiceId" finds that name even in a small crowd.
 */
const MIXED = [...PEOPLE].sort((a, b) => turnOf(a) - turnOf(b))

/** So many clients, who have been coached for up to a year. */
export const yearOf = (count: number) =>
  practiceOf(
    `year-${count}`,
    Array.from({ length: count }, (_, index) => {
      const person = MIXED[index % MIXED.length]!
      // Later rounds get a number so that names differ. If there were 12 people, index 25 would be
      // the second person in round 2, with " 3" after the name. The first round keeps the plain
      // names, which "practiceId" searches for.
      const round = Math.floor(index / MIXED.length)
      return { ...person, name: round ? `${person.name} ${round + 1}` : person.name, weeks: person.weeks * 2 }
    }),
  )

export const demonstration = () => practiceOf('demonstration', PEOPLE)

/** Trains five times a week, in "twoYearsOfTraining" for two years: some 500 logs with 10,000 sets. */
export const EAGER = PEOPLE.find((person) => person.sessions === 5 && person.story === 'thriving')!

/**
 * Only the weeks of this one person change. The name stays, because the callbacks below find the
 * client by it.
 */
const WITH_EAGER = PEOPLE.map((person) => (person === EAGER ? { ...person, weeks: 104 } : person))

/** The demonstration practice, with one client who has been there longer. */
export const twoYearsOfTraining = () => practiceOf('two-years-of-training', WITH_EAGER)

const FOODS_A_DAY = 15

/** The same client has logged so many foods every day of these two years. */
export const twoYearsOfFood = () =>
  practiceOf('two-years-of-food', WITH_EAGER, (store) => {
    const { id: client_id } = store.list(clients).find(({ full_name }) => full_name === EAGER.name)!
    // Read once, before anything is inserted. The copies made below are therefore neither counted
    // as known foods of a day nor copied again.
    const logged = store.list(foodLogs, { client_id })
    for (let back = 0; back < 730; back++) {
      const logged_date = shiftIsoDate(toIsoDate(new Date()), -back)
      const known = logged.filter((food) => food.logged_date === logged_date).length
      // Starts after the foods that the day already has, so a day with 4 gets 11 more and a day
      // with 15 or more gets none.
      for (let index = known; index < FOODS_A_DAY; index++) {
        // Moves the start by seven logs per day, so that neighbouring days don't list the same
        // foods: yesterday's index 4 takes log 11. It needs at least one seeded log, or the
        // remainder is NaN and the destructuring throws.
        const { id: _, ...food } = logged[(back * 7 + index) % logged.length]!
        store.insert(foodLogs, { ...food, logged_date, created_date: logged_date })
      }
    }
  })

/** Of this client there are also 300 notes and 500 files, and their check-in has 60 questions. */
export const longRecord = () =>
  practiceOf('long-record', WITH_EAGER, (store) => {
    const { id: client_id, org_id } = store.list(clients).find(({ full_name }) => full_name === EAGER.name)!
    const about = { org_id, client_id }
    // One day apart, counted from the start of 2025: index 0 is 1 January and index 299 is 27
    // October. The dates are fixed, unlike those that count back from today.
    const created_at = (index: number) => new Date(Date.parse('2025-01-01') + index * 86_400_000).toISOString()
    for (let index = 0; index < 300; index++) {
      const content = `Session ${index + 1}: slept well, lifted well.`
      const note = { category: 'session', content, pinned: index < 3, created_at: created_at(index) } as const
      store.insert(clientNotes, { ...about, ...note })
    }
    // One stored file serves as the pattern for all 500 rows. Whatever "place" and the new name
    // don't replace is the same in each of them. "place" is spread after "file" so that the rows
    // belong to this client, whoever owned the pattern.
    const { id: _, ...file } = store.list(clientFiles)[0]!
    for (let index = 0; index < 500; index++) {
      const place = { ...about, folder_id: null, created_at: created_at(index) }
      store.insert(clientFiles, { ...file, ...place, name: `Photo ${index + 1}.png` })
    }
    const fields = Array.from({ length: 60 }, (_, index) => questionAt(index))
    const [checkIn] = store.list(forms, { client_id, category: 'check_in' })
    // Replaces the whole structure of the client's check-in, not only its questions. Groups,
    // sections and steps are emptied too, as theirs could name fields that are gone.
    store.update(forms, checkIn!.id, { fields_json: { fields, groups: [], sections: [], steps: [] } })
  })

/** Of this client there are eight phases of a quarter each. */
export const eightPhases = () =>
  practiceOf('eight-phases', WITH_EAGER, (store) => {
    const { id: client_id, org_id } = store.list(clients).find(({ full_name }) => full_name === EAGER.name)!
    // The seeded phases go first, so that exactly the eight below remain and none overlaps them.
    for (const { id } of store.list(coachingPhases, { client_id })) store.remove(coachingPhases, id)
    for (let index = 0; index < 8; index++) {
      const place = { client_id, org_id, planned_weeks: 13, target_json: null }
      const status = index === 7 ? 'active' : 'completed'
      // Phases of 91 days that follow each other without a gap. Index 0 starts 721 days ago and
      // ends 631 days ago, and index 1 starts 630 days ago. The added 7 puts the start of the last
      // one 84 days back, so that today opens its thirteenth and last planned week.
      const start_date = shiftIsoDate(toIsoDate(new Date()), -7 * 13 * (8 - index) + 7)
      const end_date = index === 7 ? null : shiftIsoDate(start_date, 7 * 13 - 1)
      const words = {
        phase_type: PHASE_TYPES[index % 6]!.value,
        custom_label: `Phase ${index + 1}`,
        notes: null,
        goal: null,
      }
      store.insert(coachingPhases, { ...place, ...words, status, start_date, end_date })
    }
  })

const PREPARED = ['baked', 'canned, drained', 'dried', 'fried in oil', 'frozen', 'microwaved', 'salted', 'stewed']

/** Fills the practice's library up to so many foods: most are its own, as after importing public food tables. */
export function addFoods(store: Store, count: number) {
  // The platform's foods are the patterns, while the copies belong to the practice.
  const orgId = practiceId(store)
  const known = store.list(foods, { org_id: PLATFORM_ORG_ID })
  // Counts from the foods of all owners, so "count" is the total in the store. If there are that
  // many already, nothing is added.
  for (let index = store.list(foods).length; index < count; index++) {
    const { id: _, ...food } = known[index % known.length]!
    // The round keeps the names apart once the patterns repeat. With 100 patterns, index 250
    // copies number 50 in round 2 and adds "dried, sample 2". The eight preparations repeat after
    // eight rounds, but the sample number goes on.
    const round = Math.floor(index / known.length)
    const name = `${food.name}, ${PREPARED[round % PREPARED.length]}, sample ${round}`
    // Worked out again from the new name, since the copied row carries the normalized name of its
    // pattern.
    const normalized_name = normalizeFoodName(name)
    store.insert(foods, { ...food, org_id: orgId, name, normalized_name, is_platform: false, list_position: null })
  }
}

/** The demonstration practice with so many foods. */
export const foodsOf = (count: number) => practiceOf(`foods-${count}`, PEOPLE, (store) => addFoods(store, count))

/**
 * Totals to reach, not amounts to add. Surplus exercises are removed, but a number of clients
 * below the seeded one leaves the seeded clients as they are.
 */
export interface Sizes {
  clients: number
  exercises: number
  /** Rows of the workout with the id BENCH_WORKOUT. */
  rows: number
}

export const BENCH_WORKOUT = 'made-for-measuring'
/** A conversation with ten messages for every row of the workout. */
export const BENCH_CHAT = 'chat-made-for-measuring'

/** A form with three questions for every four rows of the workout. */
export const BENCH_FORM = 'form-made-for-measuring'
const QUESTIONS = [...FIELD_KINDS, ...MEDIA_FIELD_KINDS]

/**
 * Goes through the kinds of question in turn. The id is set from the index, so that the sections
 * of a form can refer to it and a repeated kind doesn't repeat an id.
 */
function questionAt(index: number) {
  const question = QUESTIONS[index % QUESTIONS.length]!.create()
  return { ...question, id: `field-${index}`, label: `Question ${index + 1}` } as FormField
}

/** The demonstration practice with longer lists. */
export const listsOf = (sizes: Sizes) =>
  practiceOf(`lists-${sizes.clients}-${sizes.exercises}-${sizes.rows}`, PEOPLE, (store) => {
    const orgId = practiceId(store)
    const people = store.list(clients, { org_id: orgId })
    for (let index = people.length; index < sizes.clients; index++) {
      const { id: _, ...client } = people[index % people.length]!
      const full_name = `${client.full_name} ${Math.floor(index / people.length) + 1}`
      store.insert(clients, { ...client, full_name, email: `client${index}@mail.example` })
    }

    const known = store.list(exercises, { org_id: PLATFORM_ORG_ID })
    // Only the platform's exercises are counted and trimmed. Copies keep the owner of their
    // pattern and so count as the platform's too.
    for (const surplus of known.slice(sizes.exercises)) store.remove(exercises, surplus.id)
    for (let index = known.length; index < sizes.exercises; index++) {
      const { id: _, ...exercise } = known[index % known.length]!
      store.insert(exercises, { ...exercise, name: `${exercise.name} ${Math.floor(index / known.length) + 1}` })
    }

    const model = store.list(workouts, { org_id: orgId, shelf: 'library' }).find((one) => one.content_json?.sections)!
    const found = model.content_json!.sections!.flatMap((section) => section.groups.flatMap((group) => group.exercises))
    // Every group holds a single exercise, which is why "orderIndex" is 0 in each row. The rows
    // repeat the exercises of the model, with ids of their own.
    const groups = Array.from({ length: sizes.rows }, (_, index) => {
      const row = { ...found[index % found.length]!, id: `row-${index}`, orderIndex: 0 }
      return { ...newExerciseGroup(index), id: `group-${index}`, exercises: [row] }
    })
    // Ten parts for any number of rows. "slice" cuts fractions off, and the end of one part is the
    // start of the next, so no row is lost or doubled: 25 rows give parts of 2 and 3 in turn.
    const sections = Array.from({ length: 10 }, (_, index) => ({
      ...newSection(index),
      name: `Part ${index + 1}`,
      groups: groups.slice((index * sizes.rows) / 10, ((index + 1) * sizes.rows) / 10),
    }))
    store.insert(workouts, { ...model, id: BENCH_WORKOUT, content_json: { ...model.content_json!, sections } })

    const fields = Array.from({ length: sizes.rows * 0.75 }, (_, index) => questionAt(index))
    const parts = Array.from({ length: 10 }, (_, index): FormSection => {
      // Sections hold only the ids of their questions; the questions themselves stay in the flat
      // list of the form.
      const ids = fields
        .map((field) => field.id)
        .slice((index * fields.length) / 10, ((index + 1) * fields.length) / 10)
      return { id: `part-${index}`, type: 'section', title: `Part ${index + 1}`, itemIds: ids }
    })
    const { id: _, ...form } = store.list(forms, { org_id: orgId, category: 'check_in' })[0]!
    const fields_json = { fields, groups: [], sections: parts, steps: [] }
    store.insert(forms, { ...form, id: BENCH_FORM, client_id: null, name: 'Long form', fields_json })

    const said = store.list(chatMessages, { delivery_status: 'sent' }, { limit: 100 })
    store.insert(conversations, { id: BENCH_CHAT, org_id: orgId, type: 'group', name: 'Long talk' })
    for (let index = 0; index < 10 * sizes.rows; index++) {
      const { id: _, ...message } = said[index % said.length]!
      const created_at = new Date(Date.parse('2026-01-01') + index * 600_000).toISOString()
      // Messages are ten minutes apart, so index 6 is an hour after the first. The reference to a
      // submitted form is cleared, so that a copied message doesn't point to the submission of its
      // pattern.
      store.insert(chatMessages, { ...message, conversation_id: BENCH_CHAT, form_submission_id: null, created_at })
    }
  })
