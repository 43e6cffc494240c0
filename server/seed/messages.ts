/*
 * Writes the chats of the practice: one group of runners and a conversation with each client who
 * is not a lead. A client's talk is built from answers to submitted check-ins, then questions with
 * replies, then worries for those who are slipping. Afterwards the newest message and the read
 * marks are set from what was really stored. The submissions must therefore exist before this
 * runs. Moments are ISO texts in UTC, so comparing them as strings compares them in time.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { memberships } from '../accounts'
import { directConversation, showAsNewest } from '../rooms/chat/deliver'
import { chatMessages, conversationMembers, conversations, type MessageRow, readMarks } from '../rooms/chat/records'
import { formSubmissions, type SubmissionRow } from '../rooms/forms/records'
import type { SeededPerson } from './clients'
import type { Practice } from './practice'
import { Random } from './random'
import { type Mood, REPLIES, TALKS, TROUBLES } from './words'

const HOUR_MS = 3_600_000
/**
 * Negative hours go back in time, as the invitation 50 hours ago shows.
 */
const after = (moment: string, hours: number) => new Date(Date.parse(moment) + hours * HOUR_MS).toISOString()

/** Months of talk with every client: answered check-ins, questions in between, and a few that wait for an answer. */
export function seedMessages(practice: Practice) {
  const { store, orgId, people, today } = practice
  for (const person of people.filter((one) => one.story !== 'lead')) seedTalk(practice, person)

  const runners = people.filter((one) => one.story === 'thriving').slice(0, 5)
  const group = store.insert(conversations, { org_id: orgId, type: 'group', name: 'Sunday Runners' })
  for (const { clientId } of runners) {
    store.insert(conversationMembers, { org_id: orgId, conversation_id: group.id, client_id: clientId })
  }
  const invite = after(today.toISOString(), -50)
  write(practice, group.id, invite, { body: 'Sunday at nine, at the lake. Who is in?' })
  // The replies come one, two and three hours after the invitation, so they are in the past as
  // well.
  runners.slice(0, 3).forEach((person, index) => {
    const body = ['Me!', 'In. Easy pace please 🙏', 'I will bring coffee.'][index]!
    write(practice, group.id, after(invite, index + 1), { body, ...by(person) })
  })
  const last = store.list(chatMessages, { conversation_id: group.id }, { order: '-created_at', limit: 1 })[0]!
  showAsNewest(store, last)
  // Reading up to the last message leaves nothing unread in the group for the owner.
  readUntil(practice, group.id, last.created_at!)
}

/**
 * Laid over the defaults of write, which otherwise speaks as the owner.
 */
const by = (person: SeededPerson): Partial<MessageRow> => ({
  sender_type: 'client',
  sender_id: person.clientId,
  from_client_id: person.clientId,
})

/**
 * Later fields win: the caller may replace any default, but created_at comes last and stays as
 * passed. Drafts use this to clear sent_at.
 */
const write = (
  { store, orgId, ownerId }: Practice,
  conversation_id: string,
  created_at: string,
  more: Partial<MessageRow>,
) =>
  store.insert(chatMessages, {
    conversation_id,
    org_id: orgId,
    sender_type: 'coach',
    sender_id: ownerId,
    body: null,
    attachment_url: null,
    attachment_type: null,
    delivery_status: 'sent',
    sent_at: created_at,
    ...more,
    created_at,
  })

function readUntil({ store, ownerId }: Practice, conversation_id: string, read_at: string) {
  // The id joins conversation and user, so there is one mark for each pair.
  store.put(readMarks, { id: `${conversation_id}:${ownerId}`, conversation_id, user_id: ownerId, read_at })
}

function seedTalk(practice: Practice, person: SeededPerson) {
  const { store, today } = practice
  // Each client has a generator of their own, named after them, so one talk does not disturb the
  // draws of another.
  const random = new Random(`talk ${person.name}`)
  const now = today.toISOString()
  const conversation = directConversation(store, { id: person.clientId, org_id: practice.orgId })
  // Drops whatever would lie in the future, so callers need not check their moments.
  const say = (moment: string, more: Partial<MessageRow>) =>
    moment < now ? write(practice, conversation.id, moment, more) : undefined

  const submissions = store.list(formSubmissions, { client_id: person.clientId }, { order: 'submitted_at' })
  // Check-ins draw from the same generator as the talk below, so another submission also changes
  // the questions' days and hours.
  for (const submission of submissions) answerCheckIn(practice, person, submission, random, say)

  // Who has a coach besides the owner hears from both.
  const colleague = store
    .list(memberships, { org_id: practice.orgId, role: 'coach' })
    .find((member) => member.assigned_client_ids?.includes(person.clientId))
  const usualHour = random.whole(5, 18)
  let day = shiftIsoDate(person.startDay, 3)
  // Everybody begins elsewhere, so that neighbours in the inbox seldom say the same.
  let talk = 7 * practice.people.indexOf(person)
  // The next question follows 5 to 16 days later, until the client's last day.
  for (; day <= person.lastDay; day = shiftIsoDate(day, random.whole(5, 16))) {
    const [question, answer] = TALKS[talk++ % TALKS.length]!
    const hour = random.chance(0.7) ? usualHour : random.whole(5, 19)
    const asked = `${day}T${String(hour).padStart(2, '0')}:${random.whole(10, 59)}:00.000Z`
    say(asked, { body: question, ...by(person) })
    // Questions from yesterday and today stay without a reply. If today is the 10th, the last one
    // answered is from the 8th.
    if (day < shiftIsoDate(toIsoDate(today), -1)) {
      const sender = colleague && random.chance(0.7) ? { sender_id: colleague.user_id } : {}
      say(after(asked, random.between(0.3, 5)), { body: answer, ...sender })
    }
  }

  if (person.story === 'slipping') {
    const turn = practice.people.filter((one) => one.story === 'slipping').indexOf(person)
    TROUBLES[turn % TROUBLES.length]!.forEach((body, index) => {
      // The first text falls on the last day and each further one five days earlier, so a list of
      // troubles runs from newest to oldest.
      say(`${shiftIsoDate(person.lastDay, -5 * index)}T06:20:00.000Z`, { body, ...by(person) })
    })
  }

  const thread = store.list(chatMessages, { conversation_id: conversation.id })
  // Drafts have not been sent and must not count as the newest message or as the coach's last
  // word.
  const sent = thread.filter((message) => message.delivery_status !== 'draft')
  const [last, lastOfClient] = [sent.at(-1), sent.findLast((message) => message.sender_type === 'client')]
  if (lastOfClient) showAsNewest(store, lastOfClient)
  // Comes after the client's message so that the overall last one is what remains on show.
  if (last) showAsNewest(store, last)
  store.update(conversations, conversation.id, {
    created_at: `${person.startDay}T00:00:00.000Z`,
    // Nobody has read what the coach is yet to write.
    client_read_at: [`${person.lastDay}T20:00:00.000Z`, practice.today.toISOString()].sort()[0]!,
  })
  // What came in after the coach's last word is still to be read.
  const lastOfCoach = sent.findLast((message) => message.sender_type === 'coach')
  // A coach who has never written has read only up to the client's start, so everything since is
  // unread.
  readUntil(practice, conversation.id, lastOfCoach?.created_at ?? person.startDay)
}

const draftTo = (person: SeededPerson, answering: Partial<MessageRow>): Partial<MessageRow> => ({
  ...answering,
  body: `Well done, ${person.firstName}. Let me look at your numbers.`,
  delivery_status: 'draft',
  sent_at: null,
})

/** Older check-ins are answered or ticked off; those of the last three days mostly wait. */
function answerCheckIn(
  practice: Practice,
  person: SeededPerson,
  submission: SubmissionRow,
  random: Random,
  say: (moment: string, more: Partial<MessageRow>) => void,
) {
  const { store, ownerId, today } = practice
  // Drawn before any of the early returns, so this draw is used up whatever happens to the
  // check-in.
  const replied = after(submission.submitted_at, random.between(3, 26))
  const answering = { form_submission_id: submission.id, checkin_submitted_at: submission.submitted_at }
  const open = practice.openCheckIns?.get(submission.id)
  // Listed check-ins are kept open on purpose, at most with a draft, and skip the chances below.
  if (open) {
    if (open.hasDraft) say(after(submission.submitted_at, 1), draftTo(person, answering))
    return
  }
  const isFresh = submission.submitted_at > after(today.toISOString(), -72)
  // Three out of four fresh ones wait, and a fifth of those have a draft dated one hour after the
  // submission.
  if (isFresh && random.chance(0.75)) {
    if (random.chance(0.2)) say(after(submission.submitted_at, 1), draftTo(person, answering))
    return
  }
  // A reply that would fall in the future is left out, and the check-in stays open.
  if (replied >= today.toISOString()) return
  if (random.chance(0.15)) {
    // Ticked off without a message: the review is noted on the submission alone.
    store.update(formSubmissions, submission.id, { reviewed_at: replied, reviewed_by: ownerId })
    return
  }
  const score = Number(submission.responses_json.field_plan)
  // From 8 up is good, 6 and 7 are fair, the rest is hard. A missing answer becomes NaN, fails
  // both comparisons and counts as hard.
  const mood: Mood = score >= 8 ? 'good' : score >= 6 ? 'fair' : 'hard'
  const body = random.pick(REPLIES[mood]).replace('{name}', person.firstName)
  say(replied, { body, ...answering })
}
