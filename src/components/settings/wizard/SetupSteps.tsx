/*
 * Walks through six setup screens while one state object holds the answers to all of them. The
 * step index drives the bar, the progress and the buttons, and useSwap turns it into the shown
 * step from which the content is drawn. A screen gets just its own section and reports partial
 * changes, which changeSection merges back into the object. The last screen has no section and
 * reads all the answers instead. Completing hands the object to the mutation, whose success moves
 * the saved copy that the leave guard compares against.
 */
import { Check, ChevronLeft, ChevronRight, Wand2 } from 'lucide-react'
import { type ComponentType, useEffect, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Progress } from '@/components/ui/Progress'
import { scrollerOf } from '@/components/ui/scrollFrame'
import { useOrg } from '@/hooks/core/useOrg'
import { useSwap } from '@/hooks/screen/useSwap'
import { useCompleteSetup } from '@/hooks/settings/useCompleteSetup'
import { cn } from '@/lib/base/classes'
import { isSameValue } from '@/lib/base/sameValue'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import { setupFrom } from '@/lib/settings/wizard/answers'
import type { SetupWizardData } from '@/lib/settings/wizard/records'
import type { PostWorkoutFeedbackConfig } from '@/lib/training-log/feedback'
import { CheckInsStep } from './CheckInsStep'
import { ClientAppStep } from './ClientAppStep'
import { GeneralMetricsStep } from './GeneralMetricsStep'
import { ReviewStep } from './ReviewStep'
import { WelcomeStep } from './WelcomeStep'
import { WorkoutPreferencesStep } from './WorkoutPreferencesStep'

/**
 * Section ties both props to one key of SetupWizardData, so a step can neither read nor change the
 * answers of another step.
 */
export interface StepProps<Section extends keyof SetupWizardData> {
  data: SetupWizardData[Section]
  onChange: (changes: Partial<SetupWizardData[Section]>) => void
}

/**
 * SECTIONS must keep the order of these labels, because one index is used for both. There is one
 * label more than there are sections: index 5, Review, finds no section.
 */
const WIZARD_STEPS = ['Welcome', 'Workouts', 'Metrics', 'Check-ins', 'Client App', 'Review']
const SECTIONS = ['welcome', 'workout', 'metrics', 'checkIns', 'clientExp'] as const
/**
 * A key that is in SECTIONS but absent here fails the type check where STEPS[section] is read.
 */
const STEPS = {
  welcome: WelcomeStep,
  workout: WorkoutPreferencesStep,
  metrics: GeneralMetricsStep,
  checkIns: CheckInsStep,
  clientExp: ClientAppStep,
}
/**
 * Equal to the duration-300 class on the step's wrapper, so the fade and the swap take the same
 * time. Change both together.
 */
const LEAVE_MS = 300

interface SetupStepsProps {
  orgId: string
  settings: OrgSettings
  /** What clients are asked after a workout. */
  feedback: PostWorkoutFeedbackConfig | null
}

/** The wizard itself: one step at a time, and every answer kept until the page is left. */
export function SetupSteps({ orgId, settings, feedback }: SetupStepsProps) {
  const [step, setStep] = useState(0)
  // The initializer runs on the first render alone. Later changes of settings or feedback
  // therefore don't overwrite answers that are being given.
  const [saved, setSaved] = useState(() => setupFrom(settings, feedback))
  // Starts as the same object as saved, so the guard has nothing to compare as different until a
  // step reports a change.
  const [data, setData] = useState(saved)
  const { isCoach } = useOrg()
  const completion = useCompleteSetup(orgId)
  // From here on shown.step picks the content and step picks the controls. Mixing them up would
  // put the incoming screen into the wrapper that is still fading out.
  const { shown, isLeaving } = useSwap({ key: String(step), step }, LEAVE_MS)
  const isLast = step === WIZARD_STEPS.length - 1
  const page = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each step begins at its top
  useEffect(() => {
    // Runs on the first mount and whenever shown.key changes, thus when the new screen appears and
    // not already on the click. Effects run after the div is mounted, so the ref is filled.
    scrollerOf(page.current!).scrollTo(0, 0)
  }, [shown.key])

  // The updater form builds on the latest state, so two changes made before a render both survive.
  // The merge goes one level deep: a step that changes one flag inside a nested object such as
  // features has to pass that whole object.
  const changeSection = (section: keyof SetupWizardData) => (changes: object) =>
    setData((last) => ({ ...last, [section]: { ...last[section], ...changes } }))

  // Undefined for shown.step 5, which the type doesn't tell. The check on section and Step below
  // then falls through to the review.
  const section = SECTIONS[shown.step]
  // Each section's step takes exactly that section.
  const Step = section && (STEPS[section] as ComponentType<{ data: unknown; onChange: (changes: object) => void }>)

  return (
    <div ref={page} className="mx-auto flex w-full max-w-3xl flex-col gap-5 overflow-x-clip px-0.5 pt-2">
      <UnsavedChangesGuard when={!isSameValue(data, saved)} isSaving={completion.isPending} />
      <span className="flex items-center gap-1.5 self-center rounded-full bg-primary/8 px-3 py-1 font-medium text-dense text-primary dark:text-foreground">
        <Wand2 className="size-4" />
        Setup Wizard
      </span>
      <StepBar current={step} onGo={setStep} />
      <Progress aria-label="Progress" value={((step + 1) / WIZARD_STEPS.length) * 100} />
      <div
        key={shown.key}
        className={cn(
          'transition duration-300 ease-in-out starting:translate-x-10 starting:opacity-0',
          isLeaving && '-translate-x-10 opacity-0',
        )}
      >
        {section && Step ? (
          <Step data={data[section]} onChange={changeSection(section)} />
        ) : (
          <ReviewStep wizardData={data} />
        )}
      </div>
      <div className="flex flex-wrap items-center justify-between gap-3 border-border border-t pt-4">
        {step > 0 ? (
          <Button variant="outline" onClick={() => setStep(step - 1)}>
            <ChevronLeft />
            Back
          </Button>
        ) : (
          <span />
        )}
        {isLast ? (
          <Button
            disabled={!isCoach}
            busy={completion.isPending}
            onClick={() => completion.mutate(data, { onSuccess: () => setSaved(data) })}
          >
            <Check />
            Complete Setup
          </Button>
        ) : (
          <Button onClick={() => setStep(step + 1)}>
            Next
            <ChevronRight />
          </Button>
        )}
        {isLast && !isCoach && (
          <p className="basis-full text-right text-muted-foreground text-xs">
            Only coaches, admins and the owner can complete the setup.
          </p>
        )}
      </div>
    </div>
  )
}

const StepBar = ({ current, onGo }: { current: number; onGo: (step: number) => void }) => (
  <ol className="flex justify-between gap-1">
    {WIZARD_STEPS.map((label, step) => {
      // With current at 2, steps 0 and 1 show a check mark, step 2 shows the number 3, and steps 3
      // to 5 are greyed. The greyed ones carry aria-disabled and not disabled, so they can still
      // take the focus, and onClick itself has to ignore them.
      const isDone = step < current
      const isCurrent = step === current
      return (
        <li key={label}>
          <button
            type="button"
            aria-label={label}
            aria-current={isCurrent ? 'step' : undefined}
            aria-disabled={step > current}
            onClick={() => step <= current && onGo(step)}
            className={cn(
              'flex min-h-11 min-w-11 flex-col items-center gap-1 rounded-control text-xs',
              step > current && 'cursor-default text-muted-foreground',
              isCurrent && 'font-semibold',
            )}
          >
            <span
              className={cn(
                'grid size-7 place-items-center rounded-full border tabular-nums',
                isDone && 'border-primary bg-primary text-primary-foreground',
                isCurrent && 'border-primary',
                step > current && 'border-border',
              )}
            >
              {isDone ? <Check className="size-4" /> : step + 1}
            </span>
            <span className="max-sm:hidden">{label}</span>
          </button>
        </li>
      )
    })}
  </ol>
)
