/*
 * Shows a client's recovery planning in two collapsible sections, one for single rest days and one
 * for fatigue weeks. Stored rest days come from a query that the dialog and its rest day section
 * share, so the count in the heading and the list below agree. Newly picked days live in local
 * state until they are scheduled, and the calendar shows both sets merged. Scheduling and removing
 * both end in restDaysChanged for the plan and client, while changes in the fatigue panel go
 * through clientPlansChanged.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { format } from 'date-fns'
import { BatteryCharging, BedDouble, ChevronDown, HeartPulse, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { FatiguePanel } from '@/components/program/FatiguePanel'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Skeleton } from '@/components/ui/Skeleton'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { WeekStart } from '@/lib/base/weekStart'
import { createRestDay, deleteRestDayByDate } from '@/lib/client-training/api'
import { clientPlansChanged, restDaysChanged, restDaysQuery } from '@/lib/client-training/cache'
import type { RestDay } from '@/lib/client-training/records'

interface RestDaysDialogProps extends DialogProps {
  planId: string
  clientId: string
  orgId: string
  clientName: string
  weekStartsOn?: WeekStart
  /** The section to open on. */
  defaultSection?: 'rest' | 'deload'
}

/** The recovery of a client's plan: single days without a workout, and lighter weeks. */
export const RestDaysDialog = resetOnClose(function RestDaysDialog({
  clientName,
  defaultSection = 'deload',
  ...props
}: RestDaysDialogProps) {
  // The rest props are also handed whole to RestDays, so a prop added to the dialog reaches that
  // section unless it is taken out in the parameter list.
  const { planId, clientId, open, onOpenChange } = props
  // Read here as well as in RestDays because the heading needs the count while the section is
  // closed. No data yet gives an empty subtitle, an empty list "None scheduled", and three days "3
  // scheduled".
  const { data: days } = useQuery(restDaysQuery(planId))
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS, 'max-h-[90dvh] max-w-xl')}>
        <DialogBar
          icon={<HeartPulse />}
          title="Fatigue Management"
          description={`${clientName}: schedule recovery periods`}
        />
        <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto overscroll-contain p-5 phone:p-3">
          <Section
            icon={<BedDouble />}
            title="Rest Days"
            subtitle={days?.length ? `${days.length} scheduled` : days ? 'None scheduled' : ''}
            defaultOpen={defaultSection === 'rest'}
          >
            <RestDays {...props} />
          </Section>
          <Section
            icon={<BatteryCharging />}
            title="Fatigue"
            subtitle="Deload, Devolume or Taper weeks"
            defaultOpen={defaultSection === 'deload'}
          >
            <FatiguePanel
              owner={{ kind: 'client_plan', id: planId }}
              onChanged={() => void clientPlansChanged(clientId)}
            />
          </Section>
        </div>
      </DialogContent>
    </Dialog>
  )
})

interface SectionProps {
  icon: ReactNode
  title: string
  subtitle: string
  defaultOpen: boolean
  children: ReactNode
}

/**
 * The open state belongs to the Collapsible: defaultOpen counts only when it mounts, and each
 * section then opens and closes independently of the other. The chevron turns by reading the
 * trigger's data-state through the group class.
 */
const Section = ({ icon, title, subtitle, defaultOpen, children }: SectionProps) => (
  <Collapsible defaultOpen={defaultOpen} className="shrink-0 rounded-panel border border-border">
    <CollapsibleTrigger className="group flex min-h-13 w-full items-center gap-3 px-4 py-2 text-left [&>svg]:size-4.5 [&>svg]:shrink-0 [&>svg]:text-muted-foreground">
      {icon}
      <span className="min-w-0 flex-1">
        <span className="block font-semibold text-heading">{title}</span>
        <span className="block text-muted-foreground text-xs">{subtitle}</span>
      </span>
      <ChevronDown className="transition-transform group-data-[state=open]:rotate-180" aria-hidden />
    </CollapsibleTrigger>
    <CollapsibleContent>
      <div className="border-border border-t p-4 phone:p-3">{children}</div>
    </CollapsibleContent>
  </Collapsible>
)

/**
 * Goes through fromIsoDate, so date-fns gets a Date and not the stored text. The pattern 'MMM d'
 * gives a form such as "Mar 5", and 'EEE, MMM d' puts the short weekday in front.
 */
const dayOf = (day: IsoDay, pattern: string) => format(fromIsoDate(day), pattern)

function RestDays({ planId, clientId, orgId, weekStartsOn }: Omit<RestDaysDialogProps, 'clientName'>) {
  const { data: stored, error, refetch, isFetching } = useQuery(restDaysQuery(planId))
  /** New days only: stored ones are always selected, and leave by their own buttons. */
  const [added, setAdded] = useState<IsoDay[]>([])
  // One reason for the whole batch: each day scheduled in the same go is stored with this text.
  const [reason, setReason] = useState('')

  const schedule = useMutation({
    meta: { title: 'Error', failed: 'Failed to schedule rest days' },
    // Sends one request per day, each after the last has finished. The first failure stops the
    // loop: with three days and a failure on the second, the first is stored and the third was
    // never sent. A blank reason is stored as null.
    mutationFn: async (dates: IsoDay[]) => {
      for (const date of dates) {
        await createRestDay({
          client_plan_id: planId,
          client_id: clientId,
          org_id: orgId,
          date,
          reason: reason.trim() || null,
          is_mandatory: false,
        })
      }
    },
    onSuccess: (_nothing, dates) => {
      // Removes only the days that were sent. The calendar stays usable during the save, so if 4
      // and 5 were sent and 6 was picked meanwhile, 6 remains as a new day. After a failure this
      // doesn't run, and the picks are kept for another try.
      setAdded((last) => last.filter((day) => !dates.includes(day)))
      setReason('')
      toast.success('Rest days scheduled')
    },
    // Also after a failure: some may be stored.
    onSettled: () => restDaysChanged(planId, clientId),
  })
  // Deletes by plan and date; the row's id is used only for the toast.
  const remove = useMutation({
    meta: { title: 'Error', failed: 'Failed to remove the rest day' },
    mutationFn: ({ date }: RestDay) => deleteRestDayByDate(planId, date),
    onSuccess: (_nothing, { id, date }) => {
      toastDeleted('Rest day removed', id, dayOf(date, 'EEE, MMM d'))
      // Returning the promise keeps the mutation pending until it settles, and with it the remove
      // buttons of all rows disabled.
      return restDaysChanged(planId, clientId)
    },
  })

  // These returns must stay below the hooks above, which have to run in the same order on every
  // render. The failure replaces the section only when there is nothing to show; a failed refetch
  // leaves the loaded days in place.
  if (!stored && error) return <LoadFailed what="Rest days" error={error} onRetry={refetch} busy={isFetching} />
  if (!stored) return <Skeleton className="h-72" />

  const storedDates = stored.map((day) => day.date)
  // Tells picks from stored days by comparing the ISO text, which works by value where two Date
  // objects would not.
  const isNew = (date: IsoDay) => !storedDates.includes(date)
  // Filtered again on each render, because a picked day can become stored in the meantime. After a
  // batch that failed halfway, the days found in the refreshed list drop out here, so a retry
  // sends only the rest.
  const newDates = added.filter(isNew)
  // The two parts can't overlap, so no date appears twice; the badges rely on that, as they use
  // the date as their key.
  const selected = [...storedDates, ...newDates]

  // The calendar hands back its full selection, from which only new days are kept. With 3 stored
  // and 5 picked, clicking 8 gives 3, 5, 8 and keeps 5 and 8. Clicking 3 gives just 5, so the
  // stored day stays selected. A missing selection counts as empty. The unsaved changes guard also
  // reacts to a typed reason without any day, but not to mere spaces.
  return (
    <div className="flex flex-col gap-3">
      <UnsavedChangesGuard when={newDates.length > 0 || reason.trim() !== ''} />
      <Calendar
        mode="multiple"
        weekStartsOn={weekStartsOn}
        selected={selected.map(fromIsoDate)}
        onSelect={(days) => setAdded((days ?? []).map(toIsoDate).filter(isNew))}
        className="self-center"
      />
      {selected.length > 0 && (
        <div className="flex flex-wrap gap-1">
          {selected.map((date) => (
            <Badge key={date} variant={isNew(date) ? 'primary' : 'neutral'}>
              {dayOf(date, 'MMM d')}
            </Badge>
          ))}
        </div>
      )}
      <Input
        aria-label="Reason"
        maxLength={1000}
        placeholder="Reason (optional), e.g. Recovery, Travel..."
        value={reason}
        readOnly={schedule.isPending}
        onChange={(event) => setReason(event.target.value)}
      />
      <Button
        disabled={newDates.length === 0}
        busy={schedule.isPending}
        onClick={() => schedule.mutate(newDates)}
        className="whitespace-normal"
      >
        {newDates.length > 0 ? `Schedule ${pluralize(newDates.length, 'Rest Day')}` : 'Select new dates'}
      </Button>
      {stored.length > 0 && (
        <ul className="divide-y divide-border">
          {stored.map((day) => (
            <li key={day.id} className="flex min-h-10 items-center gap-3 text-dense">
              <span className="shrink-0">{dayOf(day.date, 'EEE, MMM d')}</span>
              <span className="wrap-anywhere min-w-0 flex-1 text-muted-foreground text-xs">{day.reason}</span>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={`Remove ${dayOf(day.date, 'EEE, MMM d')}`}
                disabled={remove.isPending}
                onClick={() => remove.mutate(day)}
              >
                <X />
              </Button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
