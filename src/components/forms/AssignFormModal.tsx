/*
 * Gives a form in one of two ways, told apart by the props: a fixed template to the ticked
 * clients, or a check-in template chosen here to one fixed client. `submit` calls `give`, which
 * sends the request. If the server reports that clients would lose a check-in form, `submit` keeps
 * them in `holders` and the dialog turns into a question. Its button calls `submit` again, and
 * this time the request says what may be replaced.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardCheck } from 'lucide-react'
import { useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { useFormsOrgId } from '@/hooks/forms/useForms'
import { useAssignForm, useCreateClientForm } from '@/hooks/forms/useGiveForm'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { initialsOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { clientQuery, clientsQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import { takeFailure } from '@/lib/core/failures'
import { type ReplaceConflict, replaceConflict } from '@/lib/forms/api'
import { formPublishBlocker, unseenNote } from '@/lib/forms/builder/publishBlocker'
import { formQuery, formsQuery } from '@/lib/forms/cache'
import { summarizeFormQuestions } from '@/lib/forms/questions'
import type { CheckInFrequency } from '@/lib/forms/records'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { AssignFormClients } from './AssignFormClients'

interface AssignFormModalProps extends DialogProps {
  /** The template to give to any number of clients. */
  formId?: string | null
  /** Without a form: the one client, who gets a check-in chosen here. */
  clientId?: string | null
}

/**
 * The name of the day is both the label and the value that is sent.
 */
const DAYS = WEEKDAY_NAMES.map((day) => ({ value: day, label: day }))

const FREQUENCIES: { value: CheckInFrequency; label: string }[] = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'biweekly', label: 'Bi-weekly' },
  { value: 'monthly', label: 'Monthly (every 4 weeks)' },
]

/** Who gets a check-in that never comes due: they are to have none, or neither the request nor their profile names a day. */
function neverDueWarning(takers: Client[], day: string): string | false {
  // Clients without check-ins are counted in `off` and left out of `withoutDay`, so nobody appears
  // in both warnings.
  const isOff = ({ check_in_mode }: Client) => check_in_mode === 'none'
  const off = takers.filter(isOff)
  // A day chosen in the dialog goes to all takers, so this warning falls away with it. The one
  // about "No check-in" stays, as a day doesn't change the mode.
  const withoutDay = day ? [] : takers.filter((taker) => !isOff(taker) && !taker.check_in_day)
  // Calls a single client by name and several by their number: with three, `others` holds two, and
  // the text begins with "3 of these clients". It needs a list that isn't empty, which the checks
  // of the length below see to.
  const who = ([first, ...others]: Client[], one: string, more: string) =>
    others.length ? `${others.length + 1} of these clients ${more}` : `${first?.full_name} ${one}`
  const warnings = [
    off.length > 0 && `${who(off, 'is', 'are')} set to "No check-in": none comes due.`,
    withoutDay.length > 0 &&
      `${who(withoutDay, 'has', 'have')} no check-in day yet. Choose one, or no check-in comes due.`,
  ]
  // Both warnings can hold at once and are then joined by a space. With none, the empty text
  // becomes `false`.
  return warnings.filter(Boolean).join(' ') || false
}

/**
 * Is taken from the type of the server's conflict, so the two can't drift apart.
 */
type Holder = NonNullable<ReplaceConflict['clients']>[number]

/**
 * Makes a comparator for `sort` from a function that reads the name. A missing name counts as an
 * empty one and so comes first.
 */
const byName = <Named,>(nameOf: (one: Named) => string | null | undefined) => {
  return (a: Named, b: Named) => (nameOf(a) ?? '').localeCompare(nameOf(b) ?? '')
}

/** Gives clients a form. Each gets a copy of their own; a check-in that would replace another one is asked about. */
export const AssignFormModal = resetOnClose(function AssignDialog({
  formId,
  clientId,
  ...dialog
}: AssignFormModalProps) {
  const orgId = useFormsOrgId()
  // A `formId` wins: with both ids given, the dialog is about the template and its many clients.
  // The queries, the request and most of the fields hang on this.
  const isForClient = Boolean(clientId && !formId)
  // Hooks have to run on every render, so the queries for both ways stand here and `enabled` picks
  // the ones needed. The empty id merely fills the argument of a query that is switched off.
  const templates = useQuery({ ...formsQuery(orgId, 'check_in'), enabled: isForClient })
  const client = useQuery({ ...clientQuery(clientId ?? ''), enabled: isForClient })
  const template = useQuery({ ...formQuery(formId ?? ''), enabled: Boolean(formId) })
  const clients = useQuery({ ...clientsQuery(orgId), enabled: !isForClient })

  const [templateId, setTemplateId] = useState('')
  // The ticks as they were made. They can hold ids of clients who aren't active any more, so the
  // request takes `chosen` instead.
  const [ticked, setTicked] = useState<string[]>([])
  // Empty means that no day was chosen here, which `give` sends as null or, for a single client,
  // as the day of the profile.
  const [day, setDay] = useState('')
  const [frequency, setFrequency] = useState<CheckInFrequency>('weekly')
  /** Who would lose which check-in, once the server has said so. */
  const [holders, setHolders] = useState<Holder[] | null>(null)
  const assign = useAssignForm()
  const createForClient = useCreateClientForm()

  // `filter` makes a new array, so the sort doesn't reorder the list in the query cache.
  const offered = (templates.data ?? []).filter((one) => one.status !== 'archived').sort(byName((one) => one.name))
  const active = (clients.data ?? []).filter((one) => one.status === 'active').sort(byName((one) => one.full_name))
  // Stays undefined until a template is chosen or loaded, and with it the structure, the blocker
  // and the note below.
  const form = isForClient ? offered.find((one) => one.id === templateId) : template.data
  // Day and frequency belong to check-ins. For a single client the fields show at once, since only
  // check-in templates are asked for; otherwise they wait until the template has loaded and its
  // category is known.
  const hasRhythm = isForClient || form?.category === 'check_in'
  const formName = form?.name ?? 'template'
  const structure = form && normalizeFormStructure(form.fields_json)
  const blocker = structure && formPublishBlocker(structure)
  // The note is worked out only without a blocker, so at most one of the two messages shows. A
  // blocker also locks the submit button, the note doesn't.
  const unseen = structure && !blocker && unseenNote(structure)

  // Whole records and not just ids, because the warning needs the mode and the day of each. For a
  // single client the list is empty until the client has loaded.
  const takers = isForClient ? (client.data ? [client.data] : []) : active.filter(({ id }) => ticked.includes(id))
  // Without those who have been archived or given to a colleague since.
  const chosen = isForClient ? [] : takers.map(({ id }) => id)

  // Sends the request and reports success after the server has answered. A failure is not caught
  // here, a conflict included: `submit` tells them apart.
  async function give() {
    // A colleague may have given one of them another check-in since the question was asked.
    const replacing = holders && { replace: true, replaces: holders.map((one) => one.current_form_id ?? null) }
    const rhythm = { check_in_day: day || null, check_in_frequency: frequency }
    if (isForClient) {
      // The order of the spreads matters: `check_in_day` stands after `rhythm` and so overrides
      // it. With no day chosen and Monday in the profile, `rhythm` holds null, yet Monday is sent.
      // On the first try `replacing` is null, and spreading null adds nothing.
      await createForClient.mutateAsync({
        clientId: clientId!,
        category: 'check_in',
        source_form_id: templateId,
        ...rhythm,
        check_in_day: day || client.data?.check_in_day || null,
        ...replacing,
      })
      toast.success('Check-in form given to the client. Past check-ins keep their questions.')
    } else {
      // For a form that isn't a check-in, `hasRhythm && rhythm` is false and adds no fields, so
      // the request goes without day and frequency.
      const request = { formId: formId!, client_ids: chosen, ...replacing, ...(hasRhythm && rhythm) }
      // The number in the message is the one the server returns, not the count of ticks.
      const { assigned } = await assign.mutateAsync(request)
      toast.success(`Assigned to ${pluralize(assigned, 'client')}.`)
    }
  }

  // Ends in one of three ways: with undefined after a success, with `false` when the server asks
  // back, and with the error itself for another failure. `FormDialog` gets that outcome.
  async function submit() {
    try {
      await give()
    } catch (error) {
      // Gives nothing for an error that isn't about replacing a check-in; such an error is thrown
      // on below.
      const conflict = replaceConflict(error)
      if (!conflict) {
        // The next try leaves out who isn't there any more.
        if (!isForClient) void clients.refetch()
        throw error
      }
      // No failure but a question.
      takeFailure(error, { failed: '' })
      const name = client.data?.full_name || 'This client'
      // The server may list the clients concerned. If it doesn't, a list of one is built from the
      // client of this dialog and the name of their current form, so the question has the same
      // shape in both ways.
      setHolders(
        conflict.clients ?? [{ id: clientId ?? '', full_name: name, current_form: conflict.current_form?.name }],
      )
      // Not thrown, since the question appears with the next render and the user goes on from
      // there.
      return false
    }
  }

  // Uses the same `submit`, but with `holders` set `give` adds `replace` and the current form of
  // each holder. If the server reports a conflict again, the new holders take the place of the old
  // ones and the question is asked anew. "Back" only clears `holders`; template, ticks, day and
  // frequency live in this component and are still there.
  if (holders) {
    return (
      <FormDialog
        {...dialog}
        title="Replace the check-in form?"
        isDirty={false}
        right="can_respond_check_ins"
        onSubmit={submit}
        submitLabel="Replace"
        busyLabel="Replacing..."
        cancelButton={
          <Button variant="outline" onClick={() => setHolders(null)}>
            Back
          </Button>
        }
      >
        <p>
          {holders.length === 1 ? 'This client already has' : 'These clients already have'} a check-in form. It will be
          replaced by their own copy of "{formName}". Their past check-ins keep the questions they were answered with,
          and the check-in day and frequency stay.
        </p>
        <ul className="flex flex-col gap-2">
          {holders.map((holder) => (
            <li key={holder.id} className="flex items-center gap-3">
              <Avatar name={holder.full_name} initials={initialsOf(holder.full_name)} aria-hidden />
              <span className="wrap-anywhere min-w-0">
                <span className="block font-medium">{holder.full_name}</span>
                {holder.current_form && (
                  <span className="block text-muted-foreground text-xs">now: {holder.current_form}</span>
                )}
              </span>
            </li>
          ))}
        </ul>
      </FormDialog>
    )
  }

  // A single client needs a template found among those offered, so an id that has dropped out of
  // the list doesn't count. Otherwise at least one ticked client must still be active.
  const isReady = isForClient ? Boolean(form) : chosen.length > 0
  return (
    <FormDialog
      {...dialog}
      icon={<ClipboardCheck />}
      title={isForClient ? 'Assign Check-In' : `Assign "${formName}" to clients`}
      description={form && summarizeFormQuestions(form.fields_json)}
      isDirty={chosen.length > 0}
      canSubmit={isReady && !blocker}
      right="can_respond_check_ins"
      onSubmit={submit}
      submitLabel={isForClient ? 'Assign' : `Assign (${chosen.length})`}
      busyLabel="Assigning..."
      autoFocus={false}
    >
      {blocker && (
        <p role="alert" data-testid="assign-blocker" className="rounded-control bg-destructive/11 px-3 py-2 text-dense">
          {blocker} Open the template in the builder to fix it.
        </p>
      )}
      {unseen && (
        <p role="alert" className="wrap-anywhere rounded-control bg-warning/11 px-3 py-2 text-dense">
          {unseen} Open the template in the builder to change it.
        </p>
      )}
      <p className="text-muted-foreground text-xs">Each client gets their own copy.</p>
      {isForClient && client.data && (
        <div>
          <p className="mb-1.5 font-medium text-sm">Client</p>
          <div className="flex items-center gap-3">
            <Avatar
              name={client.data.full_name}
              initials={initialsOf(client.data.full_name)}
              src={client.data.avatar_url}
              aria-hidden
            />
            <span className="wrap-anywhere min-w-0 font-medium">{client.data.full_name}</span>
            <Badge>Pre-selected</Badge>
          </div>
        </div>
      )}
      {isForClient && (
        <Field label="Check-In Template">
          {(field) =>
            templates.isLoadingError ? (
              <LoadFailed inline what="Templates" onRetry={templates.refetch} busy={templates.isFetching} />
            ) : templates.isPending ? (
              <p className="text-muted-foreground text-sm">Loading templates...</p>
            ) : offered.length === 0 ? (
              <p className="text-muted-foreground text-sm">No check-in templates found. Create one in Forms first.</p>
            ) : (
              <ChoiceSelect
                {...field}
                value={templateId}
                placeholder="Select a check-in template..."
                options={offered.map(({ id, name }) => ({ value: id, label: name }))}
                onChange={setTemplateId}
              />
            )
          }
        </Field>
      )}
      {hasRhythm && (
        <div className="grid gap-4 sm:grid-cols-2">
          <Field label="Check-In Day" warning={neverDueWarning(takers, day)}>
            {(field) => (
              <ChoiceSelect
                {...field}
                value={day}
                placeholder={
                  isForClient && client.data?.check_in_day
                    ? `${client.data.check_in_day} (from profile)`
                    : 'Select day of the week...'
                }
                options={DAYS}
                onChange={setDay}
              />
            )}
          </Field>
          <Field label="Frequency">
            {(field) => <ChoiceSelect {...field} value={frequency} options={FREQUENCIES} onChange={setFrequency} />}
          </Field>
        </div>
      )}
      {!isForClient && (
        <AssignFormClients query={clients} clients={active} chosen={chosen} onChange={setTicked} showsDay={hasRhythm} />
      )}
    </FormDialog>
  )
})
