/*
 * Splits the client's programs into past and active ones and shows the program on view in the
 * matching place. An active one gets a card with the full menu, and the other active ones follow
 * as plain rows. A past one is highlighted within the folded list above. Small factories build the
 * menu items that several menus share, so the label and the action are the same wherever an item
 * appears. Switching goes through onSwitchPlan, after which the groups are derived anew from
 * onView.
 */
import { Archive, CalendarDays, ChevronDown, Copy, Eye, HeartPulse, RotateCcw, Star, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import type { ItemAction } from '@/components/ui/ItemActions'
import { Hint } from '@/components/ui/Tooltip'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { cn } from '@/lib/base/classes'
import { planDateLabel } from '@/lib/client-training/planLabels'
import type { ClientPlanSummary } from '@/lib/client-training/plans'
import { programRowActionClasses } from '../programRow'

/** The client's programs: the one on view with what can be done to it, and the ways to the others. */
export function ProgramList({ program }: { program: ClientProgram }) {
  // plans holds the summaries of the client's programs, and onView is the one that the rest of the
  // page shows. They are compared by id below, not by object identity.
  const { plans, onView, lifecycle, onSwitchPlan, weekStartsOn } = program
  // Whatever isn't 'active' counts as past, so a further status would land here, and no program
  // can be in both groups or in neither.
  const past = plans.filter((plan) => plan.status !== 'active')
  const active = plans.filter((plan) => plan.status === 'active')
  // Take A and B as active and C as past. With A on view this leaves B, and A gets the card. With
  // C on view nothing is filtered out, so A and B both appear as rows and there is no card.
  const others = active.filter((plan) => plan.id !== onView.id)
  // Decides on the card and on whether the past list starts open. That list opens by `showsPast ??
  // !isCurrent`: undefined follows the program on view, but once the coach has toggled it the
  // stored value wins, and a stored false stays false because `??` skips just null and undefined.
  const isCurrent = onView.status === 'active'
  /** Until the coach folds them: open while one of them is on view. */
  const [showsPast, setShowsPast] = useState<boolean>()
  // Does the same as a click on the row, offered in the menu as well.
  const view = (plan: ClientPlanSummary): ItemAction => ({
    label: 'View',
    icon: <Eye />,
    onClick: () => onSwitchPlan(plan.id),
  })
  // Gives a list of one or no items, so that callers can spread it and the entry vanishes where
  // canBeMain says no.
  const setAsMain = (plan: ClientPlanSummary): ItemAction[] =>
    program.canBeMain(plan) ? [{ label: 'Set as main', icon: <Star />, onClick: () => lifecycle.setMain(plan.id) }] : []
  // Offered for past programs and for the one on view. Other active programs have to be opened
  // first, as their rows offer just View and Set as main.
  const remove = (plan: ClientPlanSummary): ItemAction => ({
    label: 'Delete',
    icon: <Trash2 />,
    destructive: true,
    // Hands over the whole summary, where the other items pass an id: the confirm dialog shows the
    // name of the program it removes.
    onClick: () => lifecycle.remove(plan),
  })

  return (
    <div className="flex flex-col gap-1.5">
      {past.length > 0 && (
        <Collapsible
          open={showsPast ?? !isCurrent}
          onOpenChange={setShowsPast}
          className="border-border border-b pb-1.5"
        >
          <CollapsibleTrigger className="group flex h-8 w-full items-center gap-1.5 px-2 font-medium text-muted-foreground text-xs touch:h-11">
            Past Programs ({past.length})
            <ChevronDown className="size-3.5 transition-transform group-data-[state=closed]:-rotate-90" aria-hidden />
          </CollapsibleTrigger>
          <CollapsibleContent>
            <ul>
              {past.map((plan) => (
                <PlanRow
                  key={plan.id}
                  plan={plan}
                  detail={planDateLabel(plan, weekStartsOn)}
                  isShown={plan.id === onView.id}
                  className={plan.id === onView.id ? undefined : 'opacity-70'}
                  onSelect={() => onSwitchPlan(plan.id)}
                  actions={[
                    view(plan),
                    { label: 'Reactivate', icon: <RotateCcw />, onClick: () => lifecycle.reactivate(plan.id) },
                    remove(plan),
                  ]}
                />
              ))}
            </ul>
          </CollapsibleContent>
        </Collapsible>
      )}
      {active.length > 0 && (
        <p className="px-2 font-medium text-muted-foreground text-xs">
          {active.length > 1 ? `Active Programs (${active.length})` : 'Current Program'}
        </p>
      )}
      {isCurrent && (
        <div className="group rounded-card border border-primary/30 bg-primary/5 py-2 pr-1 pl-3">
          <div className="flex items-start gap-1">
            <p title={onView.name} className="wrap-anywhere min-w-0 flex-1 py-0.5 font-semibold text-dense">
              {onView.name}
            </p>
            {onView.is_main && active.length > 1 && <MainBadge />}
            <ActionsMenu
              itemName={onView.name}
              triggerClassName={programRowActionClasses}
              actions={[
                ...setAsMain(onView),
                { label: 'Change Start Date', icon: <CalendarDays />, onClick: () => program.dialogs.dates.show() },
                { label: 'Fatigue Management', icon: <HeartPulse />, onClick: () => program.dialogs.fatigue.show() },
                { label: 'Duplicate', icon: <Copy />, onClick: () => lifecycle.duplicate(onView.id) },
                { label: 'Archive', icon: <Archive />, disabled: lifecycle.isBusy, onClick: lifecycle.archive },
                remove(onView),
              ]}
            />
          </div>
          <p className="text-muted-foreground text-xs">{program.statusLine}</p>
          <p className="mt-0.5 flex items-start gap-1.5 text-muted-foreground text-xs">
            <CalendarDays className="mt-px size-3.5 shrink-0" aria-hidden />
            {planDateLabel(onView, weekStartsOn)}
          </p>
        </div>
      )}
      {others.length > 0 && (
        <ul>
          {others.map((plan) => (
            <PlanRow
              key={plan.id}
              plan={plan}
              badge={plan.is_main && <MainBadge />}
              detail={`${planDateLabel(plan, weekStartsOn)}${plan.is_cardio ? ' · cardio' : ''}`}
              onSelect={() => onSwitchPlan(plan.id)}
              actions={[view(plan), ...setAsMain(plan)]}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

/**
 * On the card it appears only beside other active programs, since with a single one there is
 * nothing to tell apart. In the rows is_main alone decides. Being a const below its users is fine,
 * because they read it while rendering, after the module has loaded.
 */
const MainBadge = () => (
  <Hint text="Main program: the Roadmap, Training Center and calendar follow it">
    <Badge variant="primary">Main</Badge>
  </Hint>
)

/**
 * What differs between past and active rows comes in from outside; the row itself knows nothing of
 * a program's status.
 */
interface PlanRowProps {
  plan: ClientPlanSummary
  detail: string
  /**
   * Callers pass `plan.is_main && <MainBadge />`, so this can be false, which React renders as
   * nothing.
   */
  badge?: ReactNode
  /**
   * Set by the past list alone. An active program on view has its card and is no row.
   */
  isShown?: boolean
  className?: string
  onSelect: () => void
  actions: ItemAction[]
}

/**
 * Selecting and the menu are separate buttons side by side in the `li`, since a button can't be
 * nested in another. The `group` class on the `li` is what lets the menu's trigger appear on
 * hover.
 */
const PlanRow = ({ plan, detail, badge, isShown = false, className, onSelect, actions }: PlanRowProps) => (
  <li
    className={cn(
      'group flex items-center gap-1 rounded-control pr-1 hover:bg-accent/60',
      isShown && 'bg-accent hover:bg-accent',
      className,
    )}
  >
    <button
      type="button"
      aria-current={isShown || undefined}
      onClick={onSelect}
      className="min-w-0 flex-1 px-2 py-1.5 text-left touch:min-h-11"
    >
      <span className="wrap-anywhere block text-dense leading-4.5">{plan.name}</span>
      <span className="block text-caption text-muted-foreground">{detail}</span>
    </button>
    {badge}
    <ActionsMenu itemName={plan.name} triggerClassName={programRowActionClasses} actions={actions} />
  </li>
)
