import { useRef, useState } from 'react'
import type { SupplementPlanGuard, SupplementPlanValues } from '@/hooks/meals/useSupplementPlanDraft'
import { useDialog } from '@/hooks/useDialog'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { useClientSupplementPlans } from './useClientSupplementPlans'

type ConfirmLeave = (guard: SupplementPlanGuard) => Promise<boolean>

/** Which of a client's supplement plans is shown, and what the coach can do there. Unsaved edits are asked about first. */
export function useSupplementsPanel(clientId: string, confirmLeave: ConfirmLeave) {
  const plans = useClientSupplementPlans(clientId)
  const [chosenId, choose] = useState<string | null>(null)
  const picker = useDialog()
  /** Filled by the editor on show. */
  const guardRef = useRef<SupplementPlanGuard | null>(null)
  const guard: SupplementPlanGuard = {
    isDirty: () => guardRef.current?.isDirty() ?? false,
    save: async () => (await guardRef.current?.save()) ?? true,
    discard: () => guardRef.current?.discard(),
  }
  // Another plan must not take the place of the one that is being edited, also when somebody else has deleted that.
  const [last, setLast] = useState<SupplementPlan | null>(null)
  const [removedId, setRemovedId] = useState<string | null>(null)
  const isKept = last !== null && last.id !== removedId && !plans.allPlans.some(({ id }) => id === last.id)
  const shown = isKept && guard.isDirty() ? last : plans.activePlans.find(({ id }) => id === last?.id)
  const chosen = plans.allPlans.find(({ id }) => id === chosenId)
  const plan = chosen ?? shown ?? plans.activePlans[0] ?? null
  if (plan && plan !== last) setLast(plan)

  /** What failed has been told, and the plan on show stays. */
  const quietly = async (action: () => Promise<unknown>) => {
    await action().catch(() => {})
  }

  return {
    ...plans,
    plan,
    picker,
    guardRef,
    guard,
    async selectPlan(id: string) {
      if (id !== plan?.id && (await confirmLeave(guard))) choose(id)
    },
    async createCustom() {
      if (await confirmLeave(guard)) await quietly(async () => choose((await plans.createBlankPlan()).id))
    },
    async openPicker() {
      if (await confirmLeave(guard)) picker.show()
    },
    assign: (template: SupplementPlan) =>
      quietly(async () => {
        choose((await plans.assignTemplate(template)).id)
        picker.close()
      }),
    /** Rejects when it failed. */
    savePlan: (values: SupplementPlanValues) => plans.updatePlan({ plan: plan!, values }),
    async deactivate({ id }: SupplementPlan) {
      if (id === plan?.id && !(await confirmLeave(guard))) return
      await quietly(() => plans.deactivatePlan(id))
    },
    reactivate: ({ id }: SupplementPlan) => plans.activatePlan(id),
    duplicate: (one: SupplementPlan) => plans.duplicatePlan(one),
    remove: ({ id }: SupplementPlan) =>
      quietly(async () => {
        setRemovedId(id)
        await plans.deletePlan(id)
        if (id === chosenId) choose(plans.activePlans.find((one) => one.id !== id)?.id ?? null)
      }),
  }
}

export type SupplementsPanel = ReturnType<typeof useSupplementsPanel>
