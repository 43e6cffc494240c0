/*
 * Shows how many setup steps are done and opens the step dialog, either at the first missing step
 * or at the one that was pressed. The progress hook feeds one of two layouts, for phone or desk,
 * which hold no state and report clicks through callbacks. A click stores the step's index in the
 * dialog state, and this index becomes the dialog's initial step. The settings button goes to the
 * caller instead, which opens the drawer.
 */
import { Settings2 } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Progress } from '@/components/ui/Progress'
import { MobileList, MobileListRow, MobileMoreButton } from '@/components/ui/phone/MobileList'
import { preloadable } from '@/components/ui/preloadable'
import { type ClientSetupProgress, useClientSetupProgress } from '@/hooks/client/setup/useClientSetup'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'
import { SETUP_STEPS } from '@/lib/client/setup'
import { StepNumber } from './StepNumber'

/**
 * The dialog's module is imported on demand, so the card can be drawn before that code has
 * arrived. The function picks the named export out of the loaded module.
 */
const ClientSetupSteps = preloadable(async () => (await import('./ClientSetupSteps')).ClientSetupSteps)

interface InitialSetupCardProps {
  client: Client
  orgId: string
  onOpenDrawer: () => void
}

/** How far a new client's setup has come, and the way into its steps. Goes once the setup is finished. */
export function InitialSetupCard({ client, orgId, onOpenDrawer }: InitialSetupCardProps) {
  const isPhone = usePhoneLayout()
  const progress = useClientSetupProgress(client.id, orgId)
  // The subject of this dialog is the index of a step, counted from zero.
  const steps = useDialog<number>()
  // Opening is a transition: while the dialog's code is still loading, React can keep the present
  // screen instead of switching to the fallback, which is empty here.
  const openStep = (index: number) => startTransition(() => steps.show(index))
  // Both candidates are defined outside the component, so the choice stays the same type from
  // render to render. A change of layout replaces only the card; an open dialog is rendered beside
  // it and keeps its step and input.
  const Content = isPhone ? PhoneSetup : DeskSetup
  return (
    <>
      <Content progress={progress} onOpenStep={openStep} onOpenDrawer={onOpenDrawer} />
      <Suspense>
        {steps.wasOpened && (
          <ClientSetupSteps {...steps.props} client={client} orgId={orgId} initialStep={steps.subject} />
        )}
      </Suspense>
    </>
  )
}

/**
 * Shared by both layouts, so that either can stand in for Content with the same props.
 */
interface SetupProps {
  progress: ClientSetupProgress
  onOpenStep: (index: number) => void
  onOpenDrawer: () => void
}

const countText = ({ doneCount }: ClientSetupProgress) => `${doneCount} of ${SETUP_STEPS.length} done`
/**
 * With 0 steps done the button reads 'Start setup', and from the first done step on 'Continue
 * setup'.
 */
const startLabel = ({ doneCount }: ClientSetupProgress) => (doneCount > 0 ? 'Continue setup' : 'Start setup')

function DeskSetup({ progress, onOpenStep, onOpenDrawer }: SetupProps) {
  const { done, doneCount, firstMissing } = progress
  // The main button opens the first missing step, while each entry opens its own, done or not, so
  // finished steps can be visited again. The grid fits as many columns of at least 9rem as the
  // card allows and wraps the rest, without any breakpoint.
  return (
    <Card className="flex flex-col gap-3 p-4">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <h2 className="font-semibold text-heading">Initial Client Setup</h2>
        <Progress aria-label="Setup" value={doneCount} max={SETUP_STEPS.length} tone="success" className="w-40" />
        <span className="text-muted-foreground text-xs">{countText(progress)}</span>
        <span className="ml-auto flex items-center gap-2">
          <Button size="sm" onClick={() => onOpenStep(firstMissing)}>
            {startLabel(progress)}
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            title="Setup & Settings"
            aria-label="Setup & Settings"
            onClick={onOpenDrawer}
          >
            <Settings2 />
          </Button>
        </span>
      </div>
      <ol className="grid grid-cols-[repeat(auto-fit,minmax(9rem,1fr))] gap-2">
        {SETUP_STEPS.map(({ key, title, optional }, index) => (
          <li key={key}>
            <button
              type="button"
              onClick={() => onOpenStep(index)}
              className="flex h-full min-h-11 w-full items-center gap-2 rounded-control border border-border px-2.5 py-1.5 text-left hover:bg-accent/60"
            >
              <StepNumber number={index + 1} done={done[key]} />
              <span className="min-w-0">
                <span className="block font-medium text-dense leading-4.5">{title}</span>
                {optional && <span className="block text-caption text-muted-foreground">optional</span>}
              </span>
            </button>
          </li>
        ))}
      </ol>
    </Card>
  )
}

/**
 * Offers the same ways in as the desk layout, but puts the main button below the list at full
 * width. For a step that is not optional, the sublabel is a falsy value instead of a text.
 */
function PhoneSetup({ progress, onOpenStep, onOpenDrawer }: SetupProps) {
  const { done, doneCount, firstMissing } = progress
  return (
    <Card className="px-4 pt-2 pb-4">
      <div className="flex items-center gap-2">
        <div className="min-w-0 flex-1">
          <h2 className="font-semibold text-roomy">Initial Client Setup</h2>
          <p className="text-muted-foreground text-xs">{countText(progress)}</p>
        </div>
        <MobileMoreButton aria-label="Setup & Settings" onClick={onOpenDrawer} className="-mr-2" />
      </div>
      <Progress aria-label="Setup" value={doneCount} max={SETUP_STEPS.length} tone="success" className="my-2" />
      <MobileList>
        {SETUP_STEPS.map(({ key, title, optional }, index) => (
          <MobileListRow
            key={key}
            icon={<StepNumber number={index + 1} done={done[key]} />}
            label={title}
            sublabel={optional && 'optional'}
            onClick={() => onOpenStep(index)}
          />
        ))}
      </MobileList>
      <Button className="mt-3 w-full" onClick={() => onOpenStep(firstMissing)}>
        {startLabel(progress)}
      </Button>
    </Card>
  )
}
