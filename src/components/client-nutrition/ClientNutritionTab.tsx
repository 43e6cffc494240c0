/*
 * Settles which of a client's nutrition plans is on view and hands it to the panel that edits it,
 * or offers ways to get a first one when the list is empty. The plans come from a query, wait for
 * the goal query, and are joined by the edited plan if the list has lost it. The chosen id ties
 * the parts together: the panel and both plan dialogs write it, and each render with plans brings
 * it in line with the plan found. The dialogs stay mounted beneath every state, so the empty view
 * and the panel open the same ones.
 */
import { Calculator, Library, Plus, UtensilsCrossed } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { NutritionGoalDialogs } from '@/components/goals/nutrition/NutritionGoalDialogs'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { scrollerOf } from '@/components/ui/scrollFrame'
import { useClientNutritionPlans } from '@/hooks/client-nutrition/useClientNutritionPlans'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useGoalEditor } from '@/hooks/goals/useGoalEditor'
import { useLaptopLayout, usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { useHoldBack } from '@/hooks/useHoldBack'
import { type ClientNutritionPlan, isStructuredPlan, planToShow } from '@/lib/client-nutrition/plans'
import type { PlanPlace } from '@/lib/client-nutrition/strategyMeals'
import { NutritionGoalStrip } from './NutritionGoalStrip'
import { AssignNutritionPlanDialog } from './plans/AssignNutritionPlanDialog'
import { CreateNutritionPlanDialog } from './plans/CreateNutritionPlanDialog'
import { NutritionPlanPanel } from './plans/NutritionPlanPanel'

export interface ClientNutritionTabProps {
  clientId: string
  orgId: string
  /** The plan that is shown first, and its day; the client's main plan when left out. */
  opensOn?: PlanPlace
}

/** The client's nutrition plans: one of them to edit, and the ways to another. */
export function ClientNutritionTab({ clientId, orgId, opensOn }: ClientNutritionTabProps) {
  const query = useClientNutritionPlans(clientId, orgId)
  // Holds the whole plan that the panel reports through onEdit, not just its id, since an id could
  // not bring back a plan that the query no longer returns.
  const [edited, setEdited] = useState<ClientNutritionPlan | null>(null)
  const goalQuery = useNutritionGoal(clientId)
  const goal = goalQuery.data
  // The goal stands above the plans: late, it would push them down.
  const plans = useHoldBack(goalQuery) ? undefined : query.data && withEditedPlan(query.data, edited)
  // Read from opensOn on the first render only, so a later change of that prop does not move the
  // view. Null leaves the choice to planToShow.
  const [chosenId, choose] = useState<string | null>(opensOn?.planId ?? null)
  const goalEditor = useGoalEditor(goal)
  const assigning = useDialog()
  const creating = useDialog()
  const isPhone = usePhoneLayout()
  const isLaptop = useLaptopLayout()

  // An id missing from the list falls back to planToShow: with plans a and b and the chosen id c,
  // find gives undefined and planToShow picks.
  const plan = plans && (plans.find(({ id }) => id === chosenId) ?? planToShow(plans))
  // Null while plans are held back as well as when there are none. The check of plans below
  // therefore matters: without it, the first render would wipe the id taken from opensOn. Choosing
  // during render makes React render again at once, and that pass finds both ids equal and stops.
  const planId = plan?.id ?? null
  // The plan on view stays when another one becomes the main plan.
  if (plans && planId !== chosenId) choose(planId)

  const page = useRef<HTMLDivElement>(null)
  // A ref, because noting the id must not cause another render.
  const shownId = useRef(planId)
  // On a phone the whole page scrolls, and would open the next plan as far down as the last one was read.
  useEffect(() => {
    // Needs an earlier plan, so the step from null to the first plan leaves the scroll position
    // alone. The ref is set by then, as its div is rendered in every state.
    if (isPhone && shownId.current && shownId.current !== planId) scrollerOf(page.current!).scrollTo(0, 0)
    // Noted on wide layouts too. After a switch from a to b there, a change to the phone layout
    // runs the effect with b on both sides and does not scroll.
    shownId.current = planId
  }, [planId, isPhone])

  // Falsy for an empty list, so the strip also stands above the empty state. Between phone and
  // laptop width it is shown for every plan, on a phone only for one that is not structured.
  const hasGoalElsewhere = plan && (isLaptop || (isPhone && isStructuredPlan(plan)))
  return (
    <div ref={page} className="flex min-h-full flex-col gap-3 md:h-full">
      {plans && !hasGoalElsewhere && <NutritionGoalStrip clientId={clientId} />}
      {!plans && !query.isError && (
        <div className="flex justify-center py-24">
          <Spinner label="Loading nutrition plans" className="size-6" />
        </div>
      )}
      {!plans && query.isError && (
        <Card>
          <LoadFailed what="The nutrition plans" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
        </Card>
      )}
      {plans?.length === 0 && (
        <>
          {/* On a phone the three share one line, which leaves no room for their icons. */}
          <header className="flex flex-wrap items-center gap-2 phone:[&_button]:flex-1 phone:[&_button]:px-2 phone:[&_svg]:hidden">
            <div className="min-w-0 flex-1 basis-60 phone:basis-full">
              <h2 className="font-semibold text-subtitle">Nutrition Plans</h2>
              <p className="text-muted-foreground text-sm">Manage this client's nutrition plans</p>
            </div>
            <Button variant="outline" onClick={goalEditor.calculate}>
              <Calculator />
              Calculator
            </Button>
            <Button variant="outline" onClick={() => assigning.show()}>
              <Library />
              Assign Template
            </Button>
            <Button onClick={() => creating.show()}>
              <Plus />
              Create New
            </Button>
          </header>
          <Card>
            <EmptyState
              icon={<UtensilsCrossed />}
              title="No nutrition plans"
              description="Assign a nutrition plan template or create a custom plan for this client."
              action={{ label: 'Assign Template', onClick: () => assigning.show() }}
            />
          </Card>
        </>
      )}
      {plans && plans.length > 0 && (
        <NutritionPlanPanel
          planId={planId}
          firstDayId={opensOn?.dayId}
          clientId={clientId}
          orgId={orgId}
          allPlans={plans}
          onSwitchPlan={choose}
          onAssignTemplate={() => assigning.show()}
          onCreateCustom={() => creating.show()}
          onPlanDeactivated={() => choose(null)}
          onOpenCalculator={goalEditor.calculate}
          onEdit={setEdited}
        />
      )}
      <AssignNutritionPlanDialog {...assigning.props} clientId={clientId} orgId={orgId} onAssigned={choose} />
      <CreateNutritionPlanDialog {...creating.props} clientId={clientId} orgId={orgId} onPlanCreated={choose} />
      <NutritionGoalDialogs clientId={clientId} orgId={orgId} goal={goal} editor={goalEditor} />
    </div>
  )
}

/** A plan that a colleague deletes stays while it has unsaved edits. */
const withEditedPlan = (plans: ClientNutritionPlan[], edited: ClientNutritionPlan | null) =>
  edited && !plans.some(({ id }) => id === edited.id) ? [edited, ...plans] : plans
