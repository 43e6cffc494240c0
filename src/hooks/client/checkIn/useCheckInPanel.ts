/*
 * Gathers what a panel shows about one client's check-in and the changes it can make there. The
 * current assignment leads to its form, whose questions are matched with the templates to mark the
 * one in use. Giving a template and undoing that share one path, `give`; the replaced form is held
 * only in the banner's state, so the way back is gone once the component unmounts. Day and
 * frequency are written to the cache ahead of the server's answer. Every change that succeeds
 * refreshes the client's check-in cache.
 */
import { type UseMutationOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { createMetricsForNewQuestions } from '@/hooks/forms/newQuestionMetrics'
import { toast } from '@/hooks/toast'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { pluralize } from '@/lib/base/text'
import { canonicalWeekday, type WeekdayName } from '@/lib/base/weekdays'
import { clientCheckInChanged } from '@/lib/client/checkIn/cache'
import type { Client } from '@/lib/client/records'
import { queryClient, readAnew } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import { createClientForm, updateFormAssignment } from '@/lib/forms/api'
import { currentCheckInQuery, formQuery, formsQuery } from '@/lib/forms/cache'
import { countFormQuestions, findTemplateForFields, summarizeFormQuestions } from '@/lib/forms/questions'
import type { CheckInFrequency, Form, FormAssignment } from '@/lib/forms/records'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { useClientCheckIns } from '../useClientCheckIns'
import { useChangeClient, useClientRecord } from '../useClientRecord'
import { useFormTemplates } from './useFormTemplates'

/**
 * What it takes to give a form again. Its own id is left out, because an undo creates a new form
 * from these fields.
 */
type ReplacedForm = Pick<Form, 'name' | 'fields_json' | 'source_form_id'>

interface Banner {
  text: string
  /** The form that was replaced; null when there was none. */
  before: ReplacedForm | null
  /** The one in its place. */
  givenId: string
}

/** Whether one client has a check-in, with which form, on which day and how often. */
export function useCheckInPanel(client: Pick<Client, 'id'>, orgId: string) {
  const record = useClientRecord(client.id)
  const assignment = useFreshQuery(currentCheckInQuery(client.id))
  // Not yet loaded and no check-in both become null here; `canAssign` tells them apart through
  // `assignment.fresh`.
  const current = assignment.data ?? null
  const form = useFreshQuery(formQuery(current?.form_id ?? ''))
  const templates = useFormTemplates(orgId, 'check_in')
  const { data: checkIns = [] } = useClientCheckIns(client.id)
  const [banner, setBanner] = useState<Banner | null>(null)

  // Without an assignment the form query's data is ignored, so no form shows for a client who has
  // none.
  const currentForm = current ? form.data : undefined
  // The last argument names the likely template: the one the form was made from, or the form
  // itself where it has no source.
  const match =
    currentForm &&
    findTemplateForFields(currentForm.fields_json, templates.data ?? [], currentForm.source_form_id ?? currentForm.id)

  const mode = useCheckInMode(client.id)

  /** In place of the form with the id `replaces`: one that a colleague has given since goes only after a question. */
  async function give({ name, source_form_id, fields_json }: ReplacedForm, replaces: string | null) {
    // The metrics come first, so a failure here stops before the client's form is touched.
    const questions = await createMetricsForNewQuestions(normalizeFormStructure(fields_json), orgId)
    const given = { name, source_form_id, fields_json: questions }
    const request = { category: 'check_in', ...given, replace: true, replaces } as const
    return (await createClientForm(client.id, request)).form.id
  }
  const words = { failed: 'Failed to assign the template' }

  const assigning = useMutation({
    // Both forms as they are now: a colleague may have changed their questions since this page was opened.
    mutationFn: async (templateId: string) => {
      const { id, name, fields_json } = await readAnew(formsQuery(orgId, 'check_in'), templateId)
      const held = await queryClient.fetchQuery({ ...currentCheckInQuery(client.id), staleTime: 0 })
      // For a client without a check-in `held` is null, and so is `before`: the banner then offers
      // no undo.
      const before = held && replaced(await queryClient.fetchQuery({ ...formQuery(held.form_id), staleTime: 0 }))
      // `replaces` names the form this panel knows of, not `held`. If the panel shows form A and a
      // colleague has since given B, `before` describes B but the request still says A, so the
      // server can tell that the coach hasn't seen B.
      const givenId = await give({ name, source_form_id: id, fields_json }, current?.form_id ?? null)
      return { name, before, givenId }
    },
    meta: words,
    // `replacing` keeps `before` and `givenId`, the two values an undo needs.
    onSuccess: ({ name, ...replacing }) => {
      const { before } = replacing
      const note = before
        ? `Replaces ${before.name}. Past check-ins keep the questions they were answered with.`
        : 'Pick the day and the frequency. Edit changes it for this client only.'
      toast.success(`${name} assigned`)
      setBanner({ text: `${name} assigned. ${note}`, ...replacing })
      return clientCheckInChanged(client.id)
    },
  })
  const undoing = useMutation({
    // The form to be replaced is the one this banner speaks of, not whichever is in force by now.
    mutationFn: ({ before, givenId }: { before: ReplacedForm; givenId: string }) => give(before, givenId),
    meta: words,
    // The banner goes only on success, so an undo that failed can be tried again.
    onSuccess: (_id, { before: { name } }) => {
      toast.success(`${name} is back`)
      setBanner(null)
      return clientCheckInChanged(client.id)
    },
  })

  // One flag for both, so that no template can be assigned while an undo is still running.
  const isGiving = assigning.isPending || undoing.isPending
  /** What is given replaces the form in force: that must be known, or there would be no way back. */
  const canAssign =
    assignment.fresh !== undefined && (assignment.fresh === null || form.fresh !== undefined) && !isGiving

  function assign(templateId: string) {
    // Choosing the template that is already in use does nothing; otherwise the same questions
    // would be given again as a new form.
    if (canAssign && templateId !== match?.id) assigning.mutate(templateId)
  }

  const day = canonicalWeekday(current?.check_in_day)
  // The name carried by the assignment bridges the time until the form is read, or a failed read.
  const name = currentForm?.name ?? current?.form?.name ?? 'Check-in form'
  // Undefined until the form is read. `formLine` filters out missing parts, so a day without a
  // question count shows no stray separator.
  const questions = currentForm && pluralize(countFormQuestions(currentForm.fields_json), 'question')
  return {
    isLoading: assignment.isLoading || (record.client === undefined && !record.isError),
    isFailed: assignment.isLoadingError || (record.client === undefined && record.isError),
    // Repeats the two reads that `isLoading` and `isFailed` depend on; the form and the templates
    // have retries of their own.
    reload: () => Promise.all([assignment.refetch(), record.refetch()]),

    mode: record.client?.check_in_mode === 'none' ? ('none' as const) : ('on' as const),
    changeMode: mode.mutate,
    isChangingMode: mode.isPending,

    assignment: current,
    /** The form in force could not be read: tries again. */
    onRetryForm: current && form.isError ? form.refetch : undefined,
    formLine: { name, details: [questions, day && `every ${day}`].filter(Boolean).join(' · ') },
    checkInCount: checkIns.length,
    templates: {
      isLoading: templates.isLoading,
      onRetry: templates.isLoadingError ? templates.refetch : undefined,
      items: (templates.data ?? []).map((template) => ({
        id: template.id,
        name: template.name,
        summary: summarizeFormQuestions(template.fields_json),
        isCurrent: template.id === match?.id,
      })),
    },
    canAssign,
    assign,
    banner: banner && {
      text: banner.text,
      onUndo: banner.before ? () => undoing.mutate({ before: banner.before!, givenId: banner.givenId }) : undefined,
      busy: isGiving,
      onDismiss: () => setBanner(null),
    },
    day,
    frequency: current?.check_in_frequency || ('weekly' as const),
    ...useCheckInRhythm(client.id, current),
  }
}

const replaced = ({ name, fields_json, source_form_id }: Form): ReplacedForm => ({
  name,
  fields_json,
  source_form_id: source_form_id ?? null,
})

const useCheckInMode = (clientId: string) =>
  useChangeClient(clientId, {
    words: { failed: 'Failed to save' },
    onChanged: ({ check_in_mode }) => {
      toast.success(check_in_mode === 'none' ? 'No check-in for this client' : 'Check-in is back on')
      return clientCheckInChanged(clientId)
    },
  })

/** The assignment before a change. */
type Before = FormAssignment | null | undefined
/**
 * Holds one field at a time, so spreading a change over the cached assignment leaves its other
 * fields alone.
 */
type Rhythm = { check_in_day: WeekdayName } | { check_in_frequency: CheckInFrequency }

/** Day and frequency show at once, and go back when the server refuses them. */
function useCheckInRhythm(clientId: string, current: FormAssignment | null) {
  const cache = useQueryClient()
  const { queryKey } = currentCheckInQuery(clientId)
  // Both mutations get the same scope id, so React Query sends their requests one after the other,
  // even when day and frequency are changed in quick succession.
  const settings = (failed: string, saved: string): UseMutationOptions<FormAssignment, Error, Rhythm, Before> => ({
    scope: { id: `check-in-rhythm:${clientId}` },
    mutationFn: async (change) => {
      // Fails the mutation before any request, since there is no id to update.
      if (!current) throw new Refusal('No form assignment')
      return updateFormAssignment(current.id, change)
    },
    meta: { failed },
    onMutate: async (change) => {
      // A read that is under way would bring the old value back.
      await cache.cancelQueries({ queryKey })
      // What is returned from here reaches `onError` as `before`.
      const before = cache.getQueryData(queryKey)
      if (before) cache.setQueryData(queryKey, { ...before, ...change })
      return before
    },
    onError: (_error, _change, before) => {
      // With nothing cached, `onMutate` changed nothing, so there is nothing to put back.
      if (before) cache.setQueryData(queryKey, before)
    },
    onSuccess: () => {
      toast.success(saved)
      return clientCheckInChanged(clientId)
    },
  })
  const day = useMutation(settings('Failed to update check-in day', 'Check-in day updated'))
  const frequency = useMutation(settings('Failed to update frequency', 'Check-in frequency updated'))
  return {
    changeDay: (check_in_day: WeekdayName) => day.mutate({ check_in_day }),
    changeFrequency: (check_in_frequency: CheckInFrequency) => frequency.mutate({ check_in_frequency }),
  }
}
