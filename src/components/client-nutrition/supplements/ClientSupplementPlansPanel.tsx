/*
 * Shows a client's supplement plans as cards and puts the chosen plan's form next to them. State
 * and actions come from the panel object passed in: a card calls panel.selectPlan, and the plan
 * then held in panel.plan fills SupplementPlanForm, which saves through savePlan. On a phone
 * layout none of this is rendered, and SupplementPlanEditor works on the same panel instead. Past
 * plans sit in a collapsible section above the current ones, which is left out with its separator
 * when there are none.
 */
import { ChevronRight, Copy, Pill, PowerOff, RotateCcw, Trash2 } from 'lucide-react'
import { SupplementPlanForm } from '@/components/meals/SupplementPlanForm'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Separator } from '@/components/ui/Separator'
import type { SupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { SupplementPlanEditor } from './phone/SupplementPlanEditor'

/** The client's plans beside the one that is edited, or above it where there is no room beside; on a phone one at a time. */
export function ClientSupplementPlansPanel({ panel }: { panel: SupplementsPanel }) {
  // guardRef goes to whichever editor is mounted, the form below or the phone editor. The early
  // return keeps the two from being mounted together and sharing the one ref.
  const { plan, activePlans, pastPlans, guardRef, isUpdating, savePlan } = panel
  const isPhone = usePhoneLayout()
  if (isPhone) return <SupplementPlanEditor panel={panel} />
  const cards = (plans: SupplementPlan[]) => (
    <ul className="grid @4xl:grid-cols-1 grid-cols-[repeat(auto-fill,minmax(15rem,1fr))] gap-1.5">
      {plans.map((one) => (
        <li key={one.id}>
          <PlanCard panel={panel} plan={one} />
        </li>
      ))}
    </ul>
  )

  return (
    <div className="@container">
      <div className="flex min-h-120 @4xl:flex-row flex-col rounded-panel border border-border bg-card">
        <nav
          aria-label="Supplement plans"
          className="flex @4xl:w-64 shrink-0 flex-col gap-3 border-border @4xl:border-r @max-4xl:border-b p-3"
        >
          {pastPlans.length > 0 && (
            <>
              <Collapsible>
                <CollapsibleTrigger className="group flex h-8 w-full items-center gap-1.5 font-medium text-muted-foreground text-xs touch:h-11">
                  <ChevronRight
                    aria-hidden
                    className="size-3.5 transition-transform group-data-[state=open]:rotate-90"
                  />
                  Past Plans ({pastPlans.length})
                </CollapsibleTrigger>
                <CollapsibleContent>{cards(pastPlans)}</CollapsibleContent>
              </Collapsible>
              <Separator />
            </>
          )}
          <h3 className="font-medium text-muted-foreground text-xs">Current Plans</h3>
          {activePlans.length > 0 ? (
            cards(activePlans)
          ) : (
            <p className="text-dense text-muted-foreground">No active plan</p>
          )}
        </nav>
        <div className="min-w-0 flex-1 p-4">
          {plan ? (
            <SupplementPlanForm plan={plan} onSave={savePlan} isSaving={isUpdating} guardRef={guardRef} />
          ) : (
            <p className="py-24 text-center text-muted-foreground text-sm">Select or create a supplement plan</p>
          )}
        </div>
      </div>
    </div>
  )
}

function PlanCard({ panel, plan }: { panel: SupplementsPanel; plan: SupplementPlan }) {
  // With no plan chosen the right side is undefined, which equals no plan's id, so no card is
  // marked.
  const isShown = plan.id === panel.plan?.id
  // The middle entry follows is_active, so a card offers either Deactivate or Re-activate. The
  // actions take this card's plan, which need not be the one in the form.
  const actions = [
    { label: 'Duplicate', icon: <Copy />, onClick: () => panel.duplicate(plan) },
    plan.is_active
      ? { label: 'Deactivate', icon: <PowerOff />, onClick: () => void panel.deactivate(plan) }
      : { label: 'Re-activate', icon: <RotateCcw />, onClick: () => panel.reactivate(plan) },
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => void panel.remove(plan) },
  ]
  // The select button and the menu are siblings, since a button must not contain another
  // interactive element.
  return (
    <div
      className={cn(
        'flex items-start gap-1 rounded-card border border-border px-2 py-2 transition-colors hover:bg-accent/60',
        isShown && 'border-primary/30 bg-primary/5 hover:bg-primary/8',
      )}
    >
      <button
        type="button"
        aria-current={isShown || undefined}
        onClick={() => panel.selectPlan(plan.id)}
        className="flex min-w-0 flex-1 items-start gap-2 text-left touch:min-h-11"
      >
        <Pill aria-hidden className="mt-0.5 size-4 shrink-0 text-muted-foreground" />
        <span className="min-w-0">
          <span className="wrap-anywhere block font-medium text-dense leading-5">{plan.name}</span>
          <span className="flex flex-wrap items-center gap-1.5 text-caption text-muted-foreground">
            {pluralize(plan.supplements_json.length, 'supplement')}
            {plan.is_active && <Badge variant="success">Active</Badge>}
          </span>
        </span>
      </button>
      <ActionsMenu itemName={plan.name} actions={actions} />
    </div>
  )
}
