/*
 * Serves what clients have sent in, and lets a coach review it, delete it, answer it and keep a
 * note on it. Rows leave through one of two presenters that share a joiner for form, client, reply
 * and review state: the full one carries the questions and answers, the light one works on heads
 * without them. Access is settled before anything is presented, through a single reachable
 * submission or client, or through the set of clients seen, where null means no restriction.
 * Finishing a check-in sends its drafts first and marks it as reviewed itself only in one leftover
 * case.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { answerPlainText, questionLabel } from '@/lib/forms/answers'
import { formQuestions } from '@/lib/forms/questions'
import type { CheckInReply, FormSubmission, GoesAlong, ListedSubmission } from '@/lib/forms/records'
import type { FormContent } from '@/lib/forms/structure'
import { clientOf, clientsSeen, type Need, reachable } from '../../access'
import { clients } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { conflict, notFound } from '../../errors'
import { idList } from '../../fields'
import { organisationAsked } from '../../resource'
import { comparison } from '../../store'
import {
  draftersOf,
  dropDrafts,
  hasDrafts,
  repliesTo,
  replyStatusOf,
  sendDrafts,
  wereSent,
  whoIsReplying,
} from '../chat/replies'
import { canChangeNote, refuseColleaguesNote } from '../client/notes'
import { clientNotes } from '../client/records'
import { metricsOf } from '../daily-data/records'
import { metricsFrom, removeSubmission } from './answerValues'
import { checkInAnswers, isWaiting, receivedCheckIns, type SubmissionHead, submissionHeads } from './checkIns'
import { formSubmissions, forms, type SubmissionRow } from './records'

/** Joins who answered, the questions as they were then, and the coach's reply. */
function presentSubmissions(call: Call, found: SubmissionRow[]): FormSubmission[] {
  const replies = repliesTo(call, found)
  const join = joinerFor(call, found)
  return found.map((submission) => {
    // The questions stored with the submission come first, because the form may have been edited
    // since. Without them the form's present questions are used, and if the form is gone too, an
    // empty list.
    const fields_json = submission.form_fields_json ?? call.store.get(forms, submission.form_id)?.fields_json ?? []
    return { ...submission, ...join(submission, replies.get(submission.id), fields_json) }
  })
}

/** The same without questions, answers and messages, for lists that reach back for years. */
function listSubmissions(call: Call, found: SubmissionHead[]): ListedSubmission[] {
  const answerTo = checkInAnswers(
    call.store,
    found.map(({ id }) => id),
  )
  const join = joinerFor(call, found)
  return found.map((submission) => {
    return { ...submission, ...join(submission, answerTo(submission.id)?.reply, []) }
  })
}

/** What goes with each submission, with its client read once for all of theirs. */
function joinerFor(call: Call, found: SubmissionHead[]) {
  // A submission without a client adds nothing here, since an empty array disappears in flatMap;
  // its client is later presented as null.
  const ids = [...new Set(found.flatMap(({ client_id }) => client_id ?? []))]
  const senders = new Map(
    call.store
      .list(clients, { id: ids })
      .map(({ id, full_name, email, avatar_url }) => [
        id,
        { full_name, email: email ?? null, avatar_url: avatar_url ?? null },
      ]),
  )
  // The result is spread over the submission by both presenters, so its keys win. That is why the
  // flat name and category are set to undefined: they override the stored values and then drop out
  // of the JSON.
  return (submission: SubmissionHead, reply: CheckInReply | null = null, fields_json: FormContent) => {
    const reply_status = replyStatusOf(submission, reply)
    return {
      // The form's name and category stand in the form.
      form_name: undefined,
      form_category: undefined,
      form: { id: submission.form_id, name: submission.form_name, category: submission.form_category, fields_json },
      client: senders.get(submission.client_id ?? '') ?? null,
      reply,
      reply_status,
      // An answer is a review too, whichever way it was sent.
      reviewed_at: submission.reviewed_at ?? (reply_status === 'answered' ? reply?.sent_at : null) ?? null,
    }
  }
}

const newestFirst = { order: '-submitted_at' } as const

/**
 * Without a need only reachability is asked here; the writing routes that leave it out name their
 * permission in the route itself.
 */
const submissionOf = (call: Call, need?: Need) => reachable(call, formSubmissions, call.params.id!, need)

cachedRoute('/form-submissions', (call) => {
  const orgId = organisationAsked(call, 'can_view_check_ins')
  const seen = clientsSeen(call, orgId)
  if (call.query.answers === 'false') {
    return listSubmissions(
      call,
      newestHeads(call, seen, (head) => head.org_id === orgId),
    )
  }
  // Every page asks for those that wait, for its badge: years of answered ones stay where they are.
  const waiting = call.query.awaiting === 'true' ? receivedCheckIns(call.store, orgId, seen).filter(isWaiting) : null
  // The waiting ids were already narrowed to this organisation and the clients seen, so asking by
  // id is enough. Otherwise the whole organisation is read and the filter below does the
  // narrowing.
  const wanted = waiting ? { id: waiting.map(({ submission }) => submission.id) } : { org_id: orgId }
  const found = call.store
    .list(formSubmissions, wanted, newestFirst)
    .filter(({ client_id }) => !seen || (client_id && seen.has(client_id)))
  // The questions already stand in the joined form: sent once, the whole list is half as long.
  return presentSubmissions(call, found).map(({ form_fields_json: _, ...submission }) => submission)
})

/** The figure on the tab of those that are done: their list is years long. */
cachedRoute('/check-ins/done-count', (call) => {
  const orgId = organisationAsked(call, 'can_view_check_ins')
  const received = receivedCheckIns(call.store, orgId, clientsSeen(call, orgId))
  // Done is whatever was received and no longer waits: of 12 received with 3 waiting, 9 are done.
  return { done: received.length - received.filter(isWaiting).length }
})

route('GET', '/clients/:id/form-submissions', (call) => {
  const client = clientOf(call, call.params.id!, 'can_view_check_ins')
  return presentSubmissions(call, call.store.list(formSubmissions, { client_id: client.id }, newestFirst))
})

/** What was sent for a form; for a template also what clients sent for their own copies of it. */
cachedRoute('/forms/:id/submissions', (call) => {
  const form = reachable(call, forms, call.params.id!, 'can_view_check_ins', true)
  const seen = clientsSeen(call, form.org_id)
  // Templates that were themselves made from this form have no client and are left out; only
  // clients' copies bring in their submissions.
  const copies = call.store.list(forms, { source_form_id: form.id }).filter((copy) => copy.client_id)
  const ids = new Set([form.id, ...copies.map((copy) => copy.id)])
  // Heads are enough to choose and sort by. The full rows, with their answers, are read only if
  // the caller wants them.
  const found = newestHeads(call, seen, (head) => ids.has(head.form_id) && head.org_id === form.org_id)
  if (call.query.answers === 'false') return listSubmissions(call, found)
  const wanted = found.map((head) => head.id)
  return presentSubmissions(call, call.store.list(formSubmissions, { id: wanted }, newestFirst))
})

/**
 * Applies the same rule on seen clients as the main list, so that the light and the full variant
 * show the same submissions. The sort works on a fresh array, not on the stored heads.
 */
const newestHeads = (call: Call, seen: Set<string> | null, isWanted: (head: SubmissionHead) => boolean) =>
  [...submissionHeads(call.store).values()]
    .filter((head) => isWanted(head) && (!seen || (head.client_id && seen.has(head.client_id))))
    .sort(comparison(['-submitted_at']))

route('GET', '/form-submissions/:id', (call) => presentSubmissions(call, [submissionOf(call, 'can_view_check_ins')])[0])

route('PATCH', '/form-submissions/:id/review', 'can_respond_check_ins', (call) => {
  const submission = submissionOf(call)
  // A second review changes nothing, so the first time and reviewer stand.
  if (submission.reviewed_at) return presentSubmissions(call, [submission])[0]
  // A colleague's unsent reply blocks the review, which would otherwise close the check-in over
  // their head.
  const colleague = whoIsReplying(call, submission)
  if (colleague) throw conflict(`${colleague} has written a reply that is not sent yet.`)
  return presentSubmissions(call, [review(call, submission)])[0]
})

const review = ({ store, now, user }: Call, { id }: SubmissionRow) =>
  store.update(formSubmissions, id, { reviewed_at: now.toISOString(), reviewed_by: user?.id })

/** What the question before a deletion names. */
route('GET', '/form-submissions/:id/goes-along', (call): GoesAlong => {
  const submission = submissionOf(call, 'can_view_check_ins')
  const metrics = metricsOf(call.store, submission.org_id)
  // A metric that the organisation no longer lists is named by its key.
  return {
    values: metricsFrom(call.store, submission).map((key) => metrics.get(key)?.name ?? key),
    replies_by: draftersOf(call, submission.id),
  }
})

route('DELETE', '/form-submissions/:id', 'can_respond_check_ins', (call) => {
  const submission = submissionOf(call)
  // Drafts go before the submission they belong to. The row read above stays in memory, so its
  // answers can still name the files to look through after it has been removed.
  dropDrafts(call, submission.id)
  removeSubmission(call.store, submission)
  call.files.removeUnused(call.store, submission.org_id, [JSON.stringify(submission.responses_json)])
  return null
})

route('POST', '/check-ins/:id/done', 'can_respond_check_ins', (call) => {
  const submission = submissionOf(call)
  const { draft_ids } = z.object({ draft_ids: idList.optional() }).parse(call.body)
  // A repeated request may find no draft left to send; it still succeeds if the drafts it names
  // were sent before. Without draft ids there is nothing to look up, and only a message sent now
  // counts.
  const isSent = sendDrafts(call, submission, draft_ids) > 0 || wereSent(call, submission.id, draft_ids ?? [])
  if (!isSent) throw conflict('Write at least one message first.')
  // What a coach who has left began, and nobody sent, holds no check-in open.
  const isOver = !submission.reviewed_at && hasDrafts(call, submission.id) && !whoIsReplying(call, submission)
  return presentSubmissions(call, [isOver ? review(call, submission) : submission])[0]
})

/** The coach's one note on a check-in lies among the client's notes, under an id of its own. */
const noteId = (submissionId: string) => `check-in:${submissionId}`

route('GET', '/check-ins/:id/note', (call) => {
  // The submission is checked before the note is looked up, so a note can't be read by guessing
  // its id. If there is none yet, the empty result is returned as it is.
  const note = call.store.get(clientNotes, noteId(submissionOf(call, 'can_view_check_ins').id))
  return note && { ...note, can_change: canChangeNote(call, note) }
})

route('PUT', '/check-ins/:id/note', 'can_respond_check_ins', (call) => {
  const submission = submissionOf(call)
  const client = submission.client_id && call.store.get(clients, submission.client_id)
  if (!client) throw notFound('Client')
  const { content } = z
    .object({ content: z.string().trim().min(1, 'Please write something.').max(50_000) })
    .parse(call.body)
  const id = noteId(submission.id)
  const before = call.store.get(clientNotes, id)
  // The id is derived from the submission, so a second save finds the first note and changes only
  // its content; title and author stay as they were first written.
  if (before) {
    refuseColleaguesNote(call, before)
    return call.store.update(clientNotes, id, { content })
  }
  // The date in the title is the day of sending in the client's own time zone, not the day on
  // which the note is written.
  return call.store.insert(clientNotes, {
    id,
    client_id: client.id,
    org_id: submission.org_id,
    title: `${submission.form_name} · ${clientLocalDate(client.timezone, new Date(submission.submitted_at))}`,
    content,
    category: 'progress',
    author_id: call.user!.id,
  })
})

route('POST', '/check-ins/:id/note-line', 'can_view_check_ins', (call) => {
  const submission = submissionOf(call)
  const { field_id } = z.object({ field_id: z.string() }).parse(call.body)
  // Falls back like the presenter, so that the line quotes the question as the client saw it where
  // that was stored.
  const questions = submission.form_fields_json ?? call.store.get(forms, submission.form_id)?.fields_json
  const question = formQuestions(questions).find((one) => one.id === field_id)
  if (!question) throw notFound('Question')
  // An empty text counts as missing too, hence || and not ??. The finished line is only handed
  // back; nothing is stored here.
  const answer = answerPlainText(question, submission.responses_json[field_id]) || 'no answer'
  return { line: `${questionLabel(question)}: ${answer}`, source: 'answer' }
})
