/*
 * Lays out a program for reading: the description first, then one section for each phase. The
 * preview hook loads the workouts and the activities; workouts are matched to phases by position,
 * activities by phase id. Each phase section sorts its workouts, hands them to the strip and lists
 * its activities by week below. Loading and failure of workouts are shown inside the phase, while
 * a failure of the activities is shown once above all phases.
 */
import { NotebookPen } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { RichTextView } from '@/components/ui/richText/RichTextView'
import { Spinner } from '@/components/ui/Spinner'
import { ProgramTextView } from '@/components/workout/ProgramTextView'
import { useProgramPreviewData } from '@/hooks/program/useProgramPreviewData'
import { cn } from '@/lib/base/classes'
import { isEmptyHtml } from '@/lib/base/html'
import { pluralize } from '@/lib/base/text'
import { activityWeeks, inWeekOrder } from '@/lib/program/preview'
import type { Program, ProgramPhase } from '@/lib/program/records'
import { WorkoutStrip } from './WorkoutStrip'

interface ProgramPreviewBodyProps {
  program: Pick<Program, 'id' | 'description' | 'phases'>
  /** False while the host is closed: then nothing is loaded. */
  enabled?: boolean
}

/** A program to read: its description, and its phases with their workouts and activities. */
export function ProgramPreviewBody({ program, enabled = true }: ProgramPreviewBodyProps) {
  // The hook's list of workouts runs parallel to the phases: entry 0 belongs to the first phase,
  // which is shown as number 1. Sorting or filtering the phases here without doing the same to
  // that list would put workouts under the wrong phase.
  const { workouts, activities } = useProgramPreviewData(program, enabled)
  const phases = program.phases ?? []
  return (
    <div className="flex flex-col gap-5">
      {!isEmptyHtml(program.description) && <Description key={program.id} value={program.description!} />}
      {phases.length === 0 && (
        <p className="py-6 text-center text-muted-foreground text-sm">This program has no phases yet.</p>
      )}
      {activities.isError && <LoadFailed inline what="The activities" onRetry={activities.refetch} />}
      {phases.map((phase, at) => (
        <PhasePreview
          key={phase.id}
          phase={phase}
          number={at + 1}
          workouts={workouts[at]}
          weeks={activityWeeks(activities.data ?? [], phase.id)}
        />
      ))}
    </div>
  )
}

/** Cut on phones, with a way to the rest. */
function Description({ value }: { value: string }) {
  // The parent keys this component by program id, so another program starts with its description
  // cut again and not in the state the last one was left in.
  const [isOpen, setIsOpen] = useState(false)
  const [overflows, setOverflows] = useState(false)
  const text = useRef<HTMLDivElement>(null)
  // A layout effect, so that observing starts before the browser paints. It runs again when the
  // text is folded or unfolded.
  useLayoutEffect(() => {
    const element = text.current
    // An open text has no height limit and would measure as not overflowing. It is therefore not
    // measured, and the last answer stays until it is folded again.
    if (!element || isOpen) return
    // The content is compared with the visible height, with one pixel to spare for rounding: 120
    // against 88 overflows, 89 against 88 does not. From the md breakpoint up there is no limit on
    // the height, and the button is hidden there too.
    const sizes = new ResizeObserver(() => setOverflows(element.scrollHeight > element.clientHeight + 1))
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [isOpen])
  return (
    <section aria-label="Description">
      <div ref={text} className={cn(!isOpen && 'max-md:max-h-[5.5em] max-md:overflow-hidden')}>
        <RichTextView value={value} className="text-sm" />
      </div>
      {(overflows || isOpen) && (
        <Button variant="link" size="sm" className="-ml-2.5 md:hidden" onClick={() => setIsOpen(!isOpen)}>
          {isOpen ? 'Less' : 'More'}
        </Button>
      )}
    </section>
  )
}

interface PhasePreviewProps {
  phase: ProgramPhase
  number: number
  /**
   * One entry of the hook's list, undefined when there is none at this phase's position; the
   * section then shows neither a spinner nor an error.
   */
  workouts: ReturnType<typeof useProgramPreviewData>['workouts'][number] | undefined
  weeks: ReturnType<typeof activityWeeks>
}

/**
 * The body depends on the state of the query. A failure is shown only when there is no data, so
 * workouts loaded earlier stay in view if a later load fails. The text for an empty phase needs a
 * successful load, no workouts and no activity weeks.
 */
function PhasePreview({ phase, number, workouts, weeks }: PhasePreviewProps) {
  const [showsNotes, setShowsNotes] = useState(false)
  const { name, notes, duration_value } = phase
  // Empty until the workouts have arrived; the header then gives the length alone, without a count
  // of workouts.
  const listed = inWeekOrder(workouts?.data ?? [])
  const isLoading = workouts?.isLoading ?? false
  const length = pluralize(duration_value, 'week')
  const notesLabel = showsNotes ? 'Hide phase notes' : 'Show phase notes'
  return (
    <section aria-label={name} className="rounded-panel border border-border bg-card">
      <header className="flex flex-wrap items-center gap-x-2.5 gap-y-1 px-4 py-2.5">
        <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-primary/10 font-semibold text-primary text-xs">
          {number}
        </span>
        <h3 className="wrap-anywhere min-w-0 font-semibold text-roomy">{name}</h3>
        {!isEmptyHtml(notes) && (
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={notesLabel}
            aria-expanded={showsNotes}
            title={showsNotes ? 'Hide phase notes' : 'Phase notes'}
            onClick={() => setShowsNotes(!showsNotes)}
          >
            <NotebookPen />
          </Button>
        )}
        <span className="ml-auto text-muted-foreground text-xs">
          {listed.length > 0 ? `${length} · ${pluralize(listed.length, 'workout')}` : length}
        </span>
      </header>
      {showsNotes && <ProgramTextView value={notes} className="px-4 pb-3" />}
      <div className="flex flex-col gap-3 border-border border-t px-4 py-3">
        {isLoading && (
          <p className="flex items-center justify-center gap-2 py-4 text-muted-foreground text-sm">
            <Spinner />
            Loading this phase
          </p>
        )}
        {workouts?.isError && !workouts.data && (
          <LoadFailed inline what="The workouts" onRetry={workouts.refetch} busy={workouts.isFetching} />
        )}
        {workouts?.isSuccess && listed.length === 0 && weeks.length === 0 && (
          <p className="py-2 text-muted-foreground text-sm">Nothing in this phase yet.</p>
        )}
        {listed.length > 0 && <WorkoutStrip workouts={listed} />}
        {weeks.length > 0 && (
          <ul className="flex flex-col gap-1 text-dense">
            {weeks.map(({ week, items }) => (
              <li key={week} className="flex gap-2.5">
                <span className="w-14 shrink-0 font-medium text-muted-foreground">Week {week}</span>
                <span className="flex min-w-0 flex-wrap gap-1">
                  {items.map((item) => (
                    <span key={item.id} className="wrap-anywhere rounded-xl bg-muted px-2.5 text-xs leading-5.5">
                      {item.text}
                    </span>
                  ))}
                </span>
              </li>
            ))}
          </ul>
        )}
      </div>
    </section>
  )
}
