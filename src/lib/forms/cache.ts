import { queryOptions } from '@tanstack/react-query'
import { clientFiguresChanged } from '@/lib/client/figures/cache'
import { queryClient } from '@/lib/core/cache'
import { performanceChanged, yourDayChanged } from '@/lib/home/cache'
import {
  fetchAssignmentsOfForm,
  fetchCheckInNote,
  fetchClientFormSubmissions,
  fetchCurrentCheckInAssignment,
  fetchDoneCheckInCount,
  fetchForm,
  fetchFormAnsweredFields,
  fetchFormAssignments,
  fetchFormMails,
  fetchFormSubmission,
  fetchForms,
  fetchGoesAlong,
  fetchSubmissionsOfForm,
} from './api'
import { countForms, type FormCategory } from './records'

const formKeys = {
  all: ['forms'] as const,
  // The organisation stands last, so that the lists of two organisations never mix.
  list: (orgId: string, category?: FormCategory) => ['forms', category ?? null, orgId] as const,
  counts: (orgId: string) => ['forms', 'counts', orgId] as const,
  detail: (formId: string) => ['forms', formId] as const,
  answeredFields: (formId: string) => ['forms', formId, 'answered-fields'] as const,
  submissions: (formId: string) => ['form-submissions', formId] as const,
  submission: (submissionId: string) => ['form-submissions', 'detail', submissionId] as const,
  assignments: (formId: string) => ['form-assignments', formId] as const,
  clientAssignments: (clientId: string) => ['form-assignments', 'client', clientId] as const,
  currentCheckIn: (clientId: string) => ['client-form-assignment', clientId] as const,
  note: (submissionId: string) => ['check-in-note', submissionId] as const,
}

export const formsQuery = (orgId: string, category?: FormCategory) =>
  queryOptions({ queryKey: formKeys.list(orgId, category), queryFn: () => fetchForms(orgId, { category }) })

export const formCountsQuery = (orgId: string) =>
  queryOptions({ queryKey: formKeys.counts(orgId), queryFn: async () => countForms(await fetchForms(orgId)) })

export const formQuery = (formId: string) =>
  queryOptions({ queryKey: formKeys.detail(formId), queryFn: () => fetchForm(formId), enabled: Boolean(formId) })

export const answeredFieldsQuery = (formId: string) =>
  queryOptions({
    queryKey: formKeys.answeredFields(formId),
    queryFn: async () => new Set(await fetchFormAnsweredFields(formId)),
    enabled: Boolean(formId),
  })

export const formMailsQuery = queryOptions({ queryKey: ['form-mails'], queryFn: fetchFormMails })

export const submissionsOfFormQuery = (formId: string) =>
  queryOptions({
    queryKey: formKeys.submissions(formId),
    queryFn: () => fetchSubmissionsOfForm(formId),
    enabled: Boolean(formId),
  })

export const goesAlongQuery = (submissionId: string) =>
  queryOptions({
    queryKey: ['submission-goes-along', submissionId],
    queryFn: () => fetchGoesAlong(submissionId),
    enabled: Boolean(submissionId),
    // It may have grown since the question was asked last.
    staleTime: 0,
  })

/** All that a client has sent: check-ins and other forms. */
export const clientSubmissionsQuery = (clientId: string) =>
  queryOptions({
    queryKey: ['client-form-submissions', clientId],
    queryFn: () => fetchClientFormSubmissions(clientId),
    enabled: Boolean(clientId),
  })

export const submissionQuery = (submissionId: string) =>
  queryOptions({
    queryKey: formKeys.submission(submissionId),
    queryFn: () => fetchFormSubmission(submissionId),
    enabled: Boolean(submissionId),
  })

/** How many check-ins were answered or reviewed. */
export const doneCheckInCountQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['check-in-reviewed', orgId, 'count'] as const,
    queryFn: ({ signal }) => fetchDoneCheckInCount(orgId, signal),
    enabled: Boolean(orgId),
  })

/** Which clients owe a form, as it is or as a copy of their own. */
export const formAssignmentsQuery = (formId: string, orgId: string) =>
  queryOptions({
    queryKey: formKeys.assignments(formId),
    queryFn: () => fetchAssignmentsOfForm(formId, orgId),
    enabled: Boolean(formId),
  })

/** What a client has been given, what is due first on top. */
export const clientFormAssignmentsQuery = (clientId: string) =>
  queryOptions({
    queryKey: formKeys.clientAssignments(clientId),
    queryFn: async () =>
      (await fetchFormAssignments({ clientId })).toSorted((a, b) => (a.due_date ?? '').localeCompare(b.due_date ?? '')),
    enabled: Boolean(clientId),
  })

export const currentCheckInQuery = (clientId: string) =>
  queryOptions({
    queryKey: formKeys.currentCheckIn(clientId),
    queryFn: () => fetchCurrentCheckInAssignment(clientId),
    enabled: Boolean(clientId),
  })

/** The coach's note on a check-in. Whoever wants to write hears at once that it can't be had. */
export const checkInNoteQuery = (submissionId: string) =>
  queryOptions({
    queryKey: formKeys.note(submissionId),
    queryFn: () => fetchCheckInNote(submissionId),
    retry: false,
  })

const refreshAll = (cache: typeof queryClient, prefixes: string[]) =>
  Promise.all(prefixes.map((prefix) => cache.invalidateQueries({ queryKey: [prefix] })))

/** A form was made, changed or deleted. */
export const formsChanged = () => refreshAll(queryClient, ['forms'])

/** What clients owe has changed: a form was given, taken back or sent. */
export const invalidateFormQueries = (cache = queryClient) =>
  refreshAll(cache, [
    'forms',
    'form-assignments',
    'client-form-assignment',
    'scheduled-activities',
    'client-check-ins',
    'client-form-submissions',
    'form-submissions',
    'clients',
    'client',
  ])

/** A check-in was answered, drafted on or reviewed: it may have moved between the inbox and the done list. */
export const invalidateCheckInQueues = (cache = queryClient, conversationId?: string) =>
  Promise.all([
    refreshAll(cache, [
      'check-in-inbox',
      'check-in-reviewed',
      'check-in-to-answer',
      'check-in-done',
      'form-submissions',
      'client-check-ins',
      'client-form-submissions',
      'conversations',
    ]),
    conversationId && cache.invalidateQueries({ queryKey: ['chat_messages', conversationId] }),
    // The dashboard counts the same check-ins.
    yourDayChanged(),
    performanceChanged(),
  ])

/** A submission is gone, with the metric values that came from it. One from a lead had none. */
export const submissionDeleted = (clientId: string | null) =>
  Promise.all([invalidateCheckInQueues(), clientId && clientFiguresChanged(clientId)])
