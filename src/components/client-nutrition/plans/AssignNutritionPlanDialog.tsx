/*
 * Lets a template be searched and chosen, then assigns it to the client as a plan. The dialog
 * holds the search text and the choice; Templates loads and filters the list and reports a click
 * back, and TemplateCard draws one entry. On submit the assignment has to succeed before the user
 * is told, the form is emptied and the new plan's id is handed on.
 */
import { Check, Library } from 'lucide-react'
import { useState } from 'react'
import { PlanAllergens } from '@/components/nutrition/template/PlanAllergens'
import { Badge } from '@/components/ui/Badge'
import { FormDialog } from '@/components/ui/FormDialog'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { useAssignNutritionPlan } from '@/hooks/client-nutrition/useClientNutritionPlans'
import { useTellPlanInUse } from '@/hooks/client-nutrition/useTellPlanInUse'
import { useNutritionPlans } from '@/hooks/nutrition/useNutritionPlans'
import { useDebounced } from '@/hooks/useDebounced'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { matchesSearch } from '@/lib/base/search'
import { followedInstead } from '@/lib/client-nutrition/cache'
import { planTypeLabel } from '@/lib/client-nutrition/planTexts'
import type { NutritionPlan } from '@/lib/nutrition/plans'

interface AssignNutritionPlanDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /**
   * Gets the id of the plan that the assignment returned, not that of the template.
   */
  onAssigned: (planId: string) => void
}

/** Gives the client a copy of a template. Search and choice are there at the next opening, until one was assigned. */
export function AssignNutritionPlanDialog({ clientId, orgId, onAssigned, ...dialog }: AssignNutritionPlanDialogProps) {
  const [search, setSearch] = useState('')
  // Holds the template itself and not its place in the list, so it stays chosen, and can be
  // submitted, while a search hides it.
  const [chosen, choose] = useState<NutritionPlan | null>(null)
  const assignment = useAssignNutritionPlan(clientId, orgId)
  const tellInUse = useTellPlanInUse(clientId)

  async function assign() {
    if (!chosen) return false
    // A failed assignment rejects here and skips the lines below, so the search and the choice are
    // kept for another try.
    const plan = await assignment.mutateAsync(chosen.id)
    // The second part may be empty. Filtering it out leaves "Cut assigned to client" for a plan
    // named Cut, without a dangling ". " at the end.
    const description = [`${plan.name} assigned to client`, followedInstead(plan)].filter(Boolean).join('. ')
    tellInUse('Plan assigned', plan, description)
    choose(null)
    setSearch('')
    onAssigned(plan.id)
  }

  return (
    <FormDialog
      {...dialog}
      icon={<Library />}
      title="Assign Nutrition Plan"
      isDirty={false}
      canSubmit={chosen !== null}
      right="can_edit_nutrition"
      onSubmit={assign}
      submitLabel="Assign Plan"
      footerNote={<LimitationsNote clients={[{ id: clientId }]} />}
    >
      <div className="flex flex-col gap-3">
        <SearchField value={search} onChange={setSearch} placeholder="Search templates..." />
        <Templates search={search} chosenId={chosen?.id} onChoose={choose} />
      </div>
    </FormDialog>
  )
}

interface TemplatesProps {
  search: string
  chosenId: string | undefined
  onChoose: (template: NutritionPlan) => void
}

/**
 * Searches by name only, among templates that are already loaded; typing starts no request.
 */
function Templates({ search, chosenId, onChoose }: TemplatesProps) {
  const templates = useNutritionPlans()
  // The list follows the text once typing pauses, while the field itself shows each letter at
  // once.
  const wanted = useDebounced(search)
  const found = templates.data?.filter(({ name }) => matchesSearch(wanted, name))
  // Data is checked before the error, so templates loaded earlier stay on view when a later
  // refresh fails. Without data it is either the error with a retry or the spinner.
  if (!found) {
    return templates.isError ? (
      <LoadFailed what="The templates" error={templates.error} onRetry={templates.refetch} />
    ) : (
      <Spinner label="Loading templates" className="mx-auto my-10 size-5" />
    )
  }
  // Reached for an empty library as well as for a search without a match.
  if (found.length === 0) return <p className="py-10 text-center text-muted-foreground text-sm">No templates found</p>
  return (
    <ul className="flex flex-col gap-1.5">
      {found.map((template) => (
        <li key={template.id}>
          <TemplateCard template={template} isChosen={template.id === chosenId} onClick={() => onChoose(template)} />
        </li>
      ))}
    </ul>
  )
}

interface TemplateCardProps {
  template: NutritionPlan
  isChosen: boolean
  onClick: () => void
}

/**
 * The calories and protein badges go through Boolean because a bare 0 would be printed by React as
 * text; null and 0 both give no badge. The choice is told to assistive technology by aria-pressed,
 * so the check mark is hidden from it.
 */
function TemplateCard({ template, isChosen, onClick }: TemplateCardProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onClick}
      className={cn(
        'flex min-h-13 w-full items-center gap-2 rounded-card border px-3 py-2 text-left',
        isChosen ? 'border-primary/40 bg-primary/5' : 'border-border hover:bg-accent/60',
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block font-medium text-sm">{template.name}</span>
        {template.description && (
          <span className="line-clamp-2 text-muted-foreground text-xs">{template.description}</span>
        )}
        <span className="mt-1 flex flex-wrap gap-1">
          <Badge>{planTypeLabel(template.plan_type)}</Badge>
          {Boolean(template.calories) && <Badge>{formatInt(template.calories!)} kcal</Badge>}
          {Boolean(template.protein) && <Badge>P: {formatInt(template.protein!)}g</Badge>}
        </span>
        <PlanAllergens plans={[template]} className="mt-1 text-xs" />
      </span>
      {isChosen && <Check className="size-4 shrink-0 text-primary" aria-hidden />}
    </button>
  )
}
