/*
 * Edits a client's meal plan on a phone, one day at a time, with a bar of chips that open sheets
 * for the plans, days, goal and actions. The edited content comes in from outside; each change in
 * MobilePlanDays is written to the panel's draft, under the id of the plan, and returns as new
 * content. What is kept here is the day being looked at and which sheets are open. While a restore
 * is running the whole editor is inert, so no edit can be made during it.
 */
import { CalendarDays, Check, ClipboardList, Ellipsis, Save, Target } from 'lucide-react'
import { useMemo, useState } from 'react'
import { MobilePlanDays } from '@/components/nutrition/phone/MobilePlanDays'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { usePlanDayGoal } from '@/hooks/client-nutrition/usePlanDayGoal'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { usePlanFoods } from '@/hooks/nutrition/usePlanFoods'
import { useDialog } from '@/hooks/useDialog'
import { editorPlanOf } from '@/lib/client-nutrition/planDraft'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { NutritionGoalSheet } from './NutritionGoalSheet'
import { NutritionPlansSheet } from './NutritionPlansSheet'
import { PlanActionsSheet } from './PlanActionsSheet'
import { PlanHistorySheet } from './PlanHistorySheet'

interface MobileNutritionEditorProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
  /** The plan as it is edited. */
  content: Pick<EditorPlan, 'id' | 'days'>
}

/** A client's plan of days and meals on a phone: chips lead to the plans, the days, the goal and what can be done. */
export function MobileNutritionEditor({ panel, plan, content }: MobileNutritionEditorProps) {
  const { editing } = panel
  // An unsaved draft changes the save button's look and label and adds a dot. Saving also needs
  // canEdit, so the button can show unsaved changes and still be disabled.
  const { isDirty, isSaving } = editing
  // Read once, on mount; a later change of firstDayId doesn't move the user to another day. When
  // no day has that id the position is -1, which the next line turns into 0.
  const [dayPosition, setDayPosition] = useState(() => content.days.findIndex(({ id }) => id === panel.firstDayId))
  // Days can disappear while editing, so the position is limited on each render: position 4 with
  // three days left gives index 2. With no days the result is 0, content.days[0] is undefined, and
  // the chip says "No day".
  const dayIndex = Math.max(0, Math.min(dayPosition, content.days.length - 1))
  const dayGoal = usePlanDayGoal(panel, plan, content.days[dayIndex])
  const findFood = usePlanFoods(content.days)
  // Kept until the content or the name changes, so that other renders, such as opening a sheet,
  // pass the same object on.
  const editorPlan = useMemo(() => editorPlanOf(content, plan.name), [content, plan.name])
  const plans = useDialog()
  // Handed to MobilePlanDays as daySheet, which is why no sheet for it is rendered at the end
  // here, unlike the other four.
  const days = useDialog()
  const goal = useDialog()
  const actions = useDialog()
  // Has no chip of its own; it is opened from the plan actions sheet.
  const history = useDialog()

  return (
    <div data-testid="mobile-nutrition-editor" inert={panel.isRestoring} className="flex flex-col">
      <ChipRow
        className="sticky top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] z-10 -mx-1 bg-background px-1 py-1"
        trailing={
          <Button
            size="icon"
            variant={isDirty ? 'default' : 'outline'}
            aria-label={isDirty ? 'Save changes' : 'Saved'}
            busy={isSaving}
            disabled={!isDirty || !panel.canEdit}
            onClick={() => void editing.savePlan()}
            className="relative rounded-full"
          >
            {isDirty ? <Save /> : <Check />}
            {isDirty && (
              <span
                aria-hidden
                className="absolute -top-0.5 -right-0.5 size-2.5 rounded-full border-2 border-background bg-warning"
              />
            )}
          </Button>
        }
      >
        <Chip variant="primary" icon={<ClipboardList />} aria-haspopup="dialog" onClick={() => plans.show()}>
          {plan.name}
        </Chip>
        <Chip icon={<CalendarDays />} aria-haspopup="dialog" onClick={() => days.show()}>
          {content.days[dayIndex]?.dayName ?? 'No day'}
        </Chip>
        <Chip icon={<Target />} aria-haspopup="dialog" onClick={() => goal.show()}>
          Goal
        </Chip>
        <Chip
          variant="icon"
          icon={<Ellipsis />}
          aria-label="Plan actions"
          aria-haspopup="dialog"
          onClick={() => actions.show()}
        />
      </ChipRow>
      <MobilePlanDays
        embedded
        plan={editorPlan}
        onPlanChange={(next) =>
          editing.setDraft({ planId: plan.id, type: 'structured', plan: { id: next.id, days: next.days } })
        }
        findFood={findFood}
        dayIndex={dayIndex}
        onDayIndexChange={setDayPosition}
        daySheet={days}
        goal={dayGoal}
        tolerancePct={panel.tolerancePct}
      />
      <NutritionPlansSheet {...plans.props} panel={panel} />
      <NutritionGoalSheet {...goal.props} panel={panel} plan={plan} />
      <PlanActionsSheet {...actions.props} panel={panel} plan={plan} onOpenHistory={() => history.show()} />
      <PlanHistorySheet {...history.props} panel={panel} />
    </div>
  )
}
