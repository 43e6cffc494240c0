import {
  Check,
  ChevronDown,
  ChevronRight,
  Copy,
  Ellipsis,
  Library,
  Pill,
  Plus,
  PowerOff,
  RotateCcw,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { SupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { DeletePlanQuestion } from './DeletePlanQuestion'

/** The client's supplement plans on a phone: to show another one, to do something with one, and to start a new one. */
export function SupplementPlanPickerSheet({ panel, open, onOpenChange }: DialogProps & { panel: SupplementsPanel }) {
  const { activePlans, pastPlans, isAssigning, isCreating } = panel
  const [showsPast, setShowsPast] = useState(false)
  const actions = useDialog<SupplementPlan>()
  const deletion = useDialog<SupplementPlan>()
  const closing = (act: () => unknown) => () => {
    onOpenChange(false)
    act()
  }
  const rows = (plans: SupplementPlan[]) =>
    plans.map((plan) => (
      <PlanRow
        key={plan.id}
        plan={plan}
        isShown={plan.id === panel.plan?.id}
        onSelect={closing(() => panel.selectPlan(plan.id))}
        onOpenActions={() => actions.show(plan)}
      />
    ))

  return (
    <>
      <BottomSheet
        open={open}
        onOpenChange={onOpenChange}
        data-testid="supplement-plan-sheet"
        title="Supplement plans"
        subtitle={`${activePlans.length} current${pastPlans.length > 0 ? ` · ${pastPlans.length} past` : ''}`}
        footer={
          <div className="flex gap-2">
            <Button
              variant="outline"
              className="flex-1"
              data-testid="supplement-plan-assign"
              busy={isAssigning}
              onClick={closing(panel.openPicker)}
            >
              <Library />
              Assign template
            </Button>
            <Button
              className="flex-1"
              data-testid="supplement-plan-create"
              busy={isCreating}
              onClick={closing(panel.createCustom)}
            >
              <Plus />
              Create custom
            </Button>
          </div>
        }
      >
        <SheetSectionLabel>Current plans</SheetSectionLabel>
        {activePlans.length === 0 && <p className="px-2 py-3 text-muted-foreground text-sm">No active plan.</p>}
        {rows(activePlans)}
        {pastPlans.length > 0 && (
          <SheetRow
            label="Past plans"
            data-testid="supplement-plan-past-toggle"
            aria-expanded={showsPast}
            onClick={() => setShowsPast(!showsPast)}
            trailing={
              <>
                {pastPlans.length}
                {showsPast ? <ChevronDown className="size-4" /> : <ChevronRight className="size-4" />}
              </>
            }
          />
        )}
        {showsPast && rows(pastPlans)}
      </BottomSheet>
      <ItemActionsSheet
        {...actions.props}
        data-testid="supplement-plan-actions"
        title={actions.subject?.name}
        subtitle={actions.subject?.is_active ? 'Current plan' : 'Past plan'}
        actions={actions.subject && actionsFor(panel, actions.subject, () => onOpenChange(false), deletion.show)}
      />
      <DeletePlanQuestion
        {...deletion.props}
        name={deletion.subject?.name}
        onConfirm={() => deletion.subject && panel.remove(deletion.subject)}
      />
    </>
  )
}

function actionsFor(
  panel: SupplementsPanel,
  plan: SupplementPlan,
  closePlans: () => void,
  askToDelete: (plan: SupplementPlan) => void,
): ItemAction[] {
  const closing = (act: () => unknown) => () => {
    closePlans()
    act()
  }
  return [
    { label: 'Duplicate', icon: <Copy />, onClick: closing(() => panel.duplicate(plan)) },
    plan.is_active
      ? {
          label: 'Deactivate',
          sublabel: 'Moves it to past plans',
          icon: <PowerOff />,
          onClick: closing(() => panel.deactivate(plan)),
        }
      : { label: 'Re-activate', icon: <RotateCcw />, onClick: closing(() => panel.reactivate(plan)) },
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: closing(() => askToDelete(plan)) },
  ]
}

interface PlanRowProps {
  plan: SupplementPlan
  isShown: boolean
  onSelect: () => void
  onOpenActions: () => void
}

const PlanRow = ({ plan, isShown, onSelect, onOpenActions }: PlanRowProps) => (
  <div className="flex items-center gap-1">
    <SheetRow
      data-testid="supplement-plan-row"
      data-selected={isShown}
      aria-current={isShown || undefined}
      icon={<Pill />}
      tone={plan.is_active ? 'primary' : 'default'}
      selected={isShown}
      label={plan.name}
      sublabel={pluralize(plan.supplements_json.length, 'supplement')}
      trailing={
        <span className="flex items-center gap-2">
          {plan.is_active && <Badge variant="success">Active</Badge>}
          {isShown && <Check className="size-4.5 text-primary" aria-label="Shown" />}
        </span>
      }
      onClick={onSelect}
      className={plan.is_active ? 'min-w-0 flex-1' : 'min-w-0 flex-1 opacity-70'}
    />
    <Button
      variant="ghost"
      size="icon"
      data-testid="supplement-plan-row-menu"
      aria-label={`Actions for ${plan.name}`}
      className="shrink-0 rounded-full text-muted-foreground"
      onClick={onOpenActions}
    >
      <Ellipsis />
    </Button>
  </div>
)
