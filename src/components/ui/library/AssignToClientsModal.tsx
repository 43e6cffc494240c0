/*
 * Lets the user tick clients and passes their ids, with the date options if a date is asked for,
 * to onAssign. Ticks are kept as ids and narrowed on each render to the clients the query still
 * offers; the count, the chips, the submit button and the request all go by that narrowed list. On
 * submit, assign awaits the page's answer and gives any results to reportResults, which shows a
 * toast or throws. Errors from either are thrown on to FormDialog, after a refetch of the clients.
 */
import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { toIsoDate } from '@/lib/base/dates'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { assignableClientsQuery } from '@/lib/client/cache'
import { clientLabel, contactsOfNamesakes } from '@/lib/client/labels'
import { Refusal } from '@/lib/core/failures'
import { giveToMany } from '@/lib/core/idempotency'
import { Checkbox } from '../Checkbox'
import { ClientTickRow } from '../ClientTickRow'
import { Field } from '../Field'
import { FormDialog, type FormDialogProps } from '../FormDialog'
import { Input } from '../Input'
import { Label } from '../Label'
import { LimitationsNote } from '../LimitationsNote'
import { LoadFailed } from '../LoadFailed'
import { VirtualList } from '../lists/VirtualList'
import { RemovableChip } from '../RemovableChip'
import { resetOnClose } from '../resetOnClose'
import { SearchField } from '../SearchField'
import { Spinner } from '../Spinner'

/**
 * Empty when the dialog shows no date. Otherwise both fields are set, and consecutiveDays stays
 * false unless its box was ticked, which is offered for two or more items.
 */
export interface AssignOptions {
  startDate?: string
  consecutiveDays?: boolean
}

/**
 * Matched to the client by its index. A result with success false but created above 0 counts as
 * failed, yet keeps the whole from being treated as if nobody got anything.
 */
interface AssignResult {
  success: boolean
  /** How many of the items the client got although it failed. */
  created?: number
  /** Why not, or how far it came. */
  error?: string
}

interface AssignToClientsModalProps extends Pick<FormDialogProps, 'right'> {
  open: boolean
  onOpenChange: (open: boolean) => void
  title?: string
  description?: ReactNode
  /** Asks for a start date. */
  showDate?: boolean
  /** What this start date means. */
  dateNote?: (startDate: string) => ReactNode
  /** Several things to be put on days, in this order. */
  itemNames?: string[]
  /** Returns how it went for each client, in their order, or nothing when the page reports that itself. */
  onAssign: (clientIds: string[], options: AssignOptions) => Promise<AssignResult[] | undefined>
  /** More to choose, above the button, perhaps for the start date. */
  extra?: ReactNode | ((startDate: string) => ReactNode)
  /**
   * Lets the page hold back the button for reasons of its own, on top of the checks made here.
   */
  assignBlocked?: boolean
}

/** Picks the clients that get one or several templates. */
export const AssignToClientsModal = resetOnClose(AssignDialog)

function AssignDialog({
  title = 'Assign to Clients',
  showDate = false,
  dateNote,
  itemNames = [],
  onAssign,
  extra,
  assignBlocked = false,
  ...dialog
}: AssignToClientsModalProps) {
  const orgId = useOrgId()
  const clients = useQuery(assignableClientsQuery(orgId))
  const [search, setSearch] = useState('')
  const [ticked, setTicked] = useState<string[]>([])
  // The function runs on the first render only, so a later render doesn't put today back over a
  // date the user has picked.
  const [date, setDate] = useState(() => toIsoDate(new Date()))
  const [consecutiveDays, setConsecutiveDays] = useState(false)

  // Empty until the clients have loaded, which also empties the choice and keeps the button off.
  const offered = clients.data ?? []
  // Worked out from everyone offered, not from the search matches, so the label on a chip doesn't
  // change while the user types.
  const contacts = contactsOfNamesakes(offered)
  // The search narrows the rows alone. Someone ticked before and now out of view stays chosen and
  // is assigned too.
  const matching = offered.filter((client) => matchesSearch(search, client.full_name))
  // Without those who have been archived or given to a colleague since.
  const chosen = ticked.filter((id) => offered.some((client) => client.id === id))
  // In the order of the list, for the chips, while chosen keeps the order of ticking. With Anna
  // (c1) listed before Ben (c2), ticking Ben first shows Anna, Ben but sends c2, c1.
  const tickedClients = offered.filter(({ id }) => chosen.includes(id))
  // Only a few lines of their limitations are in view: those of who was ticked last.
  const lastFirst = chosen.toReversed().flatMap((id) => tickedClients.find((client) => client.id === id) ?? [])
  // An emptied date field yields '', which blocks the button only where a date is asked for.
  const canAssign = chosen.length > 0 && !assignBlocked && !(showDate && date === '')

  const nameOf = (id: string) => offered.find((client) => client.id === id)?.full_name
  // Adds at the end, which is what makes the order of ticking readable later on. It works from the
  // latest ids, so quick clicks in a row don't undo each other.
  const toggle = (id: string) => setTicked((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]))

  async function assign() {
    giveToMany()
    try {
      // Both chosen and nameOf come from the render that was submitted, so ids and names still
      // agree by index even if the list changes during the request.
      const results = await onAssign(chosen, showDate ? { startDate: date, consecutiveDays } : {})
      // An empty array still counts as an answer and is reported as 'Nothing was assigned'. Only
      // undefined is passed over in silence.
      if (results) reportResults(results, chosen.map(nameOf))
    } catch (error) {
      // The next try leaves out who isn't there any more.
      void clients.refetch()
      // Without this the submit would look like a success to FormDialog.
      throw error
    }
  }

  return (
    <FormDialog
      {...dialog}
      icon={<UserPlus />}
      title={title}
      isDirty={chosen.length > 0}
      canSubmit={canAssign}
      onSubmit={assign}
      submitLabel={
        <>
          <UserPlus />
          Assign ({pluralize(chosen.length, 'client')})
        </>
      }
      failed="Failed to assign to the selected clients"
      footerNote={<LimitationsNote clients={lastFirst} />}
    >
      {showDate && (
        <div className="grid gap-3">
          <Field label={itemNames.length > 1 ? 'Start date' : 'Date'} note={date && dateNote?.(date)}>
            {(field) => <Input {...field} type="date" value={date} onChange={(event) => setDate(event.target.value)} />}
          </Field>
          {itemNames.length > 1 && (
            <div className="grid gap-1.5">
              <Label className="font-normal">
                <Checkbox
                  checked={consecutiveDays}
                  onCheckedChange={(checked) => setConsecutiveDays(checked === true)}
                />
                Schedule the {itemNames.length} items on consecutive days
              </Label>
              {consecutiveDays && (
                <ol
                  aria-label="In this order"
                  className="wrap-anywhere ml-6.5 max-h-32 list-inside list-decimal overflow-y-auto text-dense text-muted-foreground"
                >
                  {itemNames.map((name, index) => (
                    <li key={index}>{name || 'Untitled'}</li>
                  ))}
                </ol>
              )}
            </div>
          )}
        </div>
      )}
      {chosen.length > 0 && (
        <div className="flex max-h-24 shrink-0 flex-wrap gap-1.5 overflow-y-auto phone:-m-1 phone:p-1">
          {tickedClients.map((client) => (
            <RemovableChip key={client.id} label={clientLabel(client, contacts)} onRemove={() => toggle(client.id)} />
          ))}
        </div>
      )}
      <SearchField placeholder="Search clients..." value={search} onChange={setSearch} />
      <div className="relative -mx-2 min-h-48 md:max-h-48 md:min-h-0 md:overflow-y-auto">
        {clients.isPending && orgId && (
          <div className="flex justify-center py-8">
            <Spinner label="Loading" />
          </div>
        )}
        {clients.isError && (
          <LoadFailed
            inline
            what="Clients"
            className="px-2"
            onRetry={() => clients.refetch()}
            busy={clients.isFetching}
          />
        )}
        {clients.isSuccess && matching.length === 0 && (
          <p className="py-8 text-center text-muted-foreground text-sm">No clients found</p>
        )}
        <VirtualList
          items={matching}
          rowHeight={48}
          label="Clients"
          getKey={(client) => client.id}
          renderItem={(client) => (
            <ClientTickRow client={client} checked={chosen.includes(client.id)} onToggle={() => toggle(client.id)} />
          )}
        />
      </div>
      {typeof extra === 'function' ? extra(date) : extra}
    </FormDialog>
  )
}

/** Throws when nobody got anything: the dialog then stays open with its choices, as a second try doubles nothing. */
function reportResults(results: AssignResult[], names: (string | undefined)[]) {
  // Counts the results, not the ticked clients, so the numbers in the toast follow what the page
  // returned.
  const total = results.length
  const failed = results.filter((result) => !result.success).length
  // Who is missing what: without it a second try would give the others everything twice.
  const details = results.flatMap(({ success, error }, at) => (success || !error ? [] : `${names[at]}: ${error}`))
  // The check of total is needed because every() is true for an empty list. If two clients failed
  // but one has created 1, nothing is thrown, and the last toast below names who is missing what.
  if (total > 0 && results.every(({ success, created }) => !success && !created)) {
    // One shared reason is given once, without names. Different ones are listed by client, such as
    // 'Anna: reason one; Ben: reason two'.
    const reasons = new Set(results.map(({ error }) => error))
    throw new Refusal(reasons.size === 1 ? results[0]?.error : details.join('; '))
  }
  // An empty text becomes undefined, so the toast gets no blank description.
  const options = { description: details.join('; ') || undefined }
  if (total === 0) toast.error('Nothing was assigned')
  else if (failed === 0) toast.success(`Assigned to ${pluralize(total, 'client')}`)
  else if (failed < total) toast.warning(`Assigned to ${total - failed} of ${total} clients, ${failed} failed`, options)
  else toast.error('Failed to assign to the selected clients', options)
}
