/*
 * Clears chosen kinds of scheduled items from a range of weeks, after showing how many there are
 * of each. The range decides the preview query, the preview's counts decide which kinds are
 * listed, and the ticks among those decide what is sent. On submit the counts are fetched again
 * and checked against the ones on screen before the clear is sent. After a clear, sessions and
 * scheduled activities are both reported as changed.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CalendarCheck, CalendarX } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import { clearClientCalendar } from '@/lib/client-training/activities/api'
import { calendarClearPreviewQuery, scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import type { CalendarKind } from '@/lib/client-training/activities/records'
import { clientSessionsChanged } from '@/lib/client-training/cache'
import { clearRanges } from '@/lib/client-training/calendarClear'
import { queryClient, refuseUncounted } from '@/lib/core/cache'
import { CALENDAR_CLEAR_KINDS } from './calendarItems'

interface ClearCalendarDialogProps extends DialogProps {
  clientId: string
  month: Date
  planStartDate: IsoDay | null
  weekStartsOn: WeekStart
  /** The client's. */
  today: IsoDay
}

/** Takes chosen kinds of items off a client's calendar, on chosen weeks. What is done or logged stays. */
export const ClearCalendarDialog = resetOnClose(function ClearCalendarDialog({
  clientId,
  month,
  planStartDate,
  weekStartsOn,
  today,
  ...dialog
}: ClearCalendarDialogProps) {
  const ranges = clearRanges({ month, planStartDate, weekStartsOn, today })
  // Keeps the id and not the range, because the ranges are worked out anew on each render and
  // their dates follow the props.
  const [rangeId, setRangeId] = useState('month')
  const [ticked, setTicked] = useState<CalendarKind[]>([])
  // If no range has the stored id the last one is used, so the list must not be empty. The select
  // shows this range's id, so it agrees with what will be cleared.
  const range = ranges.find(({ id }) => id === rangeId) ?? ranges.at(-1)!
  // Submitting fetches this same query, so fresh counts land in the cache entry that the dialog
  // shows.
  const previewQuery = calendarClearPreviewQuery(clientId, range.from, range.to)
  const preview = useQuery(previewQuery)

  // Gives 0 while the preview loads as well as for a kind it does not mention.
  const countOf = (kind: CalendarKind) => preview.data?.counts[kind] ?? 0
  // Rows follow the order of CALENDAR_CLEAR_KINDS, and a kind that is not in that table is not
  // offered even if it has a count.
  const shown = CALENDAR_CLEAR_KINDS.filter(({ id }) => countOf(id) > 0)
  // A ticked kind whose count has since dropped to 0 falls out here, so only kinds still listed
  // are sent, though ticked may hold more.
  const kinds = shown.map(({ id }) => id).filter((id) => ticked.includes(id))
  // Goes on the button and unlocks it: ticked kinds with 3 and 2 items give "Clear 5".
  const total = kinds.reduce((sum, kind) => sum + countOf(kind), 0)
  // Comparing lengths is enough, since kinds is drawn from shown. With no rows both are 0 and this
  // is true, but the toggle needs at least two rows to appear.
  const areAllTicked = kinds.length === shown.length
  // Kept out of the total and shown in a row without a handler, as check-ins are not cleared from
  // here.
  const checkIns = preview.data?.weekly_checkin ?? 0

  const clear = useMutation({
    meta: { failed: 'Cannot clear' },
    mutationFn: async () => {
      // Must come before the clear: it catches items added while the dialog was open, and the list
      // and button then show the new counts.
      const { counts } = await queryClient.fetchQuery(previewQuery)
      // preview.data is still what was on screen at the click, because this closure dates from
      // that render; that is why old and new can be compared after the fetch. Only ticked kinds
      // are passed on, so a change in another kind does not matter. With 1 message seen and 2
      // found, the clear is refused.
      refuseUncounted(preview.data?.counts, Object.fromEntries(kinds.map((kind) => [kind, counts[kind] ?? 0])))
      return clearClientCalendar(clientId, { from: range.from, to: range.to, kinds })
    },
    // The promise is returned, so the mutation finishes, and the toast appears, after both have
    // settled.
    onSuccess: () => Promise.all([clientSessionsChanged(clientId), scheduledActivitiesChanged()]),
  })

  async function handleSubmit() {
    const { total: cleared, cleared: counts } = await clear.mutateAsync()
    // Names a ticked kind only if the answer says that some of it was cleared, which may differ
    // from the preview.
    const labels = CALENDAR_CLEAR_KINDS.filter(({ id }) => kinds.includes(id) && counts[id])
    // With nothing to name this is an empty string, and the toast leaves out the brackets;
    // otherwise it reads like "2 cleared (messages)".
    const named = labels.map(({ label }) => label.toLowerCase()).join(', ')
    toast.success(`${cleared} cleared${named && ` (${named})`} · everything else stays`)
  }

  // Ticks do not count as unsaved work, so isDirty stays false. With a total of 0 the button's
  // label has no figure.
  return (
    <FormDialog
      {...dialog}
      icon={<CalendarX />}
      autoFocus={false}
      title="Clear"
      description="Pick the weeks, then what to clear. Done and logged items stay."
      isDirty={false}
      canSubmit={total > 0}
      right="can_edit_training"
      onSubmit={handleSubmit}
      submitLabel={`Clear ${total || ''}`}
      destructive
      failed="Cannot clear"
    >
      <Field label="Weeks">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={range.id}
            options={ranges.map(({ id, label }) => ({ value: id, label }))}
            onChange={(id) => {
              setRangeId(id)
              // The ticks were made against the counts of the old weeks, so they must not carry
              // over to weeks whose counts have not been seen yet.
              setTicked([])
            }}
          />
        )}
      </Field>
      <section>
        <div className="mb-1 flex items-center justify-between gap-3">
          <h3 className="font-medium text-dense">Scheduled on these weeks</h3>
          {shown.length > 1 && (
            <button
              type="button"
              onClick={() => setTicked(areAllTicked ? [] : shown.map(({ id }) => id))}
              className="finger-margin relative text-primary text-xs hover:underline"
            >
              {areAllTicked ? 'Untick all' : 'Tick all'}
            </button>
          )}
        </div>
        {preview.isPending && <Skeleton className="h-20" />}
        {preview.isError && !preview.data && (
          <LoadFailed
            what="What is scheduled"
            error={preview.error}
            onRetry={preview.refetch}
            busy={preview.isFetching}
          />
        )}
        {preview.data && shown.length === 0 && checkIns === 0 && (
          <p className="py-3 text-muted-foreground text-sm">Nothing scheduled on these weeks.</p>
        )}
        {shown.map(({ id, label, icon: Icon }) => (
          <KindRow
            key={id}
            icon={<Icon />}
            label={label}
            note={id === 'cardio' ? preview.data?.cardio_names.join(', ') : undefined}
            count={countOf(id)}
            checked={ticked.includes(id)}
            onChange={(checked) => setTicked((last) => (checked ? [...last, id] : last.filter((one) => one !== id)))}
          />
        ))}
        {checkIns > 0 && (
          <KindRow
            icon={<CalendarCheck />}
            label="Weekly check-in"
            note="Set in Client Setup → Check-in, not cleared here"
            count={checkIns}
          />
        )}
      </section>
    </FormDialog>
  )
})

interface KindRowProps {
  icon: ReactNode
  label: string
  note?: string
  count: number
  checked?: boolean
  /** Left out for what can't be cleared. */
  onChange?: (checked: boolean) => void
}

/**
 * Without onChange the checkbox is disabled, and that also greys the row through has-disabled. The
 * handler passes on true for a plain true alone, so an indeterminate state counts as unticked.
 */
function KindRow({ icon, label, note, count, checked = false, onChange }: KindRowProps) {
  // Ties the label to its checkbox. The note is inside the label, so a click on it ticks the row
  // as well.
  const id = useId()
  return (
    <div className="flex min-h-10 items-center gap-3 text-dense has-disabled:text-muted-foreground touch:min-h-12 [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-muted-foreground">
      <Checkbox id={id} checked={checked} disabled={!onChange} onCheckedChange={(next) => onChange?.(next === true)} />
      {icon}
      <label htmlFor={id} className="min-w-0 flex-1">
        {label}
        {note && <span className="wrap-anywhere block text-xs">{note}</span>}
      </label>
      <span className="tabular-nums">{count}</span>
    </div>
  )
}
