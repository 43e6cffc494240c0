/*
 * Lets a coach search the organisation's programs, look into one, set how it runs and assign it to
 * a single client from that client's today. The list and the detail are two pieces of markup built
 * from the same state: choosing a row sets the program, its run settings and which piece a phone
 * shows. Submitting runs the mutation, which turns an unsuccessful result into an error, and only
 * a returned plan id reaches the caller. The component stays mounted between openings, so most of
 * its state outlives a close.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { ArrowLeft, CalendarRange, Check, ClipboardList, Layers } from 'lucide-react'
import { useState } from 'react'
import { ProgramRunSettings } from '@/components/program/ProgramRunSettings'
import { ProgramPreviewBody } from '@/components/program/preview/ProgramPreviewBody'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { FormDialog } from '@/components/ui/FormDialog'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { StatPill } from '@/components/ui/StatPill'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useIsPhoneWidth } from '@/hooks/layout'
import { assignProgram } from '@/hooks/program/assignProgram'
import { toast } from '@/hooks/toast'
import { useDebounced } from '@/hooks/useDebounced'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { clientPlansChanged } from '@/lib/client-training/cache'
import { Refusal } from '@/lib/core/failures'
import { programsQuery } from '@/lib/program/cache'
import { type Program, programLength } from '@/lib/program/records'
import { defaultProgramSchedule, isProgramRunValid, type ProgramRun } from '@/lib/program/run'
import { notesToPlainText } from '@/lib/workout/notesText'

interface AssignProgramDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** What goes on beside it. */
  beside: string | null
  /**
   * Called with the id of the new client plan, and only after the assignment succeeded.
   */
  onAssigned: (planId: string) => void
}

/** Gives one of the organisation's programs to a client. Search, choice and settings are there at the next opening. */
export function AssignProgramDialog({ clientId, orgId, beside, onAssigned, ...dialog }: AssignProgramDialogProps) {
  // Taken out of the dialog props because the query, the reset below and the preview depend on it
  // too; it still reaches the form dialog through the spread.
  const { open } = dialog
  const isNarrow = useIsPhoneWidth()
  // Nothing is fetched until the dialog is open and the organisation is known, as the component
  // may be mounted long before it is needed.
  const templates = useQuery({ ...programsQuery(orgId), enabled: open && Boolean(orgId) })
  const [search, setSearch] = useState('')
  // The id is kept rather than the program, so the detail follows the list when that is fetched
  // again.
  const [chosenId, setChosenId] = useState<string | null>(null)
  // Belongs to the chosen program. Whoever sets another id has to replace this too, or the
  // settings of one program would be sent with another.
  const [run, setRun] = useState<ProgramRun>(defaultProgramSchedule())
  const [showsDetail, setShowsDetail] = useState(false)
  // Set during render, so a phone starts at the list on the next opening without first painting
  // the old detail. The condition is false right after, which ends the repeat.
  if (!open && showsDetail) setShowsDetail(false)

  const wanted = useDebounced(search)
  // Matches the name and the description without its markup. Undefined until the programs have
  // loaded, which keeps the empty state from showing in place of the spinner.
  const found = templates.data?.filter((one) => matchesSearch(wanted, one.name, notesToPlainText(one.description)))
  // Looked up in all programs, not in the found ones: typing a search that hides the chosen row
  // keeps its detail open and submittable. A program gone from the list makes this undefined, and
  // submitting is then off.
  const chosen = templates.data?.find(({ id }) => id === chosenId)
  const today = useClientToday(clientId)

  // Resolves to the plan id. The cache is refreshed by client, whatever the outcome.
  const assign = useMutation({
    meta: { title: 'Error', failed: 'Failed to assign program' },
    mutationFn: async () => {
      if (!chosen) throw new Refusal('Template not found')
      // The call takes a list of clients and gives a result for each; with one client, only the
      // first matters.
      const [result] = await assignProgram(chosen.id, [clientId], { startDate: today, run })
      // An unsuccessful result arrives as a value, not as a rejection, so it is thrown here.
      // Success without a plan id counts as a failure too, because the caller needs that id.
      if (!result?.success || !result.client_plan_id) throw new Refusal(result?.error ?? 'Assign failed')
      return result.client_plan_id
    },
    // Also after a failure: perhaps only the response was lost.
    onSettled: () => clientPlansChanged(clientId),
  })

  // Tapping the chosen program again, as after going back on a phone, keeps the run settings
  // already made. Going from A to B and back to A starts A from its defaults.
  function choose(program: Program) {
    if (program.id !== chosenId) setRun(defaultProgramSchedule(program))
    setChosenId(program.id)
    setShowsDetail(true)
  }

  // A failed load shows its error only when there is no earlier data; otherwise the programs
  // already loaded stay usable.
  const list = (
    <div className="flex min-h-0 flex-col gap-2 md:w-80 md:shrink-0">
      <SearchField value={search} onChange={setSearch} placeholder="Search programs..." />
      {templates.isPending && <Spinner label="Loading" className="mx-auto my-10 size-5" />}
      {templates.isError && !templates.data && (
        <LoadFailed
          what="The programs"
          error={templates.error}
          onRetry={templates.refetch}
          busy={templates.isFetching}
        />
      )}
      {found?.length === 0 && (
        <EmptyState icon={<ClipboardList />} title="No programs found" description="Create a master program first" />
      )}
      <ul className="flex min-h-0 flex-1 flex-col gap-0.5 overflow-y-auto">
        {found?.map((program) => (
          <li key={program.id}>
            <TemplateRow program={program} isChosen={program.id === chosenId} onClick={() => choose(program)} />
          </li>
        ))}
      </ul>
    </div>
  )

  // Without a choice this is a hint for the wide layout, where the space beside the list would be
  // blank.
  const detail = chosen ? (
    <div className="flex min-w-0 flex-1 flex-col gap-4 md:overflow-y-auto md:pr-1">
      <div className="flex items-start gap-2">
        {isNarrow && (
          <Button
            variant="ghost"
            size="icon"
            aria-label="Back to the list"
            className="-ml-2"
            onClick={() => setShowsDetail(false)}
          >
            <ArrowLeft />
          </Button>
        )}
        <div className="min-w-0">
          <h3 className="wrap-anywhere font-semibold text-subtitle">{chosen.name || 'Untitled'}</h3>
          <div className="mt-1.5 flex flex-wrap gap-1.5">
            <StatPill icon={Layers}>{pluralize(chosen.phases?.length ?? 0, 'phase')}</StatPill>
            <StatPill icon={CalendarRange}>{pluralize(programLength(chosen.phases), 'week')}</StatPill>
            {[chosen.goal, chosen.difficulty].map((text) => text && <Badge key={text}>{text}</Badge>)}
          </div>
        </div>
      </div>
      <div className="flex flex-col gap-2 rounded-panel bg-muted/50 p-3">
        <p className="text-dense">Starts today, {formatDayLabel(today)}. Change it later with Change Start Date.</p>
        {beside && <p className="wrap-anywhere text-dense text-warning">{beside}</p>}
        <LimitationsNote clients={[{ id: clientId }]} />
        <ProgramRunSettings compact program={chosen} value={run} onChange={setRun} startDate={today} />
      </div>
      <ProgramPreviewBody program={chosen} enabled={open} />
    </div>
  ) : (
    <p className="m-auto text-muted-foreground text-sm max-md:hidden">Pick a program to see what is inside.</p>
  )

  // A phone shows exactly one side: the detail when it was asked for and the program still exists,
  // otherwise the list. Wider screens show both.
  return (
    <FormDialog
      {...dialog}
      size="lg"
      icon={<ClipboardList />}
      title="Assign Program"
      description="Select a master program template to assign to this client as a copy"
      isDirty={false}
      autoFocus={false}
      canSubmit={Boolean(chosen) && isProgramRunValid(chosen!, run)}
      right="can_edit_training"
      onSubmit={async () => {
        // A rejection ends the submit here, so neither the toast nor the callback runs.
        const planId = await assign.mutateAsync()
        toast.success('Program assigned', { description: `${chosen!.name} has been assigned to this client` })
        onAssigned(planId)
      }}
      submitLabel="Assign Program"
      busyLabel="Assigning..."
    >
      <div className="flex gap-5 md:h-[calc(90dvh-12rem)]">
        {(!isNarrow || !showsDetail || !chosen) && list}
        {(!isNarrow || (showsDetail && chosen)) && detail}
      </div>
    </FormDialog>
  )
}

/**
 * The button reports its choice through its pressed state, since the border and the tick mark are
 * only visual.
 */
function TemplateRow({ program, isChosen, onClick }: { program: Program; isChosen: boolean; onClick: () => void }) {
  // A program without phases is counted as 0 phases.
  const figures = [pluralize(program.phases?.length ?? 0, 'phase'), pluralize(programLength(program.phases), 'week')]
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onClick}
      className={cn(
        'flex min-h-13 w-full items-center gap-2 rounded-control border px-3 py-2 text-left',
        isChosen ? 'border-primary/40 bg-primary/5' : 'border-transparent hover:bg-accent/60',
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block font-medium text-dense">{program.name || 'Untitled'}</span>
        <span className="block text-muted-foreground text-xs">{figures.join(' · ')}</span>
      </span>
      {program.goal && <Badge className="max-w-28 truncate">{program.goal}</Badge>}
      {isChosen && <Check className="size-4 shrink-0 text-primary" aria-hidden />}
    </button>
  )
}
