/*
 * Draws the steps of an import as a row, with a check for done steps and a spinner for a running
 * one, all derived from the status.
 */
import { Check } from 'lucide-react'
import { Fragment } from 'react'
import { Spinner } from '@/components/ui/Spinner'
import { cn } from '@/lib/base/classes'
import type { ImportStatus } from '@/lib/import/jobs/records'
import { IMPORT_STEPS, type StepState, stepStates } from '@/lib/import/jobs/result'

const STEP_CLASSES: Record<StepState, string> = {
  done: 'text-success',
  active: 'font-medium text-primary dark:text-foreground',
  waiting: 'text-muted-foreground',
}

export function ImportStepper({ status }: { status: ImportStatus }) {
  // Holds one state per entry of `IMPORT_STEPS`, in the same order, as the two are matched by
  // index below.
  const steps = stepStates(status)
  return (
    <ol className="flex flex-wrap items-center gap-x-2 gap-y-1 text-dense phone:gap-x-1 phone:text-xs">
      {IMPORT_STEPS.map(({ label }, at) => {
        // The line before a step takes its colour from that step: with done, active, waiting, the
        // first line is coloured and the second stays plain.
        const { state, isRunning } = steps[at]!
        return (
          <Fragment key={label}>
            {at > 0 && (
              <li aria-hidden className={cn('h-px w-5 phone:w-2', state === 'waiting' ? 'bg-border' : 'bg-primary')} />
            )}
            <li
              aria-current={state === 'active' ? 'step' : undefined}
              className={cn('flex items-center gap-1', STEP_CLASSES[state])}
            >
              {state === 'done' && <Check className="size-3.5" aria-label="Done:" />}
              {isRunning && <Spinner className="size-3.5" />}
              {label}
            </li>
          </Fragment>
        )
      })}
    </ol>
  )
}
