/*
 * Runs the plan builder for one client and stores its result as a new structured plan of that
 * client. The goal has to be loaded before the builder appears; client data and the food library
 * are passed to it, and its save comes back to the function here.
 */
import { SmartBuilderModal } from '@/components/meals/smart/SmartBuilderModal'
import { useCreateClientNutritionPlan } from '@/hooks/client-nutrition/useClientNutritionPlans'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useSmartBuilderClient } from '@/hooks/client-nutrition/useSmartBuilderClient'
import { useTellPlanInUse } from '@/hooks/client-nutrition/useTellPlanInUse'
import { useSmartBuilderLibrary } from '@/hooks/meals/useSmartBuilderLibrary'
import type { DialogProps } from '@/hooks/useDialog'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { toStoredPlanDays } from '@/lib/nutrition/planConverters'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import { UnknownGoal } from '../goal/UnknownGoal'

interface ClientSmartBuilderProps extends DialogProps {
  clientId: string
  orgId: string
  onPlanCreated: (planId: string) => void
}

/** The plan builder with the client's own goal; what it makes becomes the client's plan. */
export function ClientSmartBuilder({ clientId, orgId, onPlanCreated, ...dialog }: ClientSmartBuilderProps) {
  const goal = useNutritionGoal(clientId)
  const client = useSmartBuilderClient(clientId)
  const library = useSmartBuilderLibrary()
  const create = useCreateClientNutritionPlan()
  const tellInUse = useTellPlanInUse(clientId)

  async function save({ days, metadata }: EditorPlan, name: string) {
    // The foods are indexed by id for the conversion, which turns the editor's days into their
    // stored form. The same stored content also yields the averages saved beside it.
    const content = { days: toStoredPlanDays(days, new Map(library.foods.map((food) => [food.id, food]))) }
    // The metadata key is left out entirely when the builder reports no deviations. If the
    // creation fails, the promise rejects and neither the message nor the callback follows.
    const plan = await create.mutateAsync({
      client_id: clientId,
      org_id: orgId,
      name,
      plan_type: 'structured',
      content_json: {
        ...content,
        ...(metadata?.generationDeviations && {
          metadata: { generationDeviations: metadata.generationDeviations },
        }),
      },
      ...nutritionPlanDayAverages(content),
    })
    tellInUse('Plan saved', plan)
    onPlanCreated(plan.id)
  }

  // Without a goal the notice takes the builder's place, but only while the dialog is open.
  if (!goal.data) return dialog.open && <UnknownGoal goal={goal} onClose={() => dialog.onOpenChange(false)} />
  return <SmartBuilderModal {...dialog} {...library} client={client} onSave={save} />
}
