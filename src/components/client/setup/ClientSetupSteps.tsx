/*
 * Leads through the setup in a dialog with a list of steps, the panel of the current step and
 * buttons to move on. The index decides which step is shown; goTo changes it after the leave
 * question and, unless the coach goes back, saves a mark for the step being left. The panels
 * receive the client and handle their own fields, while this component saves the marks, the goals
 * and the time of finishing. Marks and goals are sent without waiting, but finish waits for its
 * save before it closes the dialog.
 */
import { X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { GoalsSetupWizard } from '@/components/goals/GoalsSetupWizard'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogClose, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Separator } from '@/components/ui/Separator'
import {
  type ClientSetupProgress,
  useClientSetupProgress,
  useSaveClientSetup,
} from '@/hooks/client/setup/useClientSetup'
import { type DirtyGuard, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { Client } from '@/lib/client/records'
import { type ClientSetupState, finishedText, SETUP_STEPS, type SetupStepKey } from '@/lib/client/setup'
import { CheckInAssignmentPanel } from '../checkIn/CheckInAssignmentPanel'
import { DailyLogConfigPanel } from '../checkIn/DailyLogConfigPanel'
import { ClientMaterialList } from '../documents/ClientMaterialList'
import { ClientGroupsPanel } from '../record/ClientGroupsPanel'
import { ClientInfoFields } from '../record/ClientInfoFields'
import { ClientSettingsPanel } from '../record/ClientSettingsPanel'
import { StepNumber } from './StepNumber'

interface ClientSetupStepsProps extends DialogProps {
  client: Client
  orgId: string
  /**
   * Counted from zero, while the heading counts from one: 3 opens 'Step 4 of 6'.
   */
  initialStep?: number
}

const LAST = SETUP_STEPS.length - 1
/**
 * Keeps the index within the list: with six steps, -1 gives the first and 9 the last. The
 * exclamation mark holds as long as there is at least one step.
 */
const stepAt = (index: number) => SETUP_STEPS[Math.min(Math.max(index, 0), LAST)]!

/** Takes a new client through the six steps of the setup. Every step saves as the coach goes. */
export const ClientSetupSteps = resetOnClose(function SetupSteps({
  open,
  onOpenChange,
  client,
  orgId,
  initialStep = 0,
}: ClientSetupStepsProps) {
  const progress = useClientSetupProgress(client.id, orgId)
  const save = useSaveClientSetup(client.id)
  // Cut at the upper end here as well, because the heading and the buttons use the index itself
  // and not stepAt: 6 becomes 5, and 'Finish setup' is offered.
  const [index, setIndex] = useState(Math.min(initialStep, LAST))
  const [isFinishing, setIsFinishing] = useState(false)
  // Taken from the saved setup once, when the dialog mounts. From then on this copy leads, so a
  // late answer from the server does not replace what the coach has entered since.
  const [goals, setGoals] = useState(progress.setup.goals ?? {})
  // One Set for as long as the dialog is mounted, shared by the panels of all steps and by the
  // leave question in goTo and finish.
  const [guards] = useState(() => new Set<DirtyGuard>())
  const leaving = useLeaveConfirm()
  const step = stepAt(index)

  // The coach may go on: a failure has its message, and the mark only says that the step was seen.
  const markVisited = () => void save({ visited: { [step.key]: 1 } }).catch(() => {})

  /** Another step takes this one's place, and with it what was typed there. */
  async function goTo(next: number, isMovingOn = true) {
    // Must come before the mark and the change of index: a coach who chooses to stay leaves no
    // mark and keeps the panel with its input.
    if (!(await leaving.confirmLeave(findDirtyGuard(guards)))) return
    // A choice from the list counts as moving on even when it leads to an earlier step; only the
    // Back button passes false.
    if (isMovingOn) markVisited()
    setIndex(next)
  }

  // Serves as the dialog's onOpenChange and ignores the value it is given, since the dialog has no
  // trigger and can only ask to be closed. The mark is not waited for, so closing is immediate.
  function close() {
    markVisited()
    onOpenChange(false)
  }

  // Unlike goTo, this waits for the save, because the dialog may only close once the finish is
  // stored.
  async function finish() {
    if (!(await leaving.confirmLeave(findDirtyGuard(guards)))) return
    setIsFinishing(true)
    // The mark of the last step and the time of finishing go out in one save, so markVisited is
    // not called beside it.
    const finished: ClientSetupState = { visited: { [step.key]: 1 }, completed_at: new Date().toISOString() }
    try {
      await save(finished)
      // The progress belongs to the render in which the button was pressed and may not yet hold
      // this step's mark, so the step's key is passed along with it.
      toast.success('Client setup finished', { description: finishedText(progress.done, step.key) })
      onOpenChange(false)
    } catch {
      // The failure has its message; the setup stays open for another try.
    } finally {
      // Runs after success and failure alike; otherwise the button would stay busy after a failed
      // save and could not be used for another try.
      setIsFinishing(false)
    }
  }

  // The copy changes before the save starts, so the wizard does not wait for the server. A failed
  // save leaves the copy as entered, and the empty catch keeps the rejection from going unhandled.
  function handleGoals(next: typeof goals) {
    setGoals(next)
    void save({ goals: next }).catch(() => {})
  }

  // Only the function of the current step is called, so the panels of the other steps are not
  // mounted.
  const bodies: Record<SetupStepKey, () => ReactNode> = {
    info: () => <ClientInfoFields client={client} />,
    checkin: () => <CheckInAssignmentPanel client={client} orgId={orgId} ctx="wizard" />,
    daily: () => <DailyLogConfigPanel clientId={client.id} orgId={orgId} context="wizard" />,
    groups: () => (
      <div className="flex flex-col gap-4">
        <ClientGroupsPanel clientId={client.id} orgId={orgId} />
        <Separator />
        <ClientMaterialList clientId={client.id} />
      </div>
    ),
    // The goals are held up here because the wizard is unmounted when another step is chosen; its
    // state is still there when the coach returns.
    goals: () => <GoalsSetupWizard clientId={client.id} orgId={orgId} state={goals} onState={handleGoals} />,
    settings: () => <ClientSettingsPanel clientId={client.id} orgId={orgId} />,
  }

  // The key on the scrolling box gives each step a new box, which starts at the top and does not
  // inherit the state of the step before. Skip calls goTo just as Next does, so a skipped step is
  // marked as seen too. The last step shows no Skip even if it is optional, since Finish takes the
  // place of Next.
  return (
    <Dialog open={open} onOpenChange={close}>
      <DialogContent
        hideClose
        className={cn(BARRED_DIALOG_CLASS, 'h-[88dvh] max-w-4xl md:flex-row', PHONE_SCREEN_DIALOG_CLASS)}
      >
        <StepList clientName={client.full_name} progress={progress} index={index} onChoose={goTo} />
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          <div className="flex items-start gap-3 px-5 pt-3 phone:px-4">
            <div className="min-w-0 flex-1">
              <p className="text-muted-foreground text-xs">
                Step {index + 1} of {SETUP_STEPS.length}
                {step.optional && ' · optional'}
              </p>
              <DialogTitle className="max-md:pr-0">{step.title}</DialogTitle>
              <DialogDescription>{step.description}</DialogDescription>
            </div>
            <DialogClose asChild>
              <Button variant="ghost" size="icon" aria-label="Close" className="-mr-2">
                <X />
              </Button>
            </DialogClose>
          </div>
          <ViewOnlyNote right="can_manage_clients" className="mx-5 mt-3 phone:mx-4" />
          <div key={step.key} className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-5 py-4 phone:px-4">
            <DirtyGuardsProvider guards={guards}>{bodies[step.key]()}</DirtyGuardsProvider>
          </div>
          <div
            data-pinned
            className="flex items-center gap-2 border-border border-t px-5 py-3 phone:px-4 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
          >
            <Button variant="outline" disabled={index === 0} onClick={() => goTo(index - 1, false)}>
              Back
            </Button>
            <span className="grow" />
            {step.optional && index < LAST && (
              <Button variant="ghost" onClick={() => goTo(index + 1)}>
                Skip
              </Button>
            )}
            {index < LAST ? (
              <Button onClick={() => goTo(index + 1)}>Next</Button>
            ) : (
              <Button busy={isFinishing} onClick={finish}>
                Finish setup
              </Button>
            )}
          </div>
        </div>
        {leaving.dialog}
      </DialogContent>
    </Dialog>
  )
})

interface StepListProps {
  clientName: string
  progress: ClientSetupProgress
  index: number
  /**
   * Called with the index alone. This matters because goTo is passed here and would read a second
   * argument as its isMovingOn.
   */
  onChoose: (index: number) => void
}

/** On a phone only the numbers are left. */
function StepList({ clientName, progress, index, onChoose }: StepListProps) {
  // The titles are hidden on narrow screens, so the aria-label gives each button its name there.
  // An optional step keeps the word 'Optional' even when it is done; only its circle then changes
  // to a check.
  return (
    <aside className="flex shrink-0 flex-col gap-3 bg-muted/60 p-4 md:w-60 md:overflow-y-auto phone:border-border phone:border-b phone:py-2">
      <div className="max-md:hidden">
        <p className="font-semibold text-heading">Initial Client Setup</p>
        <p className="wrap-anywhere text-muted-foreground text-xs">{clientName}</p>
      </div>
      <ol className="flex gap-1 max-md:justify-between md:flex-col">
        {SETUP_STEPS.map(({ key, title, optional }, at) => (
          <li key={key}>
            <button
              type="button"
              aria-label={title}
              aria-current={at === index ? 'step' : undefined}
              onClick={() => onChoose(at)}
              className="flex min-h-11 w-full min-w-11 items-center gap-2.5 rounded-control px-2 text-left hover:bg-accent aria-[current=step]:bg-card max-md:justify-center"
            >
              <StepNumber number={at + 1} done={progress.done[key]} current={at === index} />
              <span className="min-w-0 max-md:hidden">
                <span className="block font-medium text-dense leading-4.5">{title}</span>
                <span className="block text-caption text-muted-foreground">
                  {optional ? 'Optional' : progress.done[key] ? 'Done' : 'To do'}
                </span>
              </span>
            </button>
          </li>
        ))}
      </ol>
      <p className="mt-auto text-caption text-muted-foreground max-md:hidden">
        Each step saves as you go, like the Setup & Settings menu. You can close and continue later.
      </p>
    </aside>
  )
}
