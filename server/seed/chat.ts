/*
 * Reworks the seeded history of a few clients and fills their chats. Two functions bend what is
 * already stored: one takes away recent check-ins, the other flattens a weight curve. The rest
 * adds messages, nearly all through a writer bound to one client's conversation, which saves the
 * attachment, inserts the row and moves the conversation forward only for a newer message.
 * Submissions, food logs, weights and drafted replies must be there first, since much of this
 * looks them up and skips what it doesn't find.
 */
import { readFileSync } from 'node:fs'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { AttachmentType } from '@/lib/chat/records'
import { directConversation, showAsNewest } from '../rooms/chat/deliver'
import { chatMessages, conversations, type MessageRow } from '../rooms/chat/records'
import { scheduledActivities } from '../rooms/client-training/records'
import { formSubmissions } from '../rooms/forms/records'
import { metricEntries } from '../rooms/metrics/entries'
import { foodLogs } from '../rooms/nutrition-center'
import type { SeededPerson } from './clients'
import { makePdf, makePicture, makeSound } from './madeFiles'
import type { Practice } from './practice'

const MINUTE_MS = 60_000
const personNamed = ({ people }: Practice, name: string) => people.find((person) => person.name === name)

/** One client answers everything but the check-ins: none of the last five weeks came. */
export function seedMissingCheckIns(practice: Practice) {
  const { store, today } = practice
  const person = personNamed(practice, 'Daniel Frost')
  if (!person) return
  // 36 days are five weeks and a day, so a check-in from exactly five weeks ago falls inside the
  // window too.
  const from = shiftIsoDate(toIsoDate(today), -36)
  for (const { id } of store.list(formSubmissions, { client_id: person.clientId, submitted_at: { from } })) {
    store.remove(formSubmissions, id)
  }
  // The calendar has to agree with the missing answers: check-ins marked completed in the same
  // window go back to pending.
  const own = { client_id: person.clientId, activity_type: 'checkin', status: 'completed' } as const
  for (const item of store.list(scheduledActivities, { ...own, scheduled_date: { from } })) {
    // Drops only the link to the submission, which would point to a row removed above. The rest of
    // the configuration stays.
    const { submission_id: _, ...config_json } = item.config_json as Record<string, unknown>
    store.update(scheduledActivities, item.id, { status: 'pending', config_json })
  }
}

/** One cut goes nowhere: the scale has stood still for three weeks. */
export function seedStalledCut(practice: Practice) {
  const { store, today } = practice
  const person = personNamed(practice, 'Oskar Lund')
  if (!person) return
  const recorded_date = { from: shiftIsoDate(toIsoDate(today), -22) }
  const own = { client_id: person.clientId, metric_key: 'sys-weight', recorded_date }
  const entries = store.list(metricEntries, own, { order: 'recorded_date' })
  // The oldest weight of the window sets the level. Without entries this is NaN, but then the loop
  // below has nothing to write.
  const level = Number(entries[0]?.value)
  entries.forEach((entry, index) => {
    // Every second entry lies 0.2 higher, with a drift of 0.01 per entry, so the line wobbles like
    // a real scale but goes nowhere. From 92 the values before `toTenth` are 92, 92.21, 92.02,
    // 92.23.
    store.update(metricEntries, entry.id, { value: toTenth(level + 0.2 * (index % 2) + 0.01 * index) })
  })
}

/** Besides plain texts: photos, files, voice notes, links, reactions, reviews of food, and a reply with all of it. */
export function seedChat(practice: Practice) {
  // The result keeps the order of the names. Each of the three may be undefined, and then only
  // that client's messages are left out.
  const [marta, lukas, petros] = ['Marta Albuquerque de Oliveira', 'Lukas Steiner', 'Petros Galanis'].map((name) =>
    personNamed(practice, name),
  )
  if (marta) {
    seedFiles(practice, marta)
    seedRichReply(practice, marta)
  }
  if (lukas) seedVoiceNotes(practice, lukas)
  seedFoodReviews(practice)
  if (petros) seedGreekTalk(practice, petros)
  seedLongDraft(practice)
}

/**
 * `type` is the MIME type of the bytes; `as` is the kind of attachment the message claims to
 * carry. The two are set apart: a CSV and a PDF both go out as 'file'.
 */
interface MadeFile {
  name: string
  type: string
  bytes: Uint8Array
  as: AttachmentType
}

/** Writes into a client's thread, between messages that are there already. */
function writerFor(practice: Practice, person: SeededPerson) {
  const { store, files, orgId, ownerId } = practice
  const { id: conversation_id } = directConversation(store, { id: person.clientId, org_id: orgId })
  // Only the client's side sets `from_client_id`; the coach's messages are sent in the name of the
  // owner.
  const sides = {
    coach: { sender_type: 'coach', sender_id: ownerId },
    client: { sender_type: 'client', sender_id: person.clientId, from_client_id: person.clientId },
  } as const
  // `more` is spread last and wins over everything before it. That is how a message can name an
  // attachment without passing a file, or bring a frame instead of a plain text.
  return (side: keyof typeof sides, moment: string, more: Partial<MessageRow>, file?: MadeFile) => {
    // The file is saved before the message, which copies its name, size, type and id from the
    // stored upload.
    const upload = file && files.save(store, file, { org_id: orgId, folder: 'chat' })
    const message = store.insert(chatMessages, {
      conversation_id,
      org_id: orgId,
      ...sides[side],
      body: null,
      attachment_url: upload ? files.publicUrl(upload) : null,
      attachment_type: file?.as ?? null,
      ...(upload && {
        attachment_name: upload.original_name,
        attachment_mime: upload.mime_type,
        attachment_size: upload.size,
        attachment_path: upload.id,
      }),
      delivery_status: 'sent',
      sent_at: moment,
      created_at: moment,
      ...more,
    })
    // Messages are written out of order and often in the past, so an old one must not become the
    // conversation's latest. ISO moments in UTC compare correctly as strings, and the empty string
    // lets the first message of a new conversation through.
    const newest = store.must(conversations, conversation_id).last_message_at ?? ''
    if (message.created_at! > newest) showAsNewest(store, message)
    return message
  }
}

/** A moment so many days back, in the middle of the day. */
const daysAgo = ({ today }: Practice, days: number, minutes = 0) =>
  new Date(Date.parse(`${shiftIsoDate(toIsoDate(today), -days)}T11:00:00.000Z`) + minutes * MINUTE_MS).toISOString()

/**
 * Resolved against this module, not the working directory, so the start folder of the server
 * doesn't matter.
 */
const clip = () => readFileSync(new URL('./exercises/clips/squat-side.mp4', import.meta.url))
const text = (lines: string[]) => Buffer.from(lines.join('\n'))
/**
 * The id joins person and emoji: two different emoji from one coach stay apart, while the same one
 * twice would collide.
 */
const reaction = (
  emoji: string,
  by: Pick<NonNullable<MessageRow['reactions']>[number], 'reactor_type' | 'reactor_id' | 'reactor_name'>,
) => ({
  id: `${by.reactor_id}:${emoji}`,
  emoji,
  ...by,
  created_at: null,
})

function seedFiles(practice: Practice, person: SeededPerson) {
  const write = writerFor(practice, person)
  const coach = { reactor_type: 'coach', reactor_id: practice.ownerId, reactor_name: 'Maria Lenk' } as const
  const client = { reactor_type: 'client', reactor_id: person.clientId, reactor_name: person.name } as const
  const picture = makePicture(480, 640, [214, 126, 78], [246, 226, 178])
  write(
    'client',
    daysAgo(practice, 12),
    { body: 'My lunch today. Is that enough protein?', reactions: [reaction('🥗', coach), reaction('👏', coach)] },
    { name: 'lunch.png', type: 'image/png', bytes: picture, as: 'image' },
  )
  write(
    'client',
    daysAgo(practice, 11),
    { body: 'And my squat from the side.' },
    { name: 'squat.mp4', type: 'video/mp4', bytes: clip(), as: 'video' },
  )
  // 40 minutes after the client's video of the same day, at 11:40 UTC, so the two stay in order.
  write(
    'coach',
    daysAgo(practice, 11, 40),
    { body: 'Here is the shopping list for next week.', reactions: [reaction('🙌', client)] },
    {
      name: 'Shopping list.pdf',
      type: 'application/pdf',
      bytes: makePdf('Shopping list', ['Oats, 500 g', 'Skyr, 4 cups', 'Eggs, 10', 'Frozen berries']),
      as: 'file',
    },
  )
  const table = text(['Exercise,Mon,Thu', 'Squat,60 kg,62.5 kg', 'Bench press,35 kg,35 kg', 'Row,40 kg,42.5 kg'])
  write(
    'client',
    daysAgo(practice, 10),
    { body: 'I keep my own notes too.' },
    { name: 'my lifts.csv', type: 'text/csv', bytes: table, as: 'file' },
  )
  // No text at all: the body stays null and the file is the whole message.
  write(
    'client',
    daysAgo(practice, 10, 5),
    {},
    { name: 'watch export.fit', type: 'application/octet-stream', bytes: text(['.FIT']), as: 'file' },
  )
  // Its file was removed since.
  write('client', daysAgo(practice, 9), {
    body: 'This was last summer.',
    attachment_url: '/api/files/gone/summer.jpg',
    attachment_type: 'image',
    attachment_name: 'summer.jpg',
    attachment_path: 'chat/gone.jpg',
  })
}

/** The last answered check-in was answered with a text, a voice note and a link. */
function seedRichReply(practice: Practice, person: SeededPerson) {
  const { store } = practice
  // Walks the submissions from the newest back and takes the first that has a sent message. A
  // newer check-in with no reply, or with only a draft, is passed over.
  const answered = store
    .list(formSubmissions, { client_id: person.clientId }, { order: '-submitted_at' })
    .map(({ id }) => store.first(chatMessages, { form_submission_id: id, delivery_status: 'sent' }))
    .find((message) => message !== undefined)
  if (!answered) return
  const write = writerFor(practice, person)
  const { form_submission_id, checkin_submitted_at, created_at } = answered
  // Both additions carry the submission's id and moment, which ties them to the same reply as the
  // text that is there already.
  const answer = { form_submission_id, checkin_submitted_at }
  // One and two seconds after the first message, so they sort right behind it: a reply of 18:00:00
  // is followed by 18:00:01 and 18:00:02.
  const later = (seconds: number) => new Date(Date.parse(created_at!) + seconds * 1000).toISOString()
  write(
    'coach',
    later(1),
    {
      ...answer,
      transcript: 'Great week. Keep the steps where they are, and add ten minutes of walking after dinner.',
      transcript_status: 'done',
    },
    voiceNote(4),
  )
  write('coach', later(2), { ...answer, body: 'The stretch I meant: https://example.org/hip-stretch' })
}

const voiceNote = (seconds: number): MadeFile => ({
  name: 'Voice note.wav',
  type: 'audio/wav',
  bytes: makeSound(seconds),
  as: 'voice',
})

function seedVoiceNotes(practice: Practice, person: SeededPerson) {
  const write = writerFor(practice, person)
  write(
    'client',
    daysAgo(practice, 8),
    {
      transcript: 'Hi, it is me. My left knee feels fine again, so can I go back to lunges on Thursday?',
      transcript_status: 'done',
    },
    voiceNote(5),
  )
  write(
    'coach',
    daysAgo(practice, 8, 25),
    { transcript: 'Yes, but start with half the weight, and stop if it pulls.', transcript_status: 'done' },
    voiceNote(3),
  )
  // The two cases without a transcript: nothing was said, and the transcription failed.
  write('client', daysAgo(practice, 7), { transcript_status: 'empty' }, voiceNote(1))
  write('client', daysAgo(practice, 7, 3), { transcript_status: 'failed' }, voiceNote(2))
}

/** A good and a bad day of the food log, each with the coach's word. */
function seedFoodReviews(practice: Practice) {
  const { store, people, today } = practice
  const from = shiftIsoDate(toIsoDate(today), -20)
  // Takes the last thriving client who logged any food within 20 days, since a review needs a
  // logged day to refer to.
  const person = people.findLast(
    ({ story, clientId }) =>
      story === 'thriving' && store.count(foodLogs, { client_id: clientId, logged_date: { from } }) > 0,
  )
  if (!person) return
  // Adds up the calories of each day, counting a food without a value as 0. Today is left out
  // because its log may still grow. The days end up sorted from the fewest calories to the most.
  const days = [
    ...groupBy(store.list(foodLogs, { client_id: person.clientId, logged_date: { from } }), (food) => food.logged_date),
  ]
    .map(([day, food]) => ({
      day,
      kcal: food.reduce((sum, one) => sum + Number(one.nutrients_snapshot_json?.kcal ?? 0), 0),
    }))
    .filter(({ day }) => day < toIsoDate(today))
    .sort((a, b) => a.kcal - b.kcal)
  // The middle and the last of the sorted days: with five days, indexes 2 and 4. With one or two
  // days both picks are the same object, so the check below leaves a single review; with none
  // there is no review.
  const [usual, most] = [days[Math.floor(days.length / 2)], days.at(-1)]
  const write = writerFor(practice, person)
  // Sent at 08:30 UTC on the morning after the day it judges; `frame_json` holds the reviewed day
  // itself.
  const review = (day: string, verdict: string, body: string | null) =>
    write('coach', `${shiftIsoDate(day, 1)}T08:30:00.000Z`, {
      body,
      frame_kind: 'food_review',
      frame_json: { day, verdict },
    })
  if (usual) review(usual.day, 'ok', 'Exactly like that. Breakfast carried the whole day.')
  if (most && most !== usual)
    review(most.day, 'off', 'A big evening. What was going on? No need to make up for it today.')
}

const GREEK_TALK: ['client' | 'coach', string][] = [
  ['client', 'Καλημέρα! Μετά την προπόνηση με πονάει λίγο η μέση.'],
  ['coach', 'Καλημέρα! Άφησε τα deadlifts αυτή την εβδομάδα και στείλε μου ένα βίντεο από τα squats.'],
  ['client', 'Εντάξει. Το μεσημέρι τρώω έξω, τι να διαλέξω;'],
  ['coach', 'Ψητό κοτόπουλο ή ψάρι με σαλάτα, και λίγο ψωμί αν πεινάς.'],
  ['client', 'Ευχαριστώ πολύ!'],
]

function seedGreekTalk(practice: Practice, person: SeededPerson) {
  const write = writerFor(practice, person)
  // Six days ago, 20 minutes apart: the five messages run from 11:00 to 12:20 UTC.
  GREEK_TALK.forEach(([side, body], index) => write(side, daysAgo(practice, 6, 20 * index), { body }))
}

/** One of the drafted replies has a second message. */
function seedLongDraft(practice: Practice) {
  const { store, people } = practice
  for (const person of people) {
    // Only the two latest submissions of a client are searched for a draft.
    const submissions = store.list(
      formSubmissions,
      { client_id: person.clientId },
      { order: '-submitted_at', limit: 2 },
    )
    for (const { id } of submissions) {
      const draft = store.first(chatMessages, { form_submission_id: id, delivery_status: 'draft' })
      if (!draft) continue
      // The copy leaves the id behind to become a row of its own, but keeps the submission and the
      // draft status, so both messages belong to one reply. It is inserted directly, not through
      // the writer, so a draft doesn't move the conversation's latest message.
      const { id: _, ...copied } = draft
      const moment = new Date(Date.parse(draft.created_at!) + MINUTE_MS).toISOString()
      store.insert(chatMessages, { ...copied, body: 'And how was your sleep over the weekend?', created_at: moment })
      // Ends the whole search, not just this client's: one draft with two messages is enough.
      return
    }
  }
}
