/*
 * Fills the store with a coach's supplement library, four protocol templates and the copies that
 * clients hold. The names in a template are looked up in the same list that the library rows come
 * from, so each protocol carries its own items and not links to library rows. Templates go in
 * before the client loop, because every copy records the id of the template it was made from.
 * Dates count back from the practice's today, so the ages stay the same whatever day that is.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { newSupplementItem } from '@/lib/meals/supplements'
import { supplementLibrary, supplementPlans } from '../../rooms/meals/supplements'
import type { Aim } from '../people'
import type { Practice } from '../practice'

const shop = (page: string) => `https://www.northside-shop.example/${page}`

type Saved = [name: string, dosage?: string, time?: string, notes?: string, link?: string]

/** Some of them complete, others only a name to be found by. */
const SAVED: Saved[] = [
  ['Creatine monohydrate', '5 g', 'Any time', 'Every day, also without training.', shop('creatine')],
  ['Whey protein', '30 g', 'Post-workout', 'Only where food doesn’t reach the protein target.', shop('whey')],
  ['Vitamin D3', '2000 IU', 'Morning', 'With a meal that has some fat in it.', shop('vitamin-d3')],
  ['Omega-3', '2 g', 'Noon', 'Keep it in the fridge once it is open.', shop('omega-3')],
  ['Magnesium bisglycinate', '300 mg', 'Before bed'],
  ['Caffeine', '200 mg', 'Pre-workout', 'Not after 3 pm.'],
  ['Electrolytes', '1 sachet', undefined, 'On hot days and for sessions above 90 minutes.'],
  ['Iron', undefined, 'Morning', 'Only after a blood test, and away from coffee.'],
  ['Vitamin B12', '1000 µg', 'Morning'],
  ['Zinc', '15 mg', 'Evening'],
  ['Psyllium husk', '5 g', undefined, 'With a large glass of water.'],
  ['Ashwagandha'],
]

interface Template {
  name: string
  description: string | null
  notes: string | null
  /** How long ago it was written. */
  days: number
  /**
   * Each name must match one in SAVED letter for letter, since itemOf looks it up by equality and
   * has no fallback.
   */
  items: string[]
}

const BASICS: Template = {
  name: 'Everyday basics',
  description: 'What almost everybody does well with',
  notes: 'Food first. These only fill what is hard to reach with meals.',
  days: 160,
  items: ['Vitamin D3', 'Omega-3', 'Magnesium bisglycinate'],
}
const STRENGTH: Template = {
  name: 'Strength and size',
  description: 'For clients who train three times a week or more',
  notes: null,
  days: 96,
  items: ['Creatine monohydrate', 'Whey protein', 'Vitamin D3', 'Caffeine'],
}
const PREP: Template = {
  name: 'Competition prep, last twelve weeks',
  description: 'Covers what a long deficit leaves out',
  notes: 'Nothing new in the last ten days.\nWrite to me before you add anything from the shop yourself.',
  days: 41,
  items: [
    'Creatine monohydrate',
    'Whey protein',
    'Omega-3',
    'Vitamin D3',
    'Magnesium bisglycinate',
    'Electrolytes',
    'Caffeine',
  ],
}
const PLANT_BASED: Template = { name: 'Plant-based', description: null, notes: null, days: 12, items: ['Vitamin B12'] }

/**
 * An aim that is missing here falls back to BASICS in the client loop.
 */
const FOR_AIM: Partial<Record<Aim, Template>> = { gaining: STRENGTH, contest_prep: PREP }

/** The coach's saved supplements, protocols made of them, and copies for about a third of the clients. */
export function seedSupplements({ store, orgId: org_id, people, today }: Practice) {
  const morningOf = (days: number) => `${shiftIsoDate(toIsoDate(today), -days)}T08:30:00.000Z`

  // The defaults turn left-out parts into null. Ages fall by a day per entry, from 200 days for
  // the first to 189 for the twelfth, so the library is older than the oldest template with its
  // 160 days.
  SAVED.forEach(([name, dosage = null, time = null, notes = null, link = null], at) => {
    store.insert(supplementLibrary, {
      org_id,
      name,
      default_dosage: dosage,
      default_time_of_day: time,
      default_notes: notes,
      default_link: link,
      created_at: morningOf(200 - at),
    })
  })

  const itemOf = (wanted: string) => {
    const [name, dosage, timeOfDay, notes, link] = SAVED.find(([saved]) => saved === wanted)!
    return newSupplementItem({ name, dosage, timeOfDay, notes, link })
  }
  // The fields in more come after the defaults, so a client copy can replace client_id,
  // source_template_id and is_active. created_at stands behind them and always follows days.
  const add = ({ name, description, notes, items }: Template, more: object, days: number) =>
    store.insert(supplementPlans, {
      org_id,
      name,
      description,
      notes,
      supplements_json: items.map(itemOf),
      client_id: null,
      source_template_id: null,
      is_active: true,
      ...more,
      created_at: morningOf(days),
    })
  // Keyed by the template object itself, so copies must be looked up with the same constants.
  const ids = new Map([BASICS, STRENGTH, PREP, PLANT_BASED].map((one) => [one, add(one, {}, one.days).id]))

  people.forEach((person, index) => {
    // Indexes 1, 4, 7 and so on get a protocol, unless that person is a lead.
    if (index % 3 !== 1 || person.story === 'lead') return
    const given = FOR_AIM[person.aim] ?? BASICS
    const copyOf = (template: Template) => ({ client_id: person.clientId, source_template_id: ids.get(template) })
    // Every second one began with the basics and was then given something else.
    if (given !== BASICS && index % 2 === 0) add(BASICS, { ...copyOf(BASICS), is_active: false }, 60)
    // Index 4 gives 24 days ago, and 34 is the highest result. The copy is therefore newer than an
    // earlier BASICS copy of 60 days.
    add(given, { ...copyOf(given), is_active: person.story !== 'archived' }, Math.min(given.days, 20 + (index % 15)))
  })
}
