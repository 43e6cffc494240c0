/*
 * Lists the client's plans in collapsible groups, with buttons below for starting a plan and for
 * the tools around it. The groups come ready-made from the panel, and clicking a row calls
 * panel.switchPlan; the row is then marked by comparing its id with panel.planId. Past and active
 * plans share PlanRow, which compares calories with the goal, while copies used by a strategy get
 * the plainer StrategyOverrideRow. Both kinds mark the selected row with aria-current, and the
 * scrolling in PlanSidebar finds it by that attribute.
 */
import { Calculator, ChevronDown, Library, Plus, ShoppingCart } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Hint } from '@/components/ui/Tooltip'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { hasNoMeals, planMacroLine, planPeriod } from '@/lib/client-nutrition/planTexts'
import { formatCaloriesVsGoal } from '@/lib/nutrition/macroStatus'
import { planRowActionClasses } from '../planRowActionClasses'
import { planRowActions } from './planActions'

/** The client's nutrition plans, and the ways to a new one. */
export function PlanSidebar({ panel }: { panel: PlanPanel }) {
  // Past plans and overrides are left out when there are none, whereas the active group always
  // stands, if need be with a count of 0.
  const { active, past, overrides } = panel.groups
  // Points to the whole nav, so the search for the selected row covers all three groups.
  const list = useRef<HTMLElement>(null)
  const isPhone = usePhoneLayout()

  // A new plan comes first, while its button is below a long list. On a phone the page itself would move.
  useEffect(() => {
    // Looks for the attribute and not its value, which is why the rows pass undefined instead of
    // false: React would write aria-current="false", and the first row would match. With "nearest"
    // a row already in view does not move. A selected row that is not in the document, as in a
    // closed group, gives null and nothing happens. The question mark before the call covers
    // environments without scrollIntoView, such as jsdom.
    if (panel.planId && !isPhone) list.current?.querySelector('[aria-current]')?.scrollIntoView?.({ block: 'nearest' })
  }, [panel.planId, isPhone])

  // Used for past and active plans alike. Overrides build their own list because their rows are a
  // different component.
  const rows = (plans: ClientNutritionPlan[]) => (
    <ul className="flex flex-col gap-1">
      {plans.map((plan) => (
        <li key={plan.id}>
          <PlanRow panel={panel} plan={plan} />
        </li>
      ))}
    </ul>
  )
  return (
    <nav ref={list} aria-label="Nutrition plans" className="flex flex-col gap-3">
      {past.length > 0 && (
        <PlanGroup label="Past Plans" count={past.length}>
          {rows(past)}
        </PlanGroup>
      )}
      <PlanGroup label="Active Plans" count={active.length} defaultOpen>
        {rows(active)}
      </PlanGroup>
      {overrides.length > 0 && (
        <PlanGroup label="Strategy Overrides" count={overrides.length} defaultOpen>
          <ul className="flex flex-col gap-1">
            {overrides.map((plan) => (
              <li key={plan.id}>
                <StrategyOverrideRow panel={panel} plan={plan} />
              </li>
            ))}
          </ul>
        </PlanGroup>
      )}
      <div className="grid gap-1.5 phone:grid-cols-2">
        {panel.plan && (
          <Button variant="outline" onClick={panel.onOpenCalculator}>
            <Calculator />
            Calculator
          </Button>
        )}
        <Button variant="outline" onClick={panel.onAssignTemplate}>
          <Library />
          Assign Template
        </Button>
        <Button variant="outline" onClick={panel.onCreateCustom}>
          <Plus />
          Create New
        </Button>
        <Button variant="outline" onClick={() => panel.shoppingList.show()}>
          <ShoppingCart />
          Shopping List
        </Button>
      </div>
    </nav>
  )
}

interface PlanGroupProps {
  label: string
  count: number
  /**
   * Sets the state the group starts in. After that the group opens and closes by itself, and a
   * later change of this value does not move it.
   */
  defaultOpen?: boolean
  children: ReactNode
}

/**
 * Closed unless told otherwise, which in this sidebar applies to the past plans. The count stays
 * in the trigger, so a closed group still tells how much is in it.
 */
const PlanGroup = ({ label, count, defaultOpen = false, children }: PlanGroupProps) => (
  <Collapsible defaultOpen={defaultOpen}>
    <CollapsibleTrigger className="group flex h-8 w-full items-center gap-1.5 px-2 font-medium text-muted-foreground text-xs touch:h-11">
      {label} ({count})
      <ChevronDown className="size-3.5 transition-transform group-data-[state=closed]:-rotate-90" aria-hidden />
    </CollapsibleTrigger>
    <CollapsibleContent>{children}</CollapsibleContent>
  </Collapsible>
)

interface PlanRowProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
}

/**
 * Shared by both kinds of row so that selection looks the same. The transparent border is there
 * from the start; if it came with the selection, the row would grow and shift the ones below.
 */
const rowClass = (isSelected: boolean) =>
  cn(
    'group rounded-card border border-transparent px-2 py-1.5 hover:bg-accent/60',
    isSelected && 'border-primary/30 bg-primary/5 hover:bg-primary/8',
  )

function PlanRow({ panel, plan }: PlanRowProps) {
  const basis = useCarbDisplayBasis()
  const isSelected = plan.id === panel.planId
  const isActive = plan.status === 'active'
  // Restricted to active plans. A past plan without meals does not get the "no meals yet" line,
  // but whatever planMacroLine returns for it.
  const isEmpty = isActive && hasNoMeals(plan)
  // The comparison with the goal makes sense only for an active plan that has meals and is not
  // made of guidelines.
  const hasGoal = isActive && !isEmpty && plan.plan_type !== 'guidelines'
  // Either false or the text to show. For a past plan it is false before the calories are looked
  // at, and the line below is skipped. The goal may be missing too, so its calories are passed on
  // as possibly undefined.
  const vsGoal = hasGoal && formatCaloriesVsGoal(plan.calories, panel.goal?.calories)
  const macros = planMacroLine(plan, basis)
  // This element must stay "relative", since the switch button stretches an invisible layer over
  // its nearest positioned ancestor. The Main badge, the menu and the goal button are "relative"
  // as well and come later, so they lie above that layer and keep their own clicks. A new control
  // in this row needs the same class.
  return (
    <div className={cn(rowClass(isSelected), 'relative', !isActive && !isSelected && 'opacity-70')}>
      <div className="flex items-start gap-1">
        {/* The button reaches over the whole row. */}
        <button
          type="button"
          aria-current={isSelected || undefined}
          onClick={() => panel.switchPlan(plan.id)}
          className="wrap-anywhere min-w-0 flex-1 py-0.5 text-left font-medium text-dense leading-5 after:absolute after:inset-0"
        >
          {plan.name}
        </button>
        {plan.id === panel.followedId && panel.groups.active.length > 1 && (
          <Hint text="Main plan: the one the client follows now, except in a diet break with a plan of its own. The nutrition goal is set on the Dashboard.">
            <Badge variant="primary" className="relative">
              Main
            </Badge>
          </Hint>
        )}
        <ActionsMenu
          itemName={plan.name}
          triggerLabel="Plan actions"
          triggerClassName={cn(planRowActionClasses, 'relative touch:-mb-4')}
          actions={planRowActions(panel, plan)}
        />
      </div>
      <div className="text-caption text-muted-foreground leading-4.5 tabular-nums">
        {isEmpty && <p data-plan-no-meals="">0 kcal · no meals yet</p>}
        {!isEmpty && macros && <p>{macros}</p>}
        {vsGoal && <p data-plan-vs-goal="">{vsGoal}</p>}
        <p>{planPeriod(plan)}</p>
      </div>
      {isSelected && isActive && panel.canUseAsGoal(plan) && (
        <button
          type="button"
          data-testid="use-as-goal"
          onClick={() => panel.takeAsGoal(plan)}
          className="finger-margin relative font-medium text-primary text-xs hover:underline dark:text-foreground"
        >
          Use as nutrition goal
        </button>
      )}
    </div>
  )
}

/**
 * Pairs of a name's beginning and a dot colour. The first match wins, so a longer beginning would
 * have to stand before a shorter one that it contains.
 */
const STRATEGY_DOTS = [
  ['Refeed', 'bg-green-500'],
  ['Diet Break', 'bg-blue-500'],
  ['Carb', 'bg-orange-500'],
  ['Peak', 'bg-purple-500'],
] as const

/**
 * Matches the start of the name, with upper and lower case told apart. "Diet Break week 2" gets
 * the blue dot and "Carb Cycling" the orange one, while "My Refeed" matches nothing and gets the
 * muted colour.
 */
const strategyDotClass = (name: string) =>
  STRATEGY_DOTS.find(([start]) => name.startsWith(start))?.[1] ?? 'bg-muted-foreground'

/** A copy that a diet strategy uses. */
function StrategyOverrideRow({ panel, plan }: PlanRowProps) {
  // Compared with the same panel.planId as in PlanRow, so an override and an ordinary plan are
  // never both marked unless they share an id.
  const isSelected = plan.id === panel.planId
  // Here the button and the menu lie side by side in a flex row, without a layer over the whole
  // row, so the menu needs no "relative" of its own. The dot is hidden from screen readers, as the
  // name and the state badge already say in words what it hints at.
  return (
    <div className={cn(rowClass(isSelected), 'flex items-start gap-1.5')}>
      <button
        type="button"
        aria-current={isSelected || undefined}
        onClick={() => panel.switchPlan(plan.id)}
        className="flex min-w-0 flex-1 gap-2 text-left touch:min-h-11"
      >
        <span aria-hidden className={cn('mt-1.5 size-2 shrink-0 rounded-full', strategyDotClass(plan.name))} />
        <span className="min-w-0">
          <span className="wrap-anywhere block text-dense leading-5">{plan.name}</span>
          <Badge variant="outline" className="mt-1">
            {panel.stateOf(plan)}
          </Badge>
        </span>
      </button>
      <ActionsMenu
        itemName={plan.name}
        triggerLabel="Plan actions"
        triggerClassName={planRowActionClasses}
        actions={planRowActions(panel, plan)}
      />
    </div>
  )
}
