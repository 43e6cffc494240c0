/*
 * Edits the set of changes that a phase brings: nutrition plan, program, step target and cardio
 * target, each beside what the client has now. The value is owned by the caller. Each control
 * reports a partial change, which is merged over the current value, stripped of undefined keys and
 * passed up as a whole new object. A missing key therefore means "keep current", and a present one
 * means "change". Present targets and materials are loaded here, both for the "Now" texts and as
 * the starting point when a target is switched to be changed.
 */
import type { ReactNode } from 'react'
import { StrategiesGoOn } from '@/components/client-nutrition/strategies/StrategiesGoOn'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { ChoiceSelect } from '@/components/ui/Select'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { clientProgramLabel, usePhaseMaterial } from '@/hooks/goals/usePhaseMaterial'
import { useTargetsToday } from '@/hooks/goals/useTargetsToday'
import type { IsoDay } from '@/lib/base/dates'
import { KEEP_CURRENT, type PhaseChanges } from '@/lib/goals/phaseChanges'
import { plannedNumbers } from '@/lib/goals/plannedNumbers'
import { formatMinMax } from '@/lib/goals/targetTexts'
import type { CardioTarget, TargetRange } from '@/lib/training-log/statistics'
import { CardioMinutesInput } from './CardioMinutesInput'
import { NutritionPlanSelect, ProgramSelect } from './MaterialSelects'

interface WhatChangesEditorProps {
  clientId: string
  orgId: string
  value: PhaseChanges
  onChange: (changes: PhaseChanges) => void
  /**
   * When it is missing or has been cleared, the client's today stands in for it, both for the
   * program settings and for the strategies note.
   */
  startDate?: IsoDay
}

/**
 * Starting values for a target that the client doesn't have yet. They make sure every field
 * exists, as null, before the present target is spread over them.
 */
const NO_RANGE: TargetRange = { min: null, max: null }
const NO_CARDIO: CardioTarget = { minutes_per_week: null, minutes_max_per_week: null, sessions_per_week: null }

/** What changes when a planned phase starts. The nutrition goal, water and sleep can be read here, and stay as planned. */
export function WhatChangesEditor({ clientId, orgId, value, onChange, startDate }: WhatChangesEditorProps) {
  const today = useClientToday(clientId)
  const material = usePhaseMaterial(clientId, orgId)
  const targets = useTargetsToday(clientId)
  const basis = useCarbDisplayBasis()
  const now = targets.data
  // The one way out for all edits. With a value of steps and cardio, change({ steps: undefined })
  // passes up an object holding just cardio. Null is not filtered out, so a target with empty
  // bounds still counts as a change.
  const change = (changes: Partial<PhaseChanges>) => onChange(withoutUndefined({ ...value, ...changes }))
  const shared = { material, changes: value, onChange: change }
  // A failed refresh of the targets is not reported as long as earlier data is there, because the
  // "Now" texts can still be filled from it.
  const isFailed = material.isFailed || (targets.isError && !targets.data)

  // For each row, current stays undefined until its data has loaded and is empty when the client
  // has nothing, which WhatChangesRow tells apart. Switching a target to "Change" copies what is
  // in force: present steps of 8000 to 10000 prefill both fields, while no present target gives
  // two nulls. That object is truthy even with nulls, so the fields appear either way. Retry
  // reloads the materials and the targets together, since the failure message covers both.
  return (
    <div className="flex flex-col gap-3">
      <ViewOnlyNote right="can_manage_clients" />
      <h4 className="font-semibold text-dense">What changes</h4>
      {plannedNumbers(value, basis).map((text) => (
        <p key={text} className="text-dense">
          {text}
        </p>
      ))}
      {isFailed && (
        <LoadFailed
          inline
          what="What the client has now"
          onRetry={() => Promise.all([material.reload(), targets.refetch()])}
        />
      )}
      <WhatChangesRow label="Nutrition plan" current={material.nutritionPlans && (material.nutritionPlan?.name ?? '')}>
        <NutritionPlanSelect {...shared} />
      </WhatChangesRow>
      <WhatChangesRow
        label="Program"
        current={material.clientPrograms && (material.clientProgram ? clientProgramLabel(material.clientProgram) : '')}
      >
        <ProgramSelect {...shared} startDate={startDate || today} />
      </WhatChangesRow>
      <WhatChangesRow label="Step target" current={now && stepsText(now.steps)}>
        <KeepOrChange
          label="Step target"
          isChanged={Boolean(value.steps)}
          isReady={now !== undefined}
          onKeep={() => change({ steps: undefined })}
          onChange={() => change({ steps: { ...NO_RANGE, ...now?.steps } })}
        />
        {value.steps && <StepsFields steps={value.steps} onChange={(steps) => change({ steps })} />}
      </WhatChangesRow>
      <WhatChangesRow label="Cardio target" current={now && cardioText(now.cardio)}>
        <KeepOrChange
          label="Cardio target"
          isChanged={Boolean(value.cardio)}
          isReady={now !== undefined}
          onKeep={() => change({ cardio: undefined })}
          onChange={() => change({ cardio: { ...NO_CARDIO, ...now?.cardio } })}
        />
        {value.cardio && <CardioFields cardio={value.cardio} onChange={(cardio) => change({ cardio })} />}
      </WhatChangesRow>
      <p className="text-muted-foreground text-xs">Changes apply from the phase start.</p>
      <StrategiesGoOn startsPhase clientId={clientId} orgId={orgId} from={startDate || today} />
    </div>
  )
}

/** A key set to nothing would read as a change. */
const withoutUndefined = (changes: PhaseChanges): PhaseChanges =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined))

/**
 * Joins the bounds that are set: 8000 and 10000 give "8000-10000", a lone minimum of 8000 gives
 * "8000", and no bounds give an empty text, shown as "none". The loose comparison drops null and
 * undefined but keeps 0.
 */
const stepsText = (steps: TargetRange | null | undefined) =>
  [steps?.min, steps?.max].filter((bound) => bound != null).join('-')

function cardioText(cardio: CardioTarget | null | undefined) {
  // The minimum minutes decide whether there is a text at all; without them the row reads "none",
  // whatever the other fields hold.
  if (cardio?.minutes_per_week == null) return ''
  const minutes = `${formatMinMax(cardio.minutes_per_week, cardio.minutes_max_per_week)} min/wk`
  // Sessions are added when they are set and not 0, so 3 sessions append ", 3x" to the minutes.
  return cardio.sessions_per_week ? `${minutes}, ${cardio.sessions_per_week}x` : minutes
}

export function WhatChangesRow({
  label,
  current,
  children,
}: {
  label: string
  /** Empty for "none", and undefined until it is known. */
  current: string | undefined
  children: ReactNode
}) {
  // The "Now" text is left out while the value is unknown, so that loading is never mistaken for
  // "none". The title carries the full text for when it is truncated on wider screens.
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex items-baseline justify-between gap-3 text-dense">
        <span className="shrink-0 font-medium">{label}</span>
        {current !== undefined && (
          <span title={current} className="min-w-0 text-muted-foreground text-xs md:truncate">
            Now: {current || 'none'}
          </span>
        )}
      </div>
      {children}
    </div>
  )
}

/**
 * The first value is the same KEEP_CURRENT that the material dropdowns use. KeepOrChange compares
 * against it, and any other choice counts as a change.
 */
const CHOICES = [
  { value: KEEP_CURRENT, label: 'Keep current' },
  { value: 'change', label: 'Change…' },
] as const

interface KeepOrChangeProps {
  label: string
  isChanged: boolean
  /** A change starts from what is in force, so that must be known. */
  isReady: boolean
  onKeep: () => void
  onChange: () => void
}

/**
 * Stays usable without loaded targets if a change is already there, so that the coach can still go
 * back to Keep current. Going back drops the typed values: a later "Change" starts again from what
 * is in force.
 */
const KeepOrChange = ({ label, isChanged, isReady, onKeep, onChange }: KeepOrChangeProps) => (
  <ChoiceSelect
    size="sm"
    aria-label={label}
    disabled={!isReady && !isChanged}
    value={isChanged ? 'change' : KEEP_CURRENT}
    options={CHOICES}
    onChange={(choice) => (choice === KEEP_CURRENT ? onKeep() : onChange())}
  />
)

/**
 * Each field replaces its own bound and spreads the other along, so the target is always reported
 * whole.
 */
function StepsFields({ steps, onChange }: { steps: TargetRange; onChange: (steps: TargetRange) => void }) {
  const field = { min: 0, step: 500, className: 'h-8 text-dense' }
  return (
    <div className="grid grid-cols-2 gap-2">
      <NumberField
        {...field}
        aria-label="Minimum steps"
        placeholder="Min"
        value={steps.min}
        onChange={(min) => onChange({ ...steps, min })}
      />
      <NumberField
        {...field}
        aria-label="Maximum steps"
        placeholder="Max"
        value={steps.max}
        onChange={(max) => onChange({ ...steps, max })}
      />
    </div>
  )
}

/**
 * Both minute bounds go out in a single update. Two separate calls would each spread the same old
 * cardio object, and the second would undo the first.
 */
function CardioFields({ cardio, onChange }: { cardio: CardioTarget; onChange: (cardio: CardioTarget) => void }) {
  return (
    <div className="grid grid-cols-2 gap-2">
      <CardioMinutesInput
        value={cardio}
        onChange={(min, max) => onChange({ ...cardio, minutes_per_week: min, minutes_max_per_week: max })}
      />
      <NumberField
        min={0}
        aria-label="Cardio sessions a week"
        className="h-8 text-dense"
        placeholder="Sessions"
        value={cardio.sessions_per_week}
        onChange={(sessions_per_week) => onChange({ ...cardio, sessions_per_week })}
      />
    </div>
  )
}
