/*
 * Shows the nutrition goal in force and offers to edit it, see its history or open the calculator.
 * One query supplies the goal, its history and the default tolerance, and one editor object is
 * shared by the buttons, the phone sheet, the plan hand-over and the dialogs at the end. On a
 * phone the same actions sit in a bottom sheet that closes before the chosen one starts.
 */
import { Calculator, History, Pencil, Plus, UtensilsCrossed } from 'lucide-react'
import { StrategiesGoOn } from '@/components/client-nutrition/strategies/StrategiesGoOn'
import type { Fold } from '@/components/goals/fold'
import { TargetSection } from '@/components/goals/targets/TargetSection'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileMoreButton } from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useGoalEditor } from '@/hooks/goals/useGoalEditor'
import { useGoalFromPlan } from '@/hooks/goals/useGoalFromPlan'
import { useDialog } from '@/hooks/useDialog'
import { goalMetByPlan } from '@/lib/client-nutrition/goalFromPlan'
import { formatGoalSummary, parseNutritionGoal, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { GoalInForce } from './GoalInForce'
import { NutritionGoalDialogs } from './NutritionGoalDialogs'
import { NutritionGoalHistory } from './NutritionGoalHistory'

interface NutritionGoalSectionProps {
  clientId: string
  orgId: string
  fold?: Fold
}

/** What the client is to eat a day, with its history and the ways to change it. */
export function NutritionGoalSection({ clientId, orgId, fold }: NutritionGoalSectionProps) {
  const query = useNutritionGoal(clientId)
  // Undefined until the first load succeeds. Once there is a goal, a later failed fetch does not
  // replace it on screen, since the error line also requires that goal is missing.
  const goal = query.data
  const basis = useCarbDisplayBasis()
  // Must be the instance handed to NutritionGoalDialogs; with a second one, edit() and calculate()
  // here would open nothing.
  const editor = useGoalEditor(goal)
  const history = useDialog()
  const actions = useDialog()
  const values = parseNutritionGoal(goal?.current?.values)
  // Stays empty when there are no readable values. The section then says "none" if the goal query
  // has answered, and nothing at all while it has not.
  const summary = values && formatGoalSummary(values, basis)
  const tolerancePct = resolveTolerancePct(goal?.current, goal?.default_tolerance_pct)
  // Goes by the stored record, not by whether its values could be parsed, so an unreadable goal is
  // still offered as "Edit" and not as "Set goal".
  const hasGoal = Boolean(goal?.current)
  const today = useClientToday(clientId)
  // Stricter than editor.canEdit: before the query has answered, it is not known whether the
  // button should read "Edit" or "Set goal", so neither is shown.
  const canEdit = editor.canEdit && goal !== undefined

  // Lets a plan open the editor with a goal worked out from it. The third argument tells the hook
  // whether the goal has loaded, because the tolerance used in the callback comes from that query.
  // The callback checks editor.canEdit itself, as no button stands between the plan and the editor
  // here; without the right it does nothing.
  useGoalFromPlan(
    clientId,
    orgId,
    goal !== undefined,
    (plan) => editor.canEdit && editor.edit(goalMetByPlan(plan, basis, tolerancePct)),
  )

  // Wraps an action for the phone sheet. Closing comes first, so the sheet does not stay open
  // under the dialog that act opens. act is called without arguments, which keeps the click event
  // away from editor functions that take an optional one.
  const choose = (act: () => void) => () => {
    actions.close()
    act()
  }

  return (
    <>
      <TargetSection
        icon={<UtensilsCrossed />}
        tone="nutrition"
        label="Nutrition goal"
        summary={summary ?? (goal ? 'none' : '')}
        fold={fold}
        actions={
          <>
            {canEdit && (
              <Button variant="ghost" size="sm" onClick={() => editor.edit()}>
                {hasGoal ? 'Edit' : 'Set goal'}
              </Button>
            )}
            <Button variant="ghost" size="sm" onClick={() => history.show()}>
              History
            </Button>
            <Button variant="ghost" size="sm" title="BMR / TDEE calculator" onClick={editor.calculate}>
              Calculator
            </Button>
          </>
        }
        phoneAction={<MobileMoreButton aria-label="Nutrition goal actions" onClick={() => actions.show()} />}
      >
        {query.isLoading && <Skeleton className="h-20" />}
        {query.isError && !goal && <LoadFailed inline what="The nutrition goal" onRetry={query.refetch} />}
        {goal && <GoalInForce goal={goal} />}
        {hasGoal && (
          <div className="mt-2 empty:hidden">
            <StrategiesGoOn clientId={clientId} orgId={orgId} from={today} namesGoals={false} />
          </div>
        )}
      </TargetSection>

      <BottomSheet {...actions.props} title="Nutrition goal" subtitle={summary ?? 'No goal set'}>
        {canEdit && hasGoal && (
          <SheetRow
            icon={<Pencil />}
            label="Edit goal"
            sublabel="Calories, macros, tolerance"
            onClick={choose(() => editor.edit())}
          />
        )}
        {canEdit && !hasGoal && (
          <SheetRow icon={<Plus />} tone="primary" label="Set goal" onClick={choose(() => editor.edit())} />
        )}
        <SheetRow
          icon={<History />}
          label="History"
          sublabel="Every change, newest first"
          onClick={choose(() => history.show())}
        />
        <SheetRow icon={<Calculator />} label="BMR / TDEE calculator" onClick={choose(editor.calculate)} />
      </BottomSheet>
      <NutritionGoalHistory
        {...history.props}
        history={goal?.history}
        defaultTolerance={goal?.default_tolerance_pct}
        error={query.error}
        onRetry={query.refetch}
      />
      <NutritionGoalDialogs clientId={clientId} orgId={orgId} goal={goal} editor={editor} />
    </>
  )
}
