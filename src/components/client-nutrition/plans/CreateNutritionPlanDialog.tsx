/*
 * Offers three ways to start a plan for the client and carries out the chosen one. The detailed
 * and guidelines ways create a plan at once from fixed starting values; the smart way closes this
 * dialog and opens the builder, which creates the plan itself. Each way ends by handing the new
 * plan's id to onPlanCreated.
 */
import { FileText } from 'lucide-react'
import { Suspense, useState } from 'react'
import { BUILT_PLAN, DETAILED_PLAN, type PlanWay, PlanWaysDialog } from '@/components/nutrition/PlanWaysDialog'
import { preloadable } from '@/components/ui/preloadable'
import { useCreateClientNutritionPlan } from '@/hooks/client-nutrition/useClientNutritionPlans'
import { useTellPlanInUse } from '@/hooks/client-nutrition/useTellPlanInUse'
import { sendClick } from '@/hooks/editing/sendClick'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { clientNutritionPlansQuery } from '@/lib/client-nutrition/cache'
import type { NewClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { emptyRichContent } from '@/lib/nutrition/planContent'

/**
 * Loaded by a dynamic import, so the builder's code stays out of the bundle of this dialog. It is
 * rendered only once the builder was opened.
 */
const ClientSmartBuilder = preloadable(async () => (await import('./ClientSmartBuilder')).ClientSmartBuilder)

/** Lets the one dialog close before the other opens. */
const BETWEEN_DIALOGS_MS = 150

type NutritionPlanKind = 'detailed' | 'smart' | 'guidelines'

const WAYS: PlanWay<NutritionPlanKind>[] = [
  { key: 'detailed', ...DETAILED_PLAN },
  { key: 'smart', ...BUILT_PLAN },
  {
    key: 'guidelines',
    label: 'Nutrition Guidelines',
    description: 'Write free-form guidelines, notes or instructions for the client.',
    action: 'Create Guidelines',
    icon: FileText,
  },
]

type NewPlan = Pick<NewClientNutritionPlan, 'name' | 'plan_type' | 'content_json'> & { message: string }

/**
 * Excluding 'smart' from the keys makes the compiler ask for starting values whenever another kind
 * is added. The values are built once, when the module loads, and shared by later plans, so they
 * must not be mutated.
 */
const NEW_PLANS: Record<Exclude<NutritionPlanKind, 'smart'>, NewPlan> = {
  detailed: {
    name: 'Custom Nutrition Plan',
    plan_type: 'structured',
    content_json: { days: [] },
    message: 'Plan created. Start building',
  },
  guidelines: {
    name: 'Nutrition Guidelines',
    plan_type: 'guidelines',
    content_json: emptyRichContent(),
    message: 'Guidelines plan created',
  },
}

interface CreateNutritionPlanDialogProps extends DialogProps {
  clientId: string
  orgId: string
  onPlanCreated: (planId: string) => void
}

/** Starts a new plan for the client: an empty one, one that is built from targets, or guidelines. */
export function CreateNutritionPlanDialog(props: CreateNutritionPlanDialogProps) {
  const { open, onOpenChange, clientId, orgId, onPlanCreated } = props
  const create = useCreateClientNutritionPlan()
  const tellInUse = useTellPlanInUse(clientId)
  const builder = useDialog()
  // The kind being created, passed on as busy; undefined when no creation is under way.
  const [started, setStarted] = useState<NutritionPlanKind>()

  async function start(kind: NutritionPlanKind) {
    if (kind === 'smart') {
      onOpenChange(false)
      // The builder opens 150 ms after the close was asked for.
      setTimeout(builder.show, BETWEEN_DIALOGS_MS)
      return
    }
    // The message is meant for the user alone, so it is taken out before the rest is sent.
    const { message, ...plan } = NEW_PLANS[kind]
    setStarted(kind)
    // A failure becomes undefined in place of an exception, so the busy state is cleared either
    // way. The dialog then stays open and another choice can be made.
    const made = await sendClick(clientNutritionPlansQuery(clientId, orgId), () =>
      create.mutateAsync({ ...plan, client_id: clientId, org_id: orgId }),
    ).catch(() => undefined)
    setStarted(undefined)
    if (!made) return
    tellInUse(message, made)
    onOpenChange(false)
    onPlanCreated(made.id)
  }

  return (
    <>
      <PlanWaysDialog
        open={open}
        onOpenChange={onOpenChange}
        description="Choose how you want to create this client's nutrition plan"
        ways={WAYS}
        busy={started}
        onChoose={(kind) => void start(kind)}
      />
      {builder.wasOpened && (
        <Suspense fallback={null}>
          <ClientSmartBuilder {...builder.props} clientId={clientId} orgId={orgId} onPlanCreated={onPlanCreated} />
        </Suspense>
      )}
    </>
  )
}
