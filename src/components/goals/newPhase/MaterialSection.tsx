/*
 * Lets the coach keep, edit or replace the nutrition plan and the program for a phase that is
 * being set up. The current material and the changes picked so far both come from the phase
 * object, and this section holds no state of its own. Each select writes its choice back through
 * one shared handler, while editing the client's own material is passed up through onEdit.
 */
import { NutritionPlanSelect, ProgramSelect } from '@/components/goals/phases/MaterialSelects'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import type { MaterialKind, NewPhase } from '@/hooks/goals/useNewPhase'
import { clientProgramLabel } from '@/hooks/goals/usePhaseMaterial'
import type { PhaseChanges } from '@/lib/goals/phaseChanges'
import { ChangesFold } from './ChangesFold'

interface MaterialSectionProps {
  phase: NewPhase
  /** Opens the client's own plan or program. */
  onEdit: (kind: MaterialKind) => void
}

/** The nutrition plan and the program that the phase brings. */
export function MaterialSection({ phase, onEdit }: MaterialSectionProps) {
  const { material, values, change, edited, texts, start, today } = phase
  const { nutritionPlan, clientProgram } = material
  // Both lists must be loaded before the summary may say "none"; until then it stays undefined.
  const isKnown = material.nutritionPlans && material.clientPrograms
  const planName = nutritionPlan?.name
  const programName = clientProgram && clientProgramLabel(clientProgram)
  const shared = {
    material,
    changes: values.material,
    onChange: (changes: Partial<PhaseChanges>) => {
      // Merges the new choice into the earlier ones and drops keys set to undefined, so passing
      // undefined takes a choice back. For example, { nutrition_plan_id: 'a' } merged with {
      // nutrition_plan_id: undefined } leaves {}. A null is kept as a real value.
      const next = Object.entries({ ...values.material, ...changes }).filter(([, value]) => value !== undefined)
      change({ material: Object.fromEntries(next) })
    },
  }
  // Once one of these is picked, the matching Edit control disappears, since it concerns the
  // client's present material and not the replacement.
  const { nutrition_plan_id, client_plan_id, program_template_id } = values.material
  const editOf = (kind: MaterialKind) =>
    edited[kind] ? (
      <Badge variant="info">Edited</Badge>
    ) : (
      <Button variant="outline" size="sm" onClick={() => onEdit(kind)}>
        Edit
      </Button>
    )

  // If the start date is still empty, ProgramSelect gets today instead.
  return (
    <ChangesFold
      label="Material"
      summary={isKnown ? [planName, programName].filter(Boolean).join(' · ') || 'none' : undefined}
      changes={texts.material}
    >
      {material.isFailed && <LoadFailed inline what="Plans and programs" onRetry={material.reload} />}
      <div className="flex flex-col gap-4 px-2">
        <div className="flex flex-col gap-1.5">
          <MaterialHead label="Nutrition plan" now={planName}>
            {nutritionPlan && !nutrition_plan_id && editOf('plan')}
          </MaterialHead>
          <NutritionPlanSelect {...shared} />
        </div>
        <div className="flex flex-col gap-1.5">
          <MaterialHead label="Program" now={programName}>
            {clientProgram && !client_plan_id && !program_template_id && editOf('prog')}
          </MaterialHead>
          <ProgramSelect {...shared} startDate={start || today} />
        </div>
      </div>
    </ChangesFold>
  )
}

function MaterialHead({ label, now, children }: { label: string; now: string | undefined; children: React.ReactNode }) {
  return (
    <div className="flex min-h-8 items-center gap-2 text-dense">
      <span className="shrink-0 font-medium">{label}</span>
      <span className="wrap-anywhere min-w-0 flex-1 text-muted-foreground text-xs">{now ?? '—'}</span>
      {children}
    </div>
  )
}
