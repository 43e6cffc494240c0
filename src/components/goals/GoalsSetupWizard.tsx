/*
 * Shows the goal parts as a numbered list in which at most one part is open, namely the one whose
 * index equals the step in the given state. The state belongs to the host: a move builds a new
 * state with a helper from the wizard library and hands it to onState, so the list changes only
 * once the host passes the new state back. Skipping a part or opening another one first goes
 * through a leave scope shared with the open body. The summaries decide how the closed parts look.
 */
import { Check } from 'lucide-react'
import type { ComponentType } from 'react'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { useWizardSummaries } from '@/hooks/goals/useWizardSummaries'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import {
  continueWizard,
  GOALS_WIZARD_PARTS,
  type GoalsWizardKey,
  type GoalsWizardPart,
  type GoalsWizardState,
  openWizardPart,
  skipWizardPart,
} from '@/lib/goals/wizard'
import { CardioPart } from './wizard/CardioPart'
import { DailyTargetsPart } from './wizard/DailyTargetsPart'
import { HabitsPart } from './wizard/HabitsPart'
import { MilestonesPart } from './wizard/MilestonesPart'
import { NutritionPart } from './wizard/NutritionPart'
import { OtherGoalsPart } from './wizard/OtherGoalsPart'
import { PhasePart } from './wizard/PhasePart'
import type { WizardPartProps } from './wizard/parts'

export interface GoalsSetupWizardProps {
  clientId: string
  orgId: string
  state: GoalsWizardState
  /** Called with the new state after every move. */
  onState: (state: GoalsWizardState) => void
}

/**
 * The Record type makes the compiler ask for a body for every key, so a key added to
 * GoalsWizardKey does not build until it has one here. All bodies take the same props, which lets
 * the list render whichever part is open without knowing it.
 */
const BODIES: Record<GoalsWizardKey, ComponentType<WizardPartProps>> = {
  ph: PhasePart,
  ng: NutritionPart,
  vt: DailyTargetsPart,
  cd: CardioPart,
  hb: HabitsPart,
  ms: MilestonesPart,
  og: OtherGoalsPart,
}

/** The goals step of a client's setup: seven optional parts, each stored at once. */
export function GoalsSetupWizard({ clientId, orgId, state, onState }: GoalsSetupWizardProps) {
  const summaries = useWizardSummaries(clientId, orgId)
  // An index into GOALS_WIZARD_PARTS; a state without a step opens the first part. Once the step
  // reaches the length of the list, no index matches: every part is closed and the closing line
  // appears.
  const step = state.step ?? 0
  // A body that waits for an answer keeps the onContinue of an earlier render, with that render's
  // index and state. This ref holds the present step to compare with: if index 1 answers after
  // index 4 was opened, 4 is not 1 and the old state is not sent.
  const openStep = useLatest(step)
  // Joins the open body to the moves that close it: the body finds the scopes through LeaveScopes,
  // while skipping and opening pass their move to leave as a callback instead of making it
  // directly.
  const openPart = useLeaveScope()
  return (
    <div className="flex flex-col gap-2">
      <ol className="divide-y divide-border overflow-hidden rounded-card border border-border">
        {GOALS_WIZARD_PARTS.map((part, index) => {
          const summary = summaries[part.key]
          const Body = BODIES[part.key]
          return (
            <li key={part.key}>
              {index === step ? (
                <section aria-label={part.title} className="flex flex-col gap-3 bg-card p-4">
                  <PartHead part={part} number={index + 1} />
                  <LeaveScopes value={openPart.scopes}>
                    <Body
                      clientId={clientId}
                      orgId={orgId}
                      summary={summary}
                      // A late answer must not close the part that was opened since.
                      onContinue={() => openStep.current === index && onState(continueWizard(state))}
                      onSkip={() => openPart.leave(() => onState(skipWizardPart(state, part.key)))}
                    />
                  </LeaveScopes>
                </section>
              ) : (
                <ClosedPart
                  part={part}
                  number={index + 1}
                  summary={summary}
                  isSkipped={Boolean(state.skipped?.[part.key])}
                  isPassed={index < step}
                  onOpen={() => openPart.leave(() => onState(openWizardPart(state, index)))}
                />
              )}
            </li>
          )
        })}
      </ol>
      {step >= GOALS_WIZARD_PARTS.length && (
        <p role="status" className="text-muted-foreground text-sm">
          Goals done. Next goes to Client Settings.
        </p>
      )}
    </div>
  )
}

/**
 * Only size, shape and type are shared; the open and the closed head each add their own colours.
 */
const MARK_CLASS = 'flex size-6 shrink-0 items-center justify-center rounded-full font-semibold text-xs tabular-nums'

function PartHead({ part, number }: { part: GoalsWizardPart; number: number }) {
  return (
    <div className="flex gap-3">
      <span className={cn(MARK_CLASS, 'bg-primary text-primary-foreground')}>{number}</span>
      <div>
        <h3 className="font-semibold text-sm leading-6">
          {part.title} <span className="font-normal text-muted-foreground text-xs">optional</span>
        </h3>
        <p className="text-muted-foreground text-xs">{part.description}</p>
      </div>
    </div>
  )
}

interface ClosedPartProps {
  part: GoalsWizardPart
  number: number
  summary: string
  isSkipped: boolean
  /**
   * Only adds the word "Edit"; the row opens its part whether it was passed or not.
   */
  isPassed: boolean
  onOpen: () => void
}

function ClosedPart({ part, number, summary, isSkipped, isPassed, onOpen }: ClosedPartProps) {
  // Read from the summary and not from the step, so a part still ahead shows the check mark if it
  // has a summary. The summary also wins over skipping: a skipped part shows a dash and the hint
  // while its summary is empty, and the check mark with the summary afterwards.
  const isDone = summary !== ''
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex min-h-11 w-full items-center gap-3 px-4 py-2 text-left transition-colors hover:bg-accent/50"
    >
      <span className={cn(MARK_CLASS, isDone ? 'bg-success/11 text-success' : 'bg-muted text-muted-foreground')}>
        {isDone ? <Check className="size-3.5" aria-label="Done" /> : isSkipped ? '–' : number}
      </span>
      <span className="shrink-0 font-medium text-dense">{part.title}</span>
      <span className="wrap-anywhere min-w-0 flex-1 text-muted-foreground text-xs">
        {summary || (isSkipped && 'Skipped · set it later from the Dashboard')}
      </span>
      {isPassed && <span className="shrink-0 text-muted-foreground text-xs">Edit</span>}
    </button>
  )
}
