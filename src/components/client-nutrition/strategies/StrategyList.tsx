/*
 * Lists the diet strategies of a client, split at today into coming and past ones, and offers a
 * button for each type to add another. Data comes down from the owner, and a press on a row or an
 * Add button goes back up through callbacks, so this view changes no strategy itself. Without a
 * nutrition goal, a notice with a link to the dashboard replaces the goal line and the Add buttons
 * are disabled. Existing rows can still be opened in that case.
 */
import { ChevronRight, TriangleAlert } from 'lucide-react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { DialogBar } from '@/components/ui/Dialog'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { Hint } from '@/components/ui/Tooltip'
import type { DietStrategies, ScheduledStrategy } from '@/hooks/client-nutrition/useDietStrategies'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { DIET_STRATEGY_TYPES, type DietStrategyType } from '@/lib/client-nutrition/strategies'
import type { StrategyGoal } from '@/lib/client-nutrition/strategyForm'
import { strategyMealPlanLine } from '@/lib/client-nutrition/strategyMeals'
import { sortStrategies, strategyScheduleSummary } from '@/lib/client-nutrition/strategySchedule'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import { STRATEGY_TYPE_ICONS } from '../strategyIcons'
import { StrategyKindIcon } from './StrategyKindIcon'

interface StrategyListProps {
  data: DietStrategies
  title: string
  description: string
  clientId: string
  /** Also after a look at one of them. */
  showsPast: boolean
  /**
   * The owner holds the open state of the past section, so it outlasts the unmounting of this
   * list.
   */
  onShowPast: (shows: boolean) => void
  /**
   * Used here when the coach leaves for the dashboard to set a goal.
   */
  onClose: () => void
  onAdd: (type: DietStrategyType) => void
  /**
   * Receives the whole scheduled entry, with its rows, and not just the stored strategy.
   */
  onEdit: (strategy: ScheduledStrategy) => void
}

/**
 * The Add buttons follow the key order of `DIET_STRATEGY_TYPES`. The cast is needed because
 * `Object.keys` is typed as returning plain strings.
 */
const KINDS = Object.keys(DIET_STRATEGY_TYPES) as DietStrategyType[]

export function StrategyList(props: StrategyListProps) {
  const { data, title, description, clientId, onClose, onAdd, onEdit } = props
  const { goal, strategies, calendar } = data
  // An empty `coming` shows a placeholder, while an empty `past` hides its whole section.
  const { coming, past } = sortStrategies(strategies, calendar.today)
  // Shared by both lists so their rows look and behave alike. The key is the strategy id, which
  // stays the same when the order changes.
  const rowOf = (one: ScheduledStrategy) => (
    <StrategyRow key={one.strategy.id} data={data} scheduled={one} onEdit={() => onEdit(one)} />
  )

  return (
    <>
      <DialogBar title={title} description={description} />
      <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto overscroll-contain p-5 phone:py-4">
        <ViewOnlyNote right="can_edit_nutrition" />
        {goal ? <GoalNowLine goal={goal} /> : <NeedsGoal clientId={clientId} onClose={onClose} />}
        <section className="grid gap-2">
          <h3 className="font-medium text-dense">Coming up</h3>
          {coming.map(rowOf)}
          {coming.length === 0 && (
            <p className="rounded-card border border-border border-dashed px-4 py-6 text-center text-dense text-muted-foreground">
              Nothing scheduled. Add a refeed, an off-plan day or a diet break.
            </p>
          )}
        </section>
        {past.length > 0 && (
          <Collapsible open={props.showsPast} onOpenChange={props.onShowPast}>
            <CollapsibleTrigger
              data-testid="strategy-past"
              className="group flex min-h-8 items-center gap-1 font-medium text-dense touch:min-h-11"
            >
              <ChevronRight className="size-4 text-muted-foreground transition-transform group-data-[state=open]:rotate-90" />
              Past ({past.length})
            </CollapsibleTrigger>
            <CollapsibleContent className="grid gap-2 pt-2">{past.map(rowOf)}</CollapsibleContent>
          </Collapsible>
        )}
        <section className="grid gap-2">
          <h3 className="font-medium text-dense">Add</h3>
          <div className="flex flex-wrap gap-2 phone:*:grow">
            {KINDS.map((type) => {
              // The capital letter matters: JSX treats a lowercase tag as an HTML element and not
              // as a variable.
              const Icon = STRATEGY_TYPE_ICONS[type]
              // Inside this callback `description` is that of the type, for the hint, and hides
              // the dialog's own `description` prop.
              const { label, description, text } = DIET_STRATEGY_TYPES[type]
              return (
                <Hint key={type} text={description}>
                  <Button
                    variant="outline"
                    data-testid={`strategy-add-${type}`}
                    disabled={!goal}
                    onClick={() => onAdd(type)}
                  >
                    <Icon className={text} />
                    {label}
                  </Button>
                </Hint>
              )
            })}
          </div>
        </section>
      </div>
    </>
  )
}

/** "Goal now · 2,400 kcal · P 180 · C 250 · F 70 g · ±5%" */
function GoalNowLine({ goal: { values, shownCarbs, tolerancePct } }: { goal: StrategyGoal }) {
  // Without positive calories there is no goal line at all, not even the macros. This check is
  // also what justifies the `!` on `calories` below.
  if (!isPositiveNumber(values.calories)) return null
  // Parts that do not apply become `false` and are filtered out before the separators are added,
  // so no stray dot is left. Protein 180.4, no shown carbs, fats 70 and a tolerance of 5 give " ·
  // P 180 · F 70 g · ±5%". Carbs are tested against null, so a value of 0 still appears as "C 0",
  // whereas zero protein or fats are dropped.
  const macros = [
    isPositiveNumber(values.protein) && `P ${Math.round(values.protein!)}`,
    shownCarbs !== null && `C ${shownCarbs}`,
    isPositiveNumber(values.fats) && `F ${Math.round(values.fats!)} g`,
    `±${tolerancePct}%`,
  ]
  return (
    <p data-testid="strategy-goal-line" className="text-dense text-muted-foreground">
      Goal now · <strong className="font-semibold text-foreground">{formatInt(values.calories!)} kcal</strong>
      {macros.filter(Boolean).map((part) => ` · ${part}`)}
    </p>
  )
}

/**
 * Stands in for the goal line and explains why the Add buttons are disabled.
 */
function NeedsGoal({ clientId, onClose }: { clientId: string; onClose: () => void }) {
  const navigate = useNavigate()
  return (
    <div data-testid="strategy-needs-goal" className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
      <TriangleAlert aria-hidden className="mt-0.5 size-4 shrink-0 text-warning" />
      <p>
        <strong className="font-semibold">Set a nutrition goal first.</strong> Refeeds, off-plan days and diet breaks
        adjust it.{' '}
        <Button
          variant="link"
          size="sm"
          className="h-auto p-0 touch:h-11"
          onClick={() => {
            // Closes the dialog first, so it does not stay open over the page that follows.
            onClose()
            // The timestamp makes the address differ on each press, so it counts as a new
            // navigation even when the overview tab is already in the address. `void` marks the
            // returned promise as deliberately not awaited.
            void navigate(`/clients/${clientId}?tab=overview&t=${Date.now()}`)
          }}
        >
          Set it on Dashboard
        </Button>
      </p>
    </div>
  )
}

interface StrategyRowProps {
  data: DietStrategies
  scheduled: ScheduledStrategy
  onEdit: () => void
}

/**
 * The whole row is one button, so its content is built from spans: a button may not contain block
 * elements such as `div` or `p`.
 */
function StrategyRow({ data: { calendar, plans }, scheduled: { strategy, rows }, onEdit }: StrategyRowProps) {
  // Missing or zero `calories` show as a muted "Goal" in place of a number.
  const { strategy_type, name, calories } = strategy
  // Shown after the name just when the two differ, so a strategy that kept the default name does
  // not read "Refeed Refeed".
  const { label } = DIET_STRATEGY_TYPES[strategy_type]
  // An empty result leaves the third line of the row out.
  const meals = strategyMealPlanLine(strategy, plans)
  return (
    <button
      type="button"
      data-testid="strategy-row"
      onClick={onEdit}
      className="flex w-full items-center gap-3 rounded-card border border-border px-3 py-2.5 text-left transition-colors hover:bg-accent/40"
    >
      <StrategyKindIcon type={strategy_type} />
      <span className="grid min-w-0 flex-1 text-dense">
        <span className="flex gap-3">
          <span className="wrap-anywhere min-w-0 flex-1">
            <span className="font-medium">{name}</span>
            {name !== label && <span className="text-muted-foreground"> {label}</span>}
          </span>
          <span className={cn('shrink-0 tabular-nums', !calories && 'text-muted-foreground')}>
            {calories ? `${formatInt(calories)} kcal` : 'Goal'}
          </span>
        </span>
        <span className="text-muted-foreground text-xs">{strategyScheduleSummary(strategy_type, rows, calendar)}</span>
        {meals && <span className="wrap-anywhere text-muted-foreground text-xs">{meals}</span>}
      </span>
      <ChevronRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
    </button>
  )
}
