/*
 * Connects the shared client picker with the assignment of one or several programs. Each program's
 * run settings come from a module-level map or, failing that, from its default, and the same
 * lookup feeds the settings form, the validity check and the request. On assigning, a single
 * program hands its results per client back to the picker. Several programs are sent side by side,
 * and their results are merged into one message here.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import type { AssignProps } from '@/components/ui/library/settings'
import { useOrgId } from '@/hooks/core/useOrgId'
import { assignProgram } from '@/hooks/program/assignProgram'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { assignableClientsQuery } from '@/lib/client/cache'
import { clientPlansGiven } from '@/lib/client-training/cache'
import { Refusal } from '@/lib/core/failures'
import { surely } from '@/lib/core/request'
import type { Program } from '@/lib/program/records'
import {
  defaultProgramSchedule,
  hasSchedule,
  isProgramRunValid,
  type ProgramRun,
  usualCalendarNote,
} from '@/lib/program/run'
import { ProgramRunSettings } from '../ProgramRunSettings'

/** How each program runs, as last chosen. It outlives the dialog, but not the visit. */
const chosenRuns = new Map<string, ProgramRun>()

/** Gives one or several programs to clients. */
export function AssignProgramsDialog({ items: programs, onAssigned, ...dialog }: AssignProps<Program>) {
  // Only forces a render: the runs live in a Map outside React, which does not notice changes to
  // it. The count itself is never read.
  const [, setRuns] = useState(0)
  const clients = useQuery(assignableClientsQuery(useOrgId())).data
  const runOf = (program: Program) => chosenRuns.get(program.id) ?? defaultProgramSchedule(program)
  // Only these programs get a settings section in the dialog. The others are still sent with a
  // run, namely the one runOf finds for them.
  const withoutCalendar = programs.filter((program) => !hasSchedule(program))

  // The map is written first, so the render set off by the counter already reads the new run in
  // the form and in the validity check.
  function chooseRun(program: Program, run: ProgramRun) {
    chosenRuns.set(program.id, run)
    setRuns((count) => count + 1)
  }

  // Returns results for one program but nothing for several, as those are reported here. A
  // rejected request for a single program passes straight on to the caller, before the refresh and
  // onAssigned.
  async function handleAssign(clientIds: string[], { startDate }: { startDate?: string }) {
    const assign = (program: Program) => assignProgram(program.id, clientIds, { startDate, run: runOf(program) })
    if (programs.length === 1) {
      const results = await assign(programs[0]!)
      void clientPlansGiven()
      onAssigned()
      return results
    }
    // allSettled waits for every program even if one is refused, and keeps their order, so an
    // index in outcomes is also an index in programs.
    const outcomes = await Promise.allSettled(programs.map((program) => surely(() => assign(program))))
    // Runs even when some or all failed, since part of the clients may have received something.
    // Nothing waits for it.
    void clientPlansGiven()
    // Per program, the clients left without it: all of them if the request was rejected, else
    // those whose result says success false. Results are matched by position, so they must come in
    // the order of clientIds. With clients a, b, c, a first program that failed for b and a
    // rejected second one give [[b], [a, b, c]], reported as 4 of 6.
    const missing = outcomes.map((outcome) =>
      clientIds.filter((_, at) => outcome.status === 'rejected' || outcome.value[at]?.success === false),
    )
    const nameOf = (id: string) => clients?.find((client) => client.id === id)?.full_name
    // Who lacks which: without it a second try would give the others everything twice.
    const details = missing.flatMap((ids, at) =>
      ids.length > 0 ? `${programs[at]!.name}: ${ids.map(nameOf).join(', ')}` : [],
    )
    // Counts pairs of program and client, not clients: someone who lacks two programs counts
    // twice.
    const failed = missing.flat().length
    const total = programs.length * clientIds.length
    // The dialog stays open with its choices: as nobody got anything, a second try doubles nothing.
    if (failed === total) throw new Refusal('Failed to assign the selected programs')
    // One message for all programs together: the dialog's own counts clients.
    if (failed > 0) toast.warning(`${failed} of ${total} assignments failed`, { description: details.join('; ') })
    else toast.success(`Assigned ${pluralize(programs.length, 'program')} to ${pluralize(clientIds.length, 'client')}`)
    // Reached after full or partial success; the throw above skips it when nothing was assigned.
    onAssigned()
  }

  // One invalid run blocks the whole assignment, not just its own program. The settings get the
  // picker's current start date, so they follow when it changes.
  return (
    <AssignToClientsModal
      {...dialog}
      right="can_edit_training"
      title={titleOf(programs)}
      description="Each client keeps exactly one main program: the first non-cardio program becomes main if the client has none. A program that runs goes on beside it, with both on the calendar."
      showDate
      dateNote={(startDate) => notesOf(programs, startDate)}
      onAssign={handleAssign}
      assignBlocked={programs.some((program) => !isProgramRunValid(program, runOf(program)))}
      extra={(startDate) =>
        withoutCalendar.length > 0 && (
          <div className="flex flex-col gap-3">
            {withoutCalendar.map((program) => (
              <section key={program.id} aria-label={program.name}>
                <h3 className="wrap-anywhere mb-1.5 font-semibold text-heading">{program.name}</h3>
                <ProgramRunSettings
                  compact
                  program={program}
                  value={runOf(program)}
                  onChange={(run) => chooseRun(program, run)}
                  startDate={startDate}
                />
              </section>
            ))}
          </div>
        )
      }
    />
  )
}

/**
 * Programs without a note vanish, because flatMap flattens their empty array away. The name goes
 * in front only when there are several programs; it also keeps equal notes apart as React keys.
 * With no notes at all the result is false, which React renders as nothing.
 */
function notesOf(programs: Program[], startDate: string) {
  const notes = programs.flatMap((program) => {
    const note = usualCalendarNote(program, startDate)
    return note ? `${programs.length > 1 ? `${program.name}: ` : ''}${note}` : []
  })
  return (
    notes.length > 0 &&
    notes.map((note) => (
      <span key={note} className="block">
        {note}
      </span>
    ))
  )
}

/**
 * The name appears only for exactly one program, which also makes the access to programs[0] valid;
 * three programs give "Assign 3 programs".
 */
function titleOf(programs: Program[]) {
  return programs.length === 1 ? `Assign "${programs[0]!.name}"` : `Assign ${programs.length} programs`
}
