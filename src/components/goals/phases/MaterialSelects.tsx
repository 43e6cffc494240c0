/*
 * Two dropdowns with which a coach picks the nutrition plan and the program that a phase will
 * bring. Both are controlled: they read the planned choice from changes, take the options from
 * material, and report a pick as a partial change for the caller to merge. Program choices carry a
 * prefix, because library programs and the client's own share one dropdown, and programChange
 * turns such a choice back into the right keys. A planned item that is missing from its loaded
 * list raises an alert instead of silently passing as Keep current.
 */
import { ProgramRunSettings } from '@/components/program/ProgramRunSettings'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '@/components/ui/Select'
import { clientProgramLabel, nutritionPlanOption, type PhaseMaterial } from '@/hooks/goals/usePhaseMaterial'
import type { IsoDay } from '@/lib/base/dates'
import { isPhaseRunComplete, KEEP_CURRENT, type PhaseChanges } from '@/lib/goals/phaseChanges'
import { defaultProgramSchedule, hasSchedule } from '@/lib/program/run'

interface MaterialSelectProps {
  material: PhaseMaterial
  changes: PhaseChanges
  /**
   * Gets the keys that change and no others. A key present with undefined takes that choice back,
   * so the receiver must merge it and not ignore it.
   */
  onChange: (changes: Partial<PhaseChanges>) => void
}

const Problem = ({ children }: { children: string }) => (
  <p role="alert" className="text-destructive text-xs">
    {children}
  </p>
)

/** The nutrition plan that a phase brings. The current one isn't offered, unless it was chosen before. */
export function NutritionPlanSelect({ material, changes, onChange }: MaterialSelectProps) {
  const { nutritionPlans, nutritionPlan } = material
  // Undefined means that the phase keeps whatever plan is in force, which the dropdown shows as
  // KEEP_CURRENT.
  const chosen = changes.nutrition_plan_id
  // With plans A, B and C and A in force, B and C are offered. If A is itself the planned choice
  // it stays in the list, since the dropdown needs an item for its value.
  const offered = (nutritionPlans ?? []).filter(({ id }) => id !== nutritionPlan?.id || id === chosen)
  // Needs the loaded list: while nutritionPlans is undefined nothing is known to be gone, and the
  // alert would otherwise flash during loading.
  const isGone = Boolean(chosen && nutritionPlans && !nutritionPlans.some(({ id }) => id === chosen))
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <Select
        value={chosen && !isGone ? chosen : chosen ? '' : KEEP_CURRENT}
        onValueChange={(id) => id && onChange({ nutrition_plan_id: id === KEEP_CURRENT ? undefined : id })}
      >
        <SelectTrigger size="sm" aria-label="Nutrition plan">
          <SelectValue placeholder="Choose a plan" />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value={KEEP_CURRENT}>Keep current</SelectItem>
          {offered.map((plan) => (
            <SelectItem key={plan.id} value={plan.id}>
              {nutritionPlanOption(plan)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      {isGone && <Problem>The planned nutrition plan is no longer active. Pick another or Keep current.</Problem>}
    </div>
  )
}

/**
 * These prefixes keep the ids of the two sources apart in one dropdown and must match between the
 * item values, the chosen value and programChange.
 */
const TEMPLATE = 'tpl:'
const OWN = 'plan:'

/** What a choice of program puts into the changes: a library program and the client's own never stand together. */
function programChange(choice: string, material: PhaseMaterial): Partial<PhaseChanges> {
  // Every result starts by clearing all three keys, so a switch from a library program to an own
  // one also drops the old run settings. Returned alone, for KEEP_CURRENT, it removes the program
  // from the changes.
  const none = { client_plan_id: undefined, program_template_id: undefined, run: undefined }
  if (choice.startsWith(OWN)) return { ...none, client_plan_id: choice.slice(OWN.length) }
  if (!choice.startsWith(TEMPLATE)) return none
  // 'tpl:42' loses its four leading characters and gives the id '42'; for an own program,
  // 'plan:42' loses five.
  const id = choice.slice(TEMPLATE.length)
  const program = material.programs?.find((one) => one.id === id)
  // Run settings are prefilled just for a library program that was found and has no schedule by
  // hasSchedule. Otherwise run stays undefined, and ProgramSelect then shows no settings for it.
  const run = program && !hasSchedule(program) ? defaultProgramSchedule(program) : undefined
  return { ...none, program_template_id: id, run }
}

/** The program that a phase brings: one of the client's own, or one from the library with how it runs. */
export function ProgramSelect({ material, changes, onChange, startDate }: MaterialSelectProps & { startDate: IsoDay }) {
  const { clientPrograms, clientProgram, programs } = material
  const { client_plan_id, program_template_id, run } = changes
  const offered = (clientPrograms ?? []).filter(({ id }) => id !== clientProgram?.id || id === client_plan_id)
  const program = programs?.find(({ id }) => id === program_template_id)
  // As with the nutrition plan, a list that hasn't loaded proves nothing. Each source is checked
  // against its own list, since an own program is never looked up in the library.
  const isOwnGone = Boolean(client_plan_id && clientPrograms && !clientPrograms.some(({ id }) => id === client_plan_id))
  const isGone = isOwnGone || Boolean(program_template_id && programs && !program)
  // Rebuilds the prefixed value from the stored ids, the reverse of programChange. A template id
  // is looked at first, though programChange never sets both.
  const chosen = program_template_id
    ? TEMPLATE + program_template_id
    : client_plan_id
      ? OWN + client_plan_id
      : KEEP_CURRENT

  // The limitations note and the run settings depend on the library program being found, so
  // neither shows for one of the client's own programs. Edits to the settings go out as a change
  // of run alone and leave the chosen program as it is.
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <Select
        value={isGone ? '' : chosen}
        onValueChange={(choice) => choice && onChange(programChange(choice, material))}
      >
        <SelectTrigger size="sm" aria-label="Program">
          <SelectValue placeholder="Choose a program" />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value={KEEP_CURRENT}>Keep current</SelectItem>
          {offered.length > 0 && (
            <SelectGroup>
              <SelectLabel>Client's programs</SelectLabel>
              {offered.map((plan) => (
                <SelectItem key={plan.id} value={OWN + plan.id}>
                  {clientProgramLabel(plan)}
                </SelectItem>
              ))}
            </SelectGroup>
          )}
          {programs && programs.length > 0 && (
            <SelectGroup>
              <SelectLabel>Assign from library</SelectLabel>
              {programs.map(({ id, name }) => (
                <SelectItem key={id} value={TEMPLATE + id}>
                  {name}
                </SelectItem>
              ))}
            </SelectGroup>
          )}
        </SelectContent>
      </Select>
      {program && <LimitationsNote clients={[{ id: material.clientId }]} />}
      {program && run && (
        <ProgramRunSettings
          compact
          program={program}
          value={run}
          startDate={startDate}
          onChange={(next) => onChange({ run: next })}
        />
      )}
      {isGone && <Problem>The planned program is no longer active. Pick another or Keep current.</Problem>}
      {!isPhaseRunComplete(changes) && (
        <Problem>
          {run?.run_mode === 'in_order'
            ? 'Enter how many workouts a week.'
            : 'Pick at least one day, or choose In order.'}
        </Problem>
      )}
    </div>
  )
}
