import {
  CalendarSync,
  Check,
  ChevronDown,
  ChevronRight,
  ClipboardList,
  Copy,
  Ellipsis,
  Library,
  Plus,
  RotateCcw,
  Star,
  Target,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { nutritionPlanSummary } from '@/lib/client-nutrition/planTexts'

/** The client's plans on a phone: to show another one, to do something with one, and to start a new one. */
export function NutritionPlansSheet({ panel, open, onOpenChange }: DialogProps & { panel: PlanPanel }) {
  const { active, past, overrides } = panel.groups
  const [showsPast, setShowsPast] = useState(false)
  const actions = useDialog<ClientNutritionPlan>()
  const closing = (act: () => void) => () => {
    onOpenChange(false)
    act()
  }
  const rows = (plans: ClientNutritionPlan[]) =>
    plans.map((plan) => (
      <PlanSheetRow
        key={plan.id}
        panel={panel}
        plan={plan}
        onSelect={closing(() => void panel.switchPlan(plan.id))}
        onOpenActions={() => actions.show(plan)}
      />
    ))

  return (
    <>
      <BottomSheet
        open={open}
        onOpenChange={onOpenChange}
        title="Nutrition plans"
        subtitle={[`${active.length} active`, past.length > 0 && `${past.length} past`].filter(Boolean).join(' · ')}
        footer={
          <div className="flex gap-2">
            <Button variant="outline" className="flex-1" onClick={closing(panel.onAssignTemplate)}>
              <Library />
              Assign template
            </Button>
            <Button className="flex-1" onClick={closing(panel.onCreateCustom)}>
              <Plus />
              Create new
            </Button>
          </div>
        }
      >
        <SheetSectionLabel>Active plans</SheetSectionLabel>
        {active.length === 0 && <p className="px-2 py-3 text-muted-foreground text-sm">No active plan.</p>}
        {rows(active)}
        {overrides.length > 0 && (
          <>
            <SheetSectionLabel>Strategy overrides</SheetSectionLabel>
            {rows(overrides)}
          </>
        )}
        {past.length > 0 && (
          <SheetRow
            label="Past plans"
            aria-expanded={showsPast}
            onClick={() => setShowsPast(!showsPast)}
            trailing={
              <span className="flex items-center gap-1.5">
                {past.length}
                {showsPast ? <ChevronDown className="size-4" /> : <ChevronRight className="size-4" />}
              </span>
            }
          />
        )}
        {showsPast && rows(past)}
      </BottomSheet>
      <ItemActionsSheet
        {...actions.props}
        title={actions.subject?.name}
        subtitle={actions.subject && kindOf(actions.subject)}
        actions={actions.subject && sheetActions(panel, actions.subject, () => onOpenChange(false))}
      />
    </>
  )
}

function kindOf(plan: ClientNutritionPlan) {
  if (plan.plan_category === 'override') return 'Strategy override'
  if (plan.status !== 'active') return 'Past plan'
  return plan.is_main ? 'Main plan' : 'Active plan'
}

interface PlanSheetRowProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
  onSelect: () => void
  onOpenActions: () => void
}

function PlanSheetRow({ panel, plan, onSelect, onOpenActions }: PlanSheetRowProps) {
  const isOverride = plan.plan_category === 'override'
  const isActive = plan.status === 'active' && !isOverride
  const isMain = isActive && plan.is_main
  const calories = panel.goal?.calories ?? null
  return (
    <div className="flex items-center gap-1">
      <SheetRow
        icon={isOverride ? <CalendarSync /> : <ClipboardList />}
        tone={isMain ? 'primary' : 'default'}
        selected={isMain}
        label={plan.name}
        sublabel={isOverride ? plan.status : nutritionPlanSummary(plan, calories, !isActive)}
        trailing={plan.id === panel.planId && <Check className="size-4.5 text-primary" aria-label="Shown" />}
        aria-current={plan.id === panel.planId || undefined}
        onClick={onSelect}
        className="min-w-0 flex-1"
      />
      <Button
        variant="ghost"
        size="icon"
        aria-label={`Actions for ${plan.name}`}
        className="shrink-0 rounded-full text-muted-foreground"
        onClick={onOpenActions}
      >
        <Ellipsis />
      </Button>
    </div>
  )
}

function sheetActions(panel: PlanPanel, plan: ClientNutritionPlan, closePlans: () => void): ItemAction[] {
  const action = (fields: Omit<ItemAction, 'onClick'>, act: () => unknown): ItemAction => ({
    ...fields,
    onClick: () => {
      closePlans()
      act()
    },
  })
  const isOverride = plan.plan_category === 'override'
  const isActive = plan.status === 'active' && !isOverride
  const isPast = !isActive && !isOverride
  return [
    isActive && !plan.is_main && action({ label: 'Set as main', icon: <Star /> }, () => panel.setMain(plan)),
    isActive &&
      panel.canUseAsGoal(plan) &&
      action({ label: 'Use as nutrition goal', icon: <Target /> }, () => panel.takeAsGoal(plan)),
    isPast && action({ label: 'Reactivate', icon: <RotateCcw /> }, () => panel.reactivate(plan)),
    !isOverride && action({ label: 'Duplicate', icon: <Copy /> }, () => panel.duplicate(plan)),
    action({ label: 'Delete', icon: <Trash2 />, destructive: true }, () => panel.askToRemove(plan)),
  ].filter((one) => one !== false)
}
