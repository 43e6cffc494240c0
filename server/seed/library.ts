/*
 * Gives the practice a content library, tags on clients and notes about them. The material comes
 * first as nested folders and files, some made on the spot, and is then assigned to groups of
 * clients picked by their story. Tags follow from a client's place in the list and aim, notes from
 * a random draw. Everything reads the people of the practice, so the clients must have been seeded
 * before.
 */
import { randomUUID } from 'node:crypto'
import { contentFileType } from '@/lib/content/records'
import { clientNotes } from '../rooms/client/records'
import { assignItem } from '../rooms/content/assign'
import { contentFiles, contentFolders } from '../rooms/content/records'
import { addTags, tags } from '../rooms/tags/links'
import { sampleFile } from './exercises/catalogue'
import { makeDocx, makePdf, makePicture } from './madeFiles'
import type { Practice } from './practice'
import { Random } from './random'

const text = (lines: string[]) => Buffer.from(lines.join('\n'))

/**
 * The first two entries are the introduction and a blank line. The cookbook further down drops
 * exactly these with slice(2), so keep two entries ahead of the numbered ones.
 */
const WELCOME = [
  'Read this first. It takes three minutes.',
  '',
  '1. Weigh yourself in the morning, three times a week is enough.',
  '2. Log your workouts in the app while you train.',
  '3. Send your check-in on your day, also after a bad week.',
  '4. Write whenever something hurts. Do not wait for the check-in.',
]

/** The coach's material, the private marks on clients and the notes about them. */
export function seedLibrary(practice: Practice) {
  seedMaterial(practice)
  seedTags(practice)
  seedNotes(practice)
}

function seedMaterial({ store, files, orgId, ownerId, people, today }: Practice) {
  // Falls by 8 before each file is stored, so the first of the ten is 82 days old and the last 10.
  // There is room for one more at 2 days; a twelfth would be dated in the future.
  let daysAgo = 90
  // Returns the stored folder, whose id is needed to put folders and files into it. Without a
  // parent it stands at the top level.
  const folder = (name: string, parent_folder_id: string | null = null, give_to_new_clients = false) =>
    store.insert(contentFolders, { org_id: orgId, name, parent_folder_id, give_to_new_clients })
  // One id for all files, which makes them count as a single upload.
  const upload_batch = randomUUID()
  // Stores the bytes and then a content record that describes them. A folder id of null leaves the
  // file outside all folders.
  const add = (folder_id: string | null, name: string, type: string, bytes: Uint8Array) => {
    // Saving has to come first, since the record takes its size and its storage path from the
    // result.
    const upload = files.save(store, { name, type, bytes }, { org_id: orgId, uploaded_by: ownerId, folder: 'content' })
    daysAgo -= 8
    return store.insert(contentFiles, {
      created_at: new Date(today.getTime() - daysAgo * 86_400_000).toISOString(),
      org_id: orgId,
      folder_id,
      name,
      file_type: contentFileType(type),
      mime_type: type,
      file_size: upload.size,
      storage_path: upload.id,
      created_by: ownerId,
      upload_batch,
      give_to_new_clients: false,
      allow_download: true,
    })
  }
  // The only folder marked for new clients. The people who are already there get it by an
  // assignment of their own below.
  const start = folder('Start here', null, true)
  const food = folder('Eating')
  const recipes = folder('Recipes', food.id)
  // Third level: Eating, Recipes, Under 15 minutes.
  const quick = folder('Under 15 minutes', recipes.id)
  const clips = folder('Technique')
  folder('Travelling')
  add(start.id, 'Welcome.pdf', 'application/pdf', makePdf('Welcome to Northside', WELCOME))
  add(
    start.id,
    'Taking your photos.txt',
    'text/plain',
    text(['Same place, same light, same time of day.', 'Phone at hip height, two metres away.']),
  )
  const list = add(
    food.id,
    'Shopping list.csv',
    'text/csv',
    text(['Food,Amount', 'Skyr,6 cups', 'Lentils,500 g', 'Chicken breast,1 kg', 'Frozen berries,750 g']),
  )
  add(
    recipes.id,
    'Lentil curry.txt',
    'text/plain',
    text([
      'Six portions, 32 g of protein each.',
      '',
      'Onion, garlic, curry paste, 400 g lentils, coconut milk, spinach.',
    ]),
  )
  add(quick.id, 'Skyr bowl.txt', 'text/plain', text(['250 g skyr, 100 g berries, 30 g oats, a spoon of honey.']))
  add(clips.id, 'Squat from the side.mp4', 'video/mp4', sampleFile('squat-side.mp4'))
  const plate = makePicture(900, 600, [120, 170, 90], [240, 200, 120])
  const lunch = add(null, 'Plate of a good lunch.png', 'image/png', plate)
  const letter = makeDocx(['Dear doctor,', 'my client trains three times a week and asks for your advice.'])
  const docx = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'
  add(null, 'Letter to the doctor.docx', docx, letter)
  add(null, 'Playlist for hard days.json', 'application/json', text(['{ "songs": 12, "minutes": 47 }']))
  const book = add(null, 'The short cookbook.pdf', 'application/pdf', makePdf('The short cookbook', WELCOME.slice(2)))
  // Files are stored as downloadable by add, so the one exception is set afterwards.
  store.update(contentFiles, book.id, { allow_download: false })

  const clientsOf = (story: string) => people.filter((one) => one.story === story)
  // Paused and archived clients are included here; only leads go without.
  for (const person of people.filter((one) => one.story !== 'lead')) assignItem(store, start, person.clientId)
  // Clients in active coaching. The groups below are cut from this list by position, so its order
  // decides who gets what.
  const coached = people.filter((one) => !['lead', 'paused', 'archived'].includes(one.story))
  // The first four in coaching and one paused client. With a smaller crowd the slices simply come
  // out shorter.
  for (const person of [...coached.slice(0, 4), ...clientsOf('paused').slice(0, 1)])
    assignItem(store, lunch, person.clientId)
  // One of them has the shopping list twice: by itself, and with the folder around it.
  for (const person of coached.slice(2, 4)) assignItem(store, food, person.clientId)
  // The third client in coaching is also the first of the two who got the folder. The check is for
  // a crowd with fewer than three.
  if (coached[2]) assignItem(store, list, coached[2].clientId)
}

/**
 * Creates three tags and hands them out by fixed rules, so the same crowd gets the same tags
 * again.
 */
function seedTags({ store, orgId, ownerId, people }: Practice) {
  const tag = (name: string, color: string) =>
    store.insert(tags, { org_id: orgId, name, color, category: 'client', is_system: false, created_by: ownerId }).id
  const [vip, stage, online] = [tag('VIP', 'bg-amber-500'), tag('Stage', 'bg-rose-500'), tag('Online', 'bg-sky-500')]
  people.forEach((person, index) => {
    // Positions 0, 9 and 18 are VIP, positions 1, 4 and 7 are Online. A multiple of nine leaves no
    // remainder by three, so nobody is both, while Stage can join either.
    const own = [index % 9 === 0 && vip, person.aim === 'contest_prep' && stage, index % 3 === 1 && online]
    // A rule that does not apply leaves false in the list, and only real ids may reach addTags.
    // The list can end up empty.
    const ids = own.filter((id) => id !== false)
    addTags(store, { id: person.clientId, org_id: orgId }, ids, person.clientId)
  })
}

/**
 * The category also decides whether a note is pinned: the medical ones are.
 */
const NOTES: [
  title: string,
  category: 'general' | 'medical' | 'nutrition' | 'training' | 'progress',
  content: string,
][] = [
  ['Left knee', 'medical', 'Torn meniscus in 2019, operated. No jumping, deep squats only without pain.'],
  ['Nut allergy', 'medical', 'Walnuts and hazelnuts. Carries an emergency set.'],
  ['Works shifts', 'general', 'Every third week at night. Plan the hard sessions for the free days.'],
  ['What motivates', 'general', 'Likes numbers and small bets. Does not like to be praised for weight.'],
  ['Breakfast', 'nutrition', 'Never hungry before ten. First meal after the morning meeting.'],
  ['Technique', 'training', 'Hips rise first in the deadlift. Cue: push the floor away.'],
  ['Call', 'progress', 'Happy with the pace. Wants to run a half marathon next year.'],
]

function seedNotes({ store, orgId, ownerId, people, today }: Practice) {
  // One generator serves all clients in turn, with seven draws each, so an added note or client
  // shifts the draws of those who come after.
  const random = new Random('notes')
  for (const person of people.filter((one) => one.story !== 'lead')) {
    const own = NOTES.filter(() => random.chance(0.35))
    // The index counts only the notes this client received, so they are dated 1, 10 and 19 days
    // after the start, and so on, but no later than today.
    own.forEach(([title, category, content], index) =>
      store.insert(clientNotes, {
        org_id: orgId,
        client_id: person.clientId,
        title,
        category,
        content,
        pinned: category === 'medical',
        author_id: ownerId,
        // Nothing is written ahead of time about those who have only just begun.
        created_at: new Date(
          Math.min(Date.parse(person.startDay) + (index * 9 + 1) * 86_400_000, today.getTime()),
        ).toISOString(),
      }),
    )
  }
}
