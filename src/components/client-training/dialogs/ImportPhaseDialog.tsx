/*
 * Copies one phase of an organisation's program into a client's plan, in two steps: choose a
 * program, then one of its phases. The chosen program decides which list is on screen, and
 * submitting needs a phase found in the loaded list. The first submit sends no weekdays; if the
 * server answers with the code days_needed, a weekday picker opens and the next submit sends its
 * days. Each new choice clears those days, so the answer for one phase is not sent with another.
 * After a successful copy the dialog reports the counts, passes on the server's remarks and calls
 * onImported.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Check, ChevronRight, Layers, Library } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { WeekdayPicker } from '@/components/program/WeekdayPicker'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { FormDialog } from '@/components/ui/FormDialog'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { tellWithoutDay } from '@/hooks/client-training/tellWithoutDay'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { importPhaseIntoClientPlan } from '@/lib/client-training/api'
import { importablePhasesQuery } from '@/lib/client-training/cache'
import { ApiError } from '@/lib/core/apiError'
import { programsQuery } from '@/lib/program/cache'
import type { Program } from '@/lib/program/records'
import { DEFAULT_TRAINING_DAYS } from '@/lib/program/run'
import { notesToPlainText } from '@/lib/workout/notesText'

interface ImportPhaseDialogProps extends DialogProps {
  clientId: string
  planId: string
  orgId: string
  /** The weekdays to offer when the phase has none of its own. */
  daysHint?: number[]
  onImported: () => void
}

/** Copies a phase of one of the organisation's programs into a client's plan. */
export const ImportPhaseDialog = resetOnClose(function ImportPhaseDialog({
  clientId,
  planId,
  orgId,
  daysHint = [],
  onImported,
  ...dialog
}: ImportPhaseDialogProps) {
  // Null means the first step, the list of programs; a value switches the dialog to that program's
  // phases.
  const [program, setProgram] = useState<Program | null>(null)
  // Set only through choose, together with the program, so an id from one program can't linger
  // after a switch to another.
  const [phaseId, setPhaseId] = useState<string | null>(null)
  /** Asked only when the server needs them. */
  const [days, setDays] = useState<number[] | null>(null)
  const programs = useQuery(programsQuery(orgId))
  // Hooks must run on every render, so this one is also called before a program is chosen, with an
  // empty id in its place.
  const phases = useQuery(importablePhasesQuery(orgId, program?.id ?? ''))
  // Undefined until the loaded list contains the chosen id. The submit button depends on this
  // lookup and not on phaseId alone, so an id that isn't in the list can't be sent.
  const phase = phases.data?.find((one) => one.id === phaseId)

  const importing = useMutation({
    meta: { unreported: 'The dialog shows it, or asks for days' },
    // The two assertions hold because canSubmit requires a found phase, which needs phaseId, and
    // phaseId is only set while a program is chosen. Null days become undefined, which leaves the
    // argument out on the first attempt.
    mutationFn: () => importPhaseIntoClientPlan(planId, program!.id, phaseId!, days ?? undefined),
  })

  // The one way to move between the steps: choose(null) goes back to the programs, choose(one)
  // opens a program with no phase marked, and choose(program, id) marks a phase.
  function choose(nextProgram: Program | null, nextPhaseId: string | null = null) {
    setProgram(nextProgram)
    setPhaseId(nextPhaseId)
    // The days answered a question about the previous phase. Dropping them hides the picker and
    // lets the server decide again for the new choice.
    setDays(null)
  }

  // Ends in one of three ways: success with its toasts, false when weekdays are still needed, or a
  // rethrown error for the form to handle.
  async function handleSubmit() {
    try {
      const { workouts_copied, slots_created, without_day, progressions_note } = await importing.mutateAsync()
      // With 4 workouts copied and 4 slots created the toast ends in "4 workouts, 4 on the
      // calendar."; with 0 slots the part after the comma is left out.
      const placed = slots_created > 0 ? `, ${slots_created} on the calendar` : ''
      toast.success('Phase imported', {
        description: `${phase?.name || 'Phase'} added with ${pluralize(workouts_copied, 'workout')}${placed}.`,
      })
      tellWithoutDay(without_day)
      if (progressions_note) toast.info('Progressions not copied', { description: progressions_note })
      onImported()
    } catch (error) {
      // Only the request for days is handled here. Anything else is thrown on, so that it counts
      // as a failed import.
      if (!needsDays(error)) throw error
      // Preselects the hint, or the default days when the hint is empty, because an empty
      // selection would disable the submit button. The user can adjust the days and must submit
      // again.
      setDays(daysHint.length > 0 ? daysHint : DEFAULT_TRAINING_DAYS)
      return false
    }
  }

  // In canSubmit, days?.length is undefined while no days were asked for, and undefined !== 0 is
  // true, so a phase alone is enough. Once the picker is open, clearing its last day gives 0 and
  // blocks the submit.
  return (
    <FormDialog
      {...dialog}
      icon={<Library />}
      title={program ? program.name || 'Untitled' : 'Import Phase from Template'}
      description={
        program ? 'Select a phase to import into this program' : 'Select a program template to import a phase from'
      }
      isDirty={false}
      canSubmit={Boolean(phase) && days?.length !== 0}
      right="can_edit_training"
      onSubmit={handleSubmit}
      submitLabel="Import Phase"
      failed="Failed to import phase"
      footerNote={<LimitationsNote clients={[{ id: clientId }]} />}
      cancelButton={
        program ? (
          <Button variant="outline" onClick={() => choose(null)}>
            Back
          </Button>
        ) : undefined
      }
    >
      {program ? (
        <ChoiceList
          query={phases}
          failed="The phases of this template"
          empty={<EmptyState icon={<Layers />} title="No phases found in this template" />}
        >
          {phases.data?.map(({ id, name, duration_value, workoutCount }) => (
            <ChoiceRow
              key={id}
              label={name}
              detail={`${pluralize(duration_value, 'week')} • ${pluralize(workoutCount, 'workout')}`}
              isSelected={id === phaseId}
              onClick={() => choose(program, id)}
            />
          ))}
        </ChoiceList>
      ) : (
        <ChoiceList
          query={programs}
          failed="The program templates"
          empty={
            <EmptyState
              icon={<Library />}
              title="No program templates found"
              description="Create master programs first"
            />
          }
        >
          {programs.data
            ?.toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))
            .map((one) => (
              <ChoiceRow
                key={one.id}
                label={one.name || 'Untitled'}
                detail={notesToPlainText(one.description ?? '')}
                onClick={() => choose(one)}
              />
            ))}
        </ChoiceList>
      )}
      {days && (
        <div className="flex flex-col gap-2 rounded-control bg-warning/11 px-3 py-2.5 text-dense">
          <p>This phase has no calendar in its program. On which days do its workouts go?</p>
          <WeekdayPicker value={days} onChange={setDays} />
        </div>
      )}
    </FormDialog>
  )
})

/**
 * The response body has no known shape here, hence the cast and the optional access: an error
 * without a body, or with another code, gives false and is treated as a normal failure.
 */
const needsDays = (error: unknown) =>
  error instanceof ApiError && (error.response as { code?: unknown } | undefined)?.code === 'days_needed'

interface ChoiceListProps {
  /**
   * Just the parts of a query result that the list reads, so the programs query and the phases
   * query both fit.
   */
  query: { data?: unknown[]; error: unknown; isFetching: boolean; refetch: () => unknown }
  failed: string
  empty: ReactNode
  children: ReactNode
}

/**
 * Loaded data wins over an error: if a later refetch fails, the rows stay and no failure is shown.
 * Without data, an error shows the retry and its absence the spinner. In both cases the children
 * are rendered too, but callers map over the same missing data, so they come to nothing.
 */
function ChoiceList({ query, failed, empty, children }: ChoiceListProps) {
  const { data, error, isFetching, refetch } = query
  return (
    <div className="flex h-75 flex-col overflow-y-auto overscroll-contain">
      {!data && error != null && <LoadFailed what={failed} error={error} onRetry={refetch} busy={isFetching} />}
      {!data && error == null && <Spinner label="Loading" className="m-auto size-5" />}
      {data?.length === 0 ? empty : children}
    </div>
  )
}

interface ChoiceRowProps {
  label: string
  detail: string
  /** Left out for a row that leads on. */
  isSelected?: boolean
  onClick: () => void
}

/**
 * The three values of isSelected differ: undefined shows the chevron and sets no aria-pressed,
 * false is an unpressed choice without an icon, and true shows the check. Passing false for a row
 * that leads on would therefore lose its chevron.
 */
const ChoiceRow = ({ label, detail, isSelected, onClick }: ChoiceRowProps) => (
  <button
    type="button"
    aria-pressed={isSelected}
    onClick={onClick}
    className={cn(
      'flex min-h-13 w-full shrink-0 items-center gap-3 rounded-control px-3 py-2 text-left hover:bg-accent/60',
      isSelected && 'bg-primary/8 hover:bg-primary/8',
    )}
  >
    <span className="min-w-0 flex-1">
      <span className="wrap-anywhere block font-medium text-dense">{label}</span>
      {detail && <span className="block truncate text-muted-foreground text-xs">{detail}</span>}
    </span>
    {isSelected === undefined && <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />}
    {isSelected && <Check className="size-4 shrink-0 text-primary" aria-hidden />}
  </button>
)
