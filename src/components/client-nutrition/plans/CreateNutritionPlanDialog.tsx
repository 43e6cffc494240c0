import { Suspense } from 'react'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { useCreateClientNutritionPlan } from '@/hooks/client-nutrition/useClientNutritionPlans'
import { toast } from '@/hooks/toast'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { NewClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { NUTRITION_PLAN_KINDS, type NutritionPlanKind } from '@/lib/client-nutrition/planTexts'
import { emptyRichContent } from '@/lib/nutrition/planContent'
import { PLAN_KIND_ICONS } from '../planKindIcons'

const ClientSmartBuilder = preloadable(async () => (await import('./ClientSmartBuilder')).ClientSmartBuilder)

/** Lets the one dialog close before the other opens. */
const BETWEEN_DIALOGS_MS = 150

type NewPlan = Pick<NewClientNutritionPlan, 'name' | 'plan_type' | 'content_json'> & { message: string }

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
  const builder = useDialog()
  async function start(kind: NutritionPlanKind) {
    if (kind === 'smart') {
      onOpenChange(false)
      setTimeout(builder.show, BETWEEN_DIALOGS_MS)
      return
    }
    const { message, ...plan } = NEW_PLANS[kind]
    const made = await create.mutateAsync({ ...plan, client_id: clientId, org_id: orgId }).catch(() => undefined)
    if (!made) return
    toast.success(message)
    onOpenChange(false)
    onPlanCreated(made.id)
  }

  return (
    <>
      <Dialog open={open} onOpenChange={onOpenChange}>
        <DialogContent className="max-w-2xl">
          <DialogHeader>
            <DialogTitle>Create Nutrition Plan</DialogTitle>
            <DialogDescription>Choose how you want to create this client's nutrition plan</DialogDescription>
          </DialogHeader>
          <ul className="grid gap-3 sm:grid-cols-3">
            {NUTRITION_PLAN_KINDS.map(({ type, label, description, button }) => {
              const Icon = PLAN_KIND_ICONS[type]
              return (
                <li key={type} className="contents">
                  <button
                    type="button"
                    data-testid={`plan-type-${type}`}
                    disabled={create.isPending}
                    onClick={() => void start(type)}
                    className="flex flex-col items-start gap-2 rounded-panel border border-border p-4 text-left transition-colors hover:border-primary/40 hover:bg-accent/40 disabled:opacity-60"
                  >
                    <span className="flex size-10 items-center justify-center rounded-card bg-primary/8 text-primary">
                      {type === 'detailed' && create.isPending ? <Spinner /> : <Icon className="size-5" aria-hidden />}
                    </span>
                    <span className="font-semibold text-sm">{label}</span>
                    <span className="flex-1 text-muted-foreground text-xs">{description}</span>
                    <span className="font-medium text-dense text-primary dark:text-foreground">{button}</span>
                  </button>
                </li>
              )
            })}
          </ul>
        </DialogContent>
      </Dialog>
      {builder.wasOpened && (
        <Suspense fallback={null}>
          <ClientSmartBuilder {...builder.props} clientId={clientId} orgId={orgId} onPlanCreated={onPlanCreated} />
        </Suspense>
      )}
    </>
  )
}
